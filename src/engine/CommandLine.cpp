/*
 * Reads the words of a command line into variables that belong to the caller, and prints the help.
 * add() ties a name to a pointer, and read() and help() walk the same list. The pointer's type
 * picks the parse() or print() below through std::visit, so each type in Target needs both.
 */
#include "engine/CommandLine.h"

#include <charconv>

namespace {

bool parse(std::string_view text, std::string& value) {
  value = text;
  return true;
}

bool parse(std::string_view text, std::filesystem::path& value) {
  value = text;
  return !text.empty();
}

bool parse(std::string_view text, std::optional<std::string>& value) {
  value = text;
  return true;
}

template <class Number>
bool parse(std::string_view text, Number& value) {
  Number read{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
  // The number must fill the whole text: "12px" stops at the p and is refused. The target keeps
  // its old value then.
  if (error != std::errc() || end != text.data() + text.size()) return false;
  if constexpr (std::is_floating_point_v<Number>) {
    // from_chars accepts "inf" and "nan" as numbers.
    if (!std::isfinite(read)) return false;
  }
  value = read;
  return true;
}

// Needed because std::visit must compile for every target; read() handles flags before it gets
// there.
bool parse(std::string_view, bool&) { return false; }  // a flag has no value

std::string print(bool value) { return value ? "on" : "off"; }
std::string print(const std::string& value) { return value; }
std::string print(const std::optional<std::string>& value) { return value.value_or(""); }
std::string print(const std::filesystem::path& value) { return value.string(); }
template <class Number>
std::string print(Number value) {
  std::ostringstream text;
  text << value;
  return text.str();
}

}  // namespace

void CommandLine::add(std::string name, Target target, std::string what, std::string help) {
  // The default is whatever the variable holds now, kept as text, so it must be set before add().
  // Help then shows it even after read() has changed the variable.
  std::string standard = std::visit([](auto* value) { return print(*value); }, target);
  options_.push_back({std::move(name), target, std::move(what), std::move(help), std::move(standard)});
}

// An empty result means go on; otherwise it is the exit code, 0 after help and 2 after a mistake.
// Options to the left of a mistake have already been stored.
std::optional<int> CommandLine::read(int count, const char* const* words, std::ostream& out,
                                     std::ostream& errors) {
  auto wrong = [&](const std::string& why) {
    errors << program_ << ": " << why << "\nTry --help.\n";
    return 2;
  };
  for (int i = 1; i < count; ++i) {
    std::string word = words[i];
    if (word == "--help" || word == "-h") {
      help(out);
      return 0;
    }
    if (!word.starts_with("--")) return wrong("\"" + word + "\" is no option");

    size_t equals = word.find('=');
    // In "--size=3" the sign is at 6, so 4 letters are taken from position 2. Without a sign, npos
    // takes the rest.
    std::string name = word.substr(2, equals == std::string::npos ? equals : equals - 2);
    std::optional<std::string> value;
    if (equals != std::string::npos) value = word.substr(equals + 1);

    bool off = false;
    auto named = [&](const Option& option) {
      // The search stops at the first match, so `off` afterwards belongs to the option found. Only
      // flags answer to "no-".
      off = std::holds_alternative<bool*>(option.target) && name == "no-" + option.name;
      return off || name == option.name;
    };
    auto option = std::find_if(options_.begin(), options_.end(), named);
    if (option == options_.end()) return wrong("there is no option --" + name);

    if (auto* flag = std::get_if<bool*>(&option->target)) {
      if (value) return wrong("--" + name + " takes no value");
      **flag = !off;
      continue;
    }
    bool canStandAlone = std::holds_alternative<std::optional<std::string>*>(option->target);
    // An optional text may go without its value at the end or before another option, and becomes
    // "". A value that itself begins with "--" has to be joined with "=".
    if (!value && canStandAlone && (i + 1 == count || std::string_view(words[i + 1]).starts_with("--")))
      value = "";
    if (!value) {
      // Here the next word is taken whatever it looks like, so "-5" works as a number, and the
      // loop skips it.
      if (++i == count) return wrong("--" + name + " needs a value");
      value = words[i];
    }
    bool right = std::visit([&](auto* target) { return parse(*value, *target); }, option->target);
    if (!right) return wrong("--" + name + " can't be \"" + *value + "\"");
  }
  return {};
}

void CommandLine::help(std::ostream& out) const {
  out << about_ << "\n\n";
  std::vector<std::string> names;
  size_t width = 0;
  for (const Option& option : options_) {
    bool flag = std::holds_alternative<bool*>(option.target);
    names.push_back(flag ? "--[no-]" + option.name : "--" + option.name + " " + option.what);
    width = std::max(width, names.back().size());
  }
  for (size_t i = 0; i < options_.size(); ++i) {
    // `width` is the longest name, so the count of spaces can't drop below 2.
    out << "  " << names[i] << std::string(width + 2 - names[i].size(), ' ') << options_[i].help;
    if (!options_[i].standard.empty()) out << " (" << options_[i].standard << ")";
    out << "\n";
  }
}
