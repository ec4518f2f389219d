/*
 * Keeps named numbers and texts in a map, fills it from the file once, and writes the whole file
 * again after a change. Quotes in the file tell a text from a number. saved_ says whether the file
 * is up to date; after a failed write it stays false, so the next set or remove tries again even
 * if it changes nothing itself.
 */
#include "engine/Preferences.h"

#include <charconv>

#include "engine/Files.h"
#include "engine/Log.h"

namespace {

constexpr char kFile[] = "preferences.txt";
constexpr std::string_view kBetween = " = ";

// A line is: "name" = 12, or: "name" = "text". Quotes, backslashes and line ends inside are escaped.
std::string inQuotes(std::string_view text) {
  std::string out = "\"";
  for (char c : text) {
    // Line ends have to be escaped because the file is read line by line.
    if (c == '\n') {
      out += "\\n";
    } else if (c == '\r') {
      out += "\\r";
    } else {
      if (c == '"' || c == '\\') out += '\\';
      out += c;
    }
  }
  return out + '"';
}

// Takes a quoted text off the front of the line.
std::optional<std::string> takeQuoted(std::string_view& line) {
  if (!line.starts_with('"')) return {};
  std::string out;
  // Only a closing quote counts as success, and only then is the line shortened to what follows
  // it. The constructor relies on a failure leaving it untouched.
  for (size_t i = 1; i < line.size(); ++i) {
    char c = line[i];
    if (c == '"') {
      line.remove_prefix(i + 1);
      return out;
    }
    if (c == '\\') {
      // A backslash at the very end has nothing to escape, so the text is damaged.
      if (++i == line.size()) break;
      c = line[i] == 'n' ? '\n' : line[i] == 'r' ? '\r' : line[i];
    }
    out += c;
  }
  return {};
}

}  // namespace

Preferences::Preferences(Files& files, Log& log) : files_(files) {
  // No file is the same as an empty one: no values and nothing damaged.
  std::istringstream lines(files.read(kFile).value_or(""));
  int damaged = 0;
  for (std::string whole; std::getline(lines, whole);) {
    std::string_view line = whole;
    auto name = takeQuoted(line);
    if (!name || !line.starts_with(kBetween)) {
      // The line is skipped, and is gone from the file with the next write, which knows only the
      // map.
      ++damaged;
      continue;
    }
    line.remove_prefix(kBetween.size());
    int64_t number = 0;
    // Tried before takeQuoted, which may shorten the line. For a text it fails, and that is
    // ignored.
    auto [end, error] = std::from_chars(line.data(), line.data() + line.size(), number);
    if (auto text = takeQuoted(line); text && line.empty()) {
      values_[*name] = *text;
    } else if (error == std::errc() && end == line.data() + line.size()) {
      values_[*name] = number;
    } else {
      ++damaged;
    }
  }
  if (damaged > 0) log.fail("Lost " + std::to_string(damaged) + " damaged lines of the preferences");
}

int64_t Preferences::number(std::string_view name, int64_t fallback) const {
  auto found = values_.find(name);
  auto* value = found == values_.end() ? nullptr : std::get_if<int64_t>(&found->second);
  return value ? *value : fallback;
}

std::string Preferences::text(std::string_view name, std::string_view fallback) const {
  auto found = values_.find(name);
  auto* value = found == values_.end() ? nullptr : std::get_if<std::string>(&found->second);
  return value ? *value : std::string(fallback);
}

bool Preferences::remove(std::string_view name) {
  if (auto found = values_.find(name); found != values_.end()) {
    values_.erase(found);
    saved_ = false;
  }
  return save();
}

bool Preferences::put(std::string_view name, Value value) {
  auto [entry, added] = values_.try_emplace(std::string(name), value);
  // Values of different kinds are never equal, so replacing the number 5 by the text "5" is a
  // change and gets written.
  if (added || entry->second != value) {
    entry->second = std::move(value);
    saved_ = false;
  }
  return save();
}

bool Preferences::save() {
  // Setting a value that is already there costs no write.
  if (saved_) return true;
  std::string content;
  for (const auto& [name, value] : values_) {
    auto* text = std::get_if<std::string>(&value);
    content += inQuotes(name);
    content += kBetween;
    content += text ? inQuotes(*text) : std::to_string(std::get<int64_t>(value));
    content += '\n';
  }
  return saved_ = files_.write(kFile, content);
}
