// How a tree lies in memory; for the files of this folder only.
//
// Nodes never move, and their memory is used again for other nodes but given back only with the whole tree.
// So a field that was looked up before a change can be told from its generation, and never reads what is not
// a node.
#pragma once

#include <bit>
#include <cstring>
#include <memory>
#include <vector>

#include "datatree/Field.h"
#include "datatree/Sections.h"

namespace datatree {

using Type = FieldView::Type;
inline constexpr int kMaxDepth = 100;

/// One random number for the life of the process: numbers never lie in memory as they are, where a cheat
/// would look.
std::uint64_t mask();

/// Up to 15 characters lie in place, more on the heap. Two texts compare as two words.
struct Text {
  std::uint64_t first, last;  // the characters, and in the last byte their number; or pointer and length

  /// Points to `characters` if they are many.
  static Text of(std::string_view characters);
  /// Has them on the heap if they are many, to be given back with `free`.
  static Text copyOf(std::string_view characters);
  Text copy() const { return onHeap() ? copyOf(view()) : *this; }
  void free();

  bool onHeap() const { return last >> 56 == kOnHeap; }
  std::string_view view() const {
    if (onHeap()) return {reinterpret_cast<const char*>(first), static_cast<std::uint32_t>(last)};
    return {reinterpret_cast<const char*>(this), static_cast<std::size_t>(last >> 56)};
  }
  bool operator==(const Text& other) const {
    return last == other.last && (first == other.first || (onHeap() && view() == other.view()));
  }
  std::uint64_t hash() const;

 private:
  static constexpr std::uint64_t kOnHeap = 0xff;
};
static_assert(std::endian::native == std::endian::little);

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
  };
  Node* parent;  // none above the root; the next one in the list of free nodes
  std::uint32_t generation;
  Type type;

  bool hasChildren() const { return type == Type::Object || type == Type::Array; }
  bool hasText() const { return type == Type::String || type == Type::Baked; }
  Node* find(const Text& name) const;
};

/// The root of a tree owns the memory of all its nodes.
class Root : public Node {
 public:
  Root();
  ~Root();
  Root(const Root&) = delete;

  static Root& of(Node& node);

  /// A new null node. It knows its container, and becomes a child when it is appended. Takes over the name.
  Node& make(Node& container, Text name = {});
  void append(Node& container, Node& child);
  /// Makes a null node the container of all these.
  void fill(Node& node, Type container, std::span<Node* const> all);
  void remove(Node& container, Node& child);
  /// Makes any node an object, which gives names to its elements, or an array, which takes the names away.
  void become(Node& node, Type container);

  /// Fill a null node with what another holds, or with what a node of another tree holds, which then is null.
  void copy(Node& to, const Node& from);
  void take(Node& to, Node& from);

  /// Makes a node null.
  void empty(Node& node);
  /// Ends a node that is no longer, or not yet, a child.
  void free(Node& node);

  /// The marks of the sections, a bit for each.
  std::uint32_t writable = 0, sourceWritable = 0;
  void mark(std::uint32_t changes) { writable |= changes, sourceWritable |= changes; }
  void mark(const Node& changed);

 private:
  void reserve(Node& container, std::uint32_t capacity);

  std::vector<std::unique_ptr<Node[]>> chunks;
  Node* fresh = nullptr;
  Node* freshEnd = nullptr;
  Node* freed = nullptr;
};

/// The bits of all sections of which `which` holds, and of one by name (0: there is none).
constexpr std::uint32_t sectionBits(bool Section::*which) {
  std::uint32_t bits = 0;
  for (std::size_t i = 0; i < sections.size(); ++i) bits |= std::uint32_t{sections[i].*which} << i;
  return bits;
}
std::uint32_t sectionBit(std::string_view name);

void read(Root& into, std::string_view json, int maxDepth, bool storeExcessLevels, bool strict);

}  // namespace datatree
