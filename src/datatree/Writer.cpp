/*
 * Prints a tree without recursion: run() writes the top once and then works through a stack of
 * open objects and arrays, while write() prints a plain value or pushes a level for a container.
 * The stack outlives a call, so a run that stopped at its deadline goes on at the same child.
 */
#include "datatree/Writer.h"

#include <charconv>

namespace datatree {

Writer::Writer(const Node& theTop, std::string& appendTo, bool isPretty)
    : out(appendTo), pretty(isPretty), top(&theTop) {}

bool Writer::run(Clock::time_point deadline) {
  if (top) write(*std::exchange(top, nullptr));
  while (!levels.empty()) {
    Level& level = levels.back();
    while (!level.object && level.next != level.end && (*level.next)->type == Type::Null) ++level.next;
    if (level.next == level.end) {
      // A copy, as the level is popped first: the closing bracket is indented one step less than
      // its children.
      Level ended = level;
      levels.pop_back();
      if (!ended.first) newLine();
      out += ended.object ? '}' : ']';
      continue;
    }
    // This stands before `next` moves on, so a pause skips no child.
    if (++written % 256 == 0 && deadline != Clock::time_point::max() && Clock::now() >= deadline)
      return false;
    if (levels.size() > kMaxDepth) throw DataTreeError("more than 100 levels can't be printed");
    const Node& node = **level.next++;
    if (!level.first) out += ',';
    level.first = false;
    newLine();
    if (level.object) out.append(1, '"').append(node.key.view()).append("\":");
    // This may push a level and so move the vector; `level` must not be used after it.
    write(node);
  }
  return true;
}

void Writer::write(const Node& node) {
  switch (node.type) {
    case Type::Null:
      out += "null";
      break;
    case Type::Bool:
      out += node.truth ? "true" : "false";
      break;
    case Type::String:
      out.append(1, '"').append(node.text.view()) += '"';
      break;
    case Type::Baked:
      out += node.text.view();
      break;
    case Type::Number: {
      // Room for the longest number: a minus and 19 digits.
      char digits[20];
      char* end = std::to_chars(digits, std::end(digits), static_cast<Value>(node.masked ^ mask())).ptr;
      out.append(digits, end);
      break;
    }
    case Type::Object:
    case Type::Array:
      out += node.type == Type::Object ? '{' : '[';
      levels.push_back({node.children.begin(), node.children.end(), node.type == Type::Object, true});
  }
}

void Writer::newLine() {
  if (pretty) out.append(1, '\n').append(levels.size(), '\t');
}

}  // namespace datatree
