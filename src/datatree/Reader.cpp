// Reads JSON text in one pass. Elements end at a comma or at a closing bracket of either kind; one without an
// end is left out. What else stands behind a value is skipped.
#include <charconv>
#include <optional>

#include "datatree/Node.h"

namespace datatree {

namespace {

constexpr std::string_view kByteOrderMark = "\xef\xbb\xbf";

bool isSpace(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; }

bool equalsIgnoringCase(std::string_view text, std::string_view lower) {
  return std::ranges::equal(text, lower, [](char a, char b) { return (a | 0x20) == b; });
}

// The number that the text is, or nothing. Fractions are rounded; an exponent needs a decimal point.
std::optional<Value> toNumber(std::string_view text) {
  auto tooLarge = [text] {
    return DataTreeError("a number beyond 64 bits: " + std::string(text.substr(0, 40)));
  };
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  const char* end = text.data() + text.size();
  Value whole = 0;
  auto [stop, error] = std::from_chars(text.data(), end, whole);
  if (stop == end) {
    if (error == std::errc::result_out_of_range) throw tooLarge();
    if (error == std::errc()) return whole;
  }
  if (text.find_first_not_of("+-.0123456789eE") != std::string_view::npos) return {};
  double fraction = 0;
  auto read = std::from_chars(text.data(), end, fraction);
  if (read.ec == std::errc::invalid_argument || read.ptr != end) return {};
  bool tiny = text.find("e-") != std::string_view::npos || text.find("E-") != std::string_view::npos;
  if (std::abs(fraction) > 0x1p63 || (read.ec == std::errc::result_out_of_range && !tiny)) throw tooLarge();
  if (text.find('.') == std::string_view::npos) return {};
  return roundEven(fraction);
}

class Reader {
 public:
  Reader(Root& itsTree, std::string_view json, bool storesExcessLevels)
      : tree(itsTree), at(json.data()), end(at + json.size()), storeExcessLevels(storesExcessLevels) {}

  void document(Node& into, int maxDepth, bool strict) {
    skipSpace();
    if (at == end) return;
    bool isContainer = *at == '{' || *at == '[';
    if (strict && !isContainer) return;
    if (isContainer || *at == '"')
      value(into, maxDepth);
    else
      scalar(into, end);
  }

 private:
  void value(Node& into, int maxDepth) {
    if (*at == '"') {
      std::string_view text = quoted();
      if (!text.data()) return;
      into.text = tree.keep(Text::of(text));
      into.type = Type::String;
    } else if (*at == '{' || *at == '[') {
      container(into, *at == '{' ? Type::Object : Type::Array, maxDepth);
    } else {
      // Most are plain numbers; only what is none needs a closer look.
      Value number = 0;
      auto [stop, error] = std::from_chars(at, end, number);
      if (error != std::errc() || stop == end || !endsElement(*stop)) return scalar(into, elementEnd());
      at = stop;
      setNumber(into, number);
    }
  }

  void container(Node& into, Type type, int maxDepth) {
    ++depth;
    bool keepsElements = maxDepth != -1 || (storeExcessLevels && depth == 1);
    std::size_t first = open.size();
    std::string_view name;
    for (char last = ','; last == ',';) {
      ++at;
      if (type == Type::Object) name = memberName(name);
      skipSpace();
      if (at != end && !endsElement(*at)) {
        open.push_back(&tree.make(into, Text::of(name)));
        element(*open.back(), maxDepth);
        if (at == end || !keepsElements) {
          tree.free(*open.back());
          open.pop_back();
        }
      }
      last = at == end ? '\0' : *at;
    }
    if (at != end) ++at;
    tree.fill(into, type, std::span(open).subspan(first));
    open.resize(first);
    --depth;
  }

  // Reads an element, or keeps it as text if it lies too deep, and skips what else stands before its end.
  void element(Node& into, int maxDepth) {
    if (depth > kMaxDepth) throw DataTreeError("more than 100 levels can't be read");
    const char* start = at;
    if (maxDepth != -1) value(into, maxDepth < -1 ? -2 : maxDepth - 1);
    at = elementEnd();
    if (maxDepth == -1) {
      into.text = tree.keep(Text::of(trimmed(start, at)));
      into.type = Type::Baked;
    }
  }

  // What stands before the colon. A name without quotes is not read: the one before it counts once more.
  std::string_view memberName(std::string_view before) {
    skipSpace();
    if (at != end && *at == '"') {
      std::string_view name = quoted();
      skipSpace();
      if (at != end && *at == ':') return ++at, name;
    }
    const char* colon = elementEnd(true);
    if (colon != end && *colon == ':') at = colon + 1;
    return before;
  }

  // The characters between two quotes. Without a closing quote there is no text, and nothing left to read.
  std::string_view quoted() {
    const char* start = ++at;
    for (; at != end; ++at) {
      if (*at == '"') return {start, at++};
      if (*at == '\\' && ++at == end) break;
    }
    return {};
  }

  void scalar(Node& into, const char* stop) {
    std::string_view text = trimmed(std::exchange(at, stop), stop);
    if (auto number = toNumber(text)) {
      setNumber(into, *number);
    } else if (equalsIgnoringCase(text, "true") || equalsIgnoringCase(text, "false")) {
      into.truth = text.size() == 4;
      into.type = Type::Bool;
    }
  }

  static void setNumber(Node& into, Value number) {
    into.masked = static_cast<std::uint64_t>(number) ^ mask();
    into.type = Type::Number;
  }

  static bool endsElement(char c) { return c == ',' || c == '}' || c == ']'; }

  // Where the element ends that lies ahead, or a colon on the way there.
  const char* elementEnd(bool orColon = false) const {
    int brackets = 0;
    bool inQuotes = false;
    for (const char* p = at; p != end; ++p) {
      if (*p == '\\') {
        if (++p == end) break;
      } else if (*p == '"') {
        inQuotes = !inQuotes;
      } else if (inQuotes) {
        continue;
      } else if (*p == '{' || *p == '[') {
        ++brackets;
      } else if (brackets == 0 && (*p == ',' || *p == '}' || *p == ']' || (orColon && *p == ':'))) {
        return p;
      } else if (*p == '}' || *p == ']') {
        --brackets;
      }
    }
    return end;
  }

  void skipSpace() {
    while (at != end) {
      if (isSpace(*at))
        ++at;
      else if (std::string_view(at, end).starts_with(kByteOrderMark))
        at += kByteOrderMark.size();
      else
        break;
    }
  }

  static std::string_view trimmed(const char* from, const char* to) {
    std::string_view text(from, to);
    while (true) {
      if (!text.empty() && isSpace(text.back()))
        text.remove_suffix(1);
      else if (text.ends_with(kByteOrderMark))
        text.remove_suffix(kByteOrderMark.size());
      else
        return text;
    }
  }

  Root& tree;
  const char* at;
  const char* end;
  bool storeExcessLevels;
  int depth = 0;
  std::vector<Node*> open;  // nodes whose parent is not complete yet
};

}  // namespace

void read(Root& tree, Node& into, std::string_view json, int maxDepth, bool storeExcessLevels, bool strict) {
  Reader(tree, json, storeExcessLevels).document(into, maxDepth, strict);
}

}  // namespace datatree
