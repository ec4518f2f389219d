/*
 * Reads JSON and refuses whatever the tree would not keep in full, by printing the tree and
 * comparing that with the text. Blanks count only inside quotes.
 */
#include "server/Json.h"

#include <nlohmann/json.hpp>

BSONObject readJson(std::string_view text, const std::string& file) {
  BSONObject tree(text);
  // Everything was read if the tree prints as the same text, blanks aside.
  std::string printed = tree.Print();
  size_t next = 0, line = 1;
  bool quoted = false, same = true;
  for (size_t at = 0; at < text.size() && same; ++at) {
    char c = text[at];
    if (c == '\n') ++line;
    if (!quoted && (c == ' ' || c == '\t' || c == '\n' || c == '\r')) continue;
    if (c == '"') quoted = !quoted;
    same = next < printed.size() && c == printed[next++];
    // A backslash and the character after it are compared together, so the quote in \" doesn't end
    // the text.
    if (quoted && c == '\\' && same && at + 1 < text.size())
      same = next < printed.size() && text[++at] == printed[next++];
  }
  if (same && next == printed.size()) return tree;

  std::string why = "line " + std::to_string(line) + ": only whole numbers and texts can be read";
  // The second parser serves only the message: if it finds a mistake, its words replace the
  // general ones; if the text is valid JSON, the line stays.
  try {
    std::ignore = nlohmann::json::parse(text);
  } catch (const std::exception& error) {
    why = error.what();
  }
  throw std::runtime_error(file + ": " + why);
}
