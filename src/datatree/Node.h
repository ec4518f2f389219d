// How a tree lies in memory; for the files of this folder only.
//
// Nodes never move, and their memory is used again for other nodes but given
// back only with the whole tree. So a field that was looked up before a
// change can be told from its generation, and never reads what is not a node.
#pragma once

#include <random>
#include <span>

#include "datatree/Field.h"
#include "datatree/Memory.h"
#include "datatree/Sections.h"
#include "datatree/Text.h"

namespace datatree {

using Type = FieldView::Type;
inline constexpr int kMaxDepth = 100;

/// One random number for the life of the process: numbers never lie in memory as they are, where a cheat
/// would look.
inline std::uint64_t mask() {
  static const std::uint64_t random = [] {
    std::random_device source;
    return std::uint64_t{source()} << 32 | source();
  }();
  return random;
}

struct Node;

struct Children {
  Node** list;
  std::uint32_t count, capacity;
  Node** begin() const { return list; }
  Node** end() const { return list + count; }
};

struct Node {
  Text key;
  union {
    std::uint64_t masked;
    bool truth;
    Text text;
    Children children;
    Node* nextFreed;
  };
  Node* parent;  // none above the root, and none of a freed node
  std::uint32_t generation;
  Type type;

  bool hasChildren() const { return type == Type::Object || type == Type::Array; }
  bool hasText() const { return type == Type::String || type == Type::Baked; }
  Node* find(Text name) const;
};

/// The root of a tree owns the memory of all its nodes.
class Root : public Node {
 public:
  Root();
  Root(const Root&) = delete;

  static Root& of(Node& node);

  /// A text that lasts as long as its node.
  Text keep(const Text& from);

  /// A new null node. It knows its container, and becomes a child when it is appended.
  Node& make(Node& container, const Text& name = {});
  void append(Node& container, Node& child);
  /// Makes a null node the container of all these.
  void fill(Node& node, Type container, std::span<Node* const> all);
  void remove(Node& container, Node& child);
  /// Makes any node an object, which gives names to its elements, or an array, which takes the names away.
  void become(Node& node, Type container);
  /// Fills a null node with what another one holds, of this or of another tree. As printed means: without
  /// null elements, and with text that was kept as text read.
  void copy(Node& to, const Node& from, bool asPrinted = false);
  /// Makes a node null.
  void empty(Node& node);
  /// Ends a node that is no longer, or not yet, a child.
  void free(Node& node);

  /// The marks of the sections, a bit for each.
  std::uint32_t writable = 0, sourceWritable = 0;
  void mark(std::uint32_t changes) { writable |= changes, sourceWritable |= changes; }
  void mark(const Node& changed);

 private:
  void drop(const Text& own);
  Children makeList(Type container, std::uint32_t capacity);
  void dropList(Type container, const Children& own);

  Memory memory;
  Node* freed = nullptr;
};

/// The bits of all sections of which `which` holds, and of one by name (0: there is none).
constexpr std::uint32_t sectionBits(bool Section::*which) {
  std::uint32_t bits = 0;
  for (std::size_t i = 0; i < kSections.size(); ++i) bits |= std::uint32_t{kSections[i].*which} << i;
  return bits;
}
std::uint32_t sectionBit(std::string_view name);

/// Fills a null node from JSON text.
void read(Root& tree, Node& into, std::string_view json, int maxDepth = -2, bool storeExcessLevels = false,
          bool strict = false);

}  // namespace datatree
