#include "worldmap/ArenaPatches.h"

#include "datatree/BSONObject.h"

namespace {

std::vector<std::string> split(const std::string& key) {
  std::vector<std::string> parts(1);
  for (char c : key)
    if (c == '.')
      parts.emplace_back();
    else
      parts.back() += c;
  return parts;
}

// Some senders escape the quotation marks of a record once more. In a sound one the first is never escaped.
BSONObject readRecord(std::string text) {
  size_t quote = text.find('"');
  if (quote != std::string::npos && quote > 0 && text[quote - 1] == '\\')
    for (size_t at = 0; (at = text.find("\\\"", at)) != std::string::npos; ++at) text.erase(at, 1);
  return BSONObject(text, -2, false, true);
}

// Puts the value somewhere as it is to lie in the arena.
template <class Put>
void convert(FieldView value, Put put) {
  if (value.IsObject() || value.IsArray()) return;  // it should have come as text
  std::string text = value.IsString() ? value.text() : "";
  if (text.starts_with('{') || text.starts_with('['))
    put(FieldView(readRecord(std::move(text))));
  else
    put(value);
}

void handleUpdate(Field arena, FieldView update) {
  const std::string cmd = update["cmd"].str();
  const std::vector<std::string> parts = split(update["key"].text());
  FieldView value = update["value"];
  Field there = arena;
  for (size_t n = 0; n < parts.size(); ++n) {
    const std::string& name = parts[n];
    if (there.IsObject() && there.HasField(name)) {
      there = there[name];
      continue;
    }
    // The first one that is missing is made; what the key says after it doesn't count.
    if (cmd == "set" && n > 0 && there.IsObject() && !value.IsNull())
      convert(value, [&](const FieldContent& content) { there[name] = content; });
    return;
  }
  if (cmd == "set" && parts.size() > 1 && value.IsNull())
    there.Set(nullptr);
  else if (cmd == "set" && parts.size() > 1)
    convert(value, [&](const FieldContent& content) { there.Set(content); });
  else if (cmd == "arrayAdd" && !value.IsNull())
    convert(value, [&](const FieldContent& content) { there.Add(content); });
  else if (cmd == "remove" && there.IsObject())
    there.RemoveField(value.text());
}

// As in "cities.Throne.memo" and "player.cities.Throne".
std::string placeOf(FieldView update) {
  std::vector<std::string> parts = split(update["key"].text());
  auto cities = std::ranges::find(parts, "cities");
  if (cities == parts.end()) return {};
  return ++cities == parts.end() ? update["value"].text() : *cities;
}

}  // namespace

std::set<std::string> handleUpdates(Field arena, FieldView updates) {
  std::set<std::string> touched;
  for (FieldView update : updates) {
    try {
      handleUpdate(arena, update);
      if (std::string place = placeOf(update); !place.empty()) touched.insert(place);
    } catch (const DataTreeError&) {
      // Its record can't be read.
    }
  }
  return touched;
}
