#include "datatree/Node.h"

#include <random>

#include "datatree/Sections.h"

namespace datatree {

namespace {

// Larger objects have an index: a hash table of positions behind the list of their children. 0 is a free
// slot.
constexpr std::uint32_t kSearched = 16;

// How many slots: at least twice as many as there can be children.
std::uint32_t slotCount(const Node& object) {
  std::uint32_t capacity = object.children.capacity;
  return object.type == Type::Object && capacity > kSearched ? std::bit_ceil(capacity) * 2 : 0;
}

std::uint32_t* slots(const Node& object) {
  return reinterpret_cast<std::uint32_t*>(object.children.list + object.children.capacity);
}

// The slot that holds the first member of this name, or the free one where it belongs.
std::uint32_t& slotOf(const Node& object, const Text& name) {
  std::uint32_t last = slotCount(object) - 1;
  for (auto i = static_cast<std::uint32_t>(name.hash());; ++i) {
    std::uint32_t& slot = slots(object)[i & last];
    if (slot == 0 || object.children.list[slot - 1]->key == name) return slot;
  }
}

void addToIndex(Node& object, std::uint32_t position) {
  std::uint32_t& slot = slotOf(object, object.children.list[position]->key);
  if (slot == 0) slot = position + 1;
}

void makeIndex(Node& object) {
  std::uint32_t size = slotCount(object);
  if (size == 0) return;
  std::fill_n(slots(object), size, 0);
  for (std::uint32_t i = 0; i < object.children.count; ++i) addToIndex(object, i);
}

void* allocate(std::size_t size) {
  void* memory = std::malloc(size);
  if (!memory) throw std::bad_alloc();
  return memory;
}

}  // namespace

constinit const Node nothing{.key = {}, .masked = 0, .parent = nullptr, .generation = 1, .type = Type::Null};

std::uint64_t mask() {
  static const std::uint64_t random = [] {
    std::random_device source;
    return std::uint64_t{source()} << 32 | source();
  }();
  return random;
}

Text Text::of(std::string_view characters) {
  Text text{};
  if (characters.size() < sizeof(Text)) {
    std::ranges::copy(characters, reinterpret_cast<char*>(&text));
    text.last |= std::uint64_t{characters.size()} << 56;
  } else {
    text.first = reinterpret_cast<std::uint64_t>(characters.data());
    text.last = static_cast<std::uint32_t>(characters.size()) | kOnHeap << 56;
  }
  return text;
}

Text Text::copyOf(std::string_view characters) {
  Text text = of(characters);
  if (text.onHeap()) {
    void* copy = allocate(text.view().size());
    std::memcpy(copy, characters.data(), text.view().size());
    text.first = reinterpret_cast<std::uint64_t>(copy);
  }
  return text;
}

void Text::free() {
  if (onHeap()) std::free(reinterpret_cast<void*>(first));
}

std::uint64_t Text::hash() const {
  // Seeded, so that nobody can send names that all fall into one place.
  auto mix = [](std::uint64_t a, std::uint64_t b) {
    __extension__ auto product = static_cast<unsigned __int128>(a ^ 0x9e3779b97f4a7c15) * (b ^ mask());
    return static_cast<std::uint64_t>(product) ^ static_cast<std::uint64_t>(product >> 64);
  };
  if (!onHeap()) return mix(first, last);
  std::uint64_t hash = last;
  for (std::string_view rest = view(); !rest.empty();
       rest.remove_prefix(std::min<std::size_t>(8, rest.size()))) {
    std::uint64_t word = 0;
    std::memcpy(&word, rest.data(), std::min<std::size_t>(8, rest.size()));
    hash = mix(hash, word);
  }
  return hash;
}

Node* Node::find(const Text& name) const {
  if (type != Type::Object) return nullptr;
  if (slotCount(*this) > 0) {
    std::uint32_t slot = slotOf(*this, name);
    return slot == 0 ? nullptr : children.list[slot - 1];
  }
  for (Node* child : children) {
    if (child->key == name) return child;
  }
  return nullptr;
}

Root::Root() : Node(nothing) {}

Root::~Root() { empty(*this); }

Root& Root::of(Node& node) {
  Node* top = &node;
  while (top->parent) top = top->parent;
  return static_cast<Root&>(*top);
}

Node& Root::make(Node& container, Text name) {
  Node* node = freed;
  if (node) {
    freed = node->parent;
  } else {
    if (fresh == freshEnd) {
      std::size_t size = std::size_t{8} << std::min<std::size_t>(chunks.size(), 7);
      fresh = chunks.emplace_back(new Node[size]).get();
      freshEnd = fresh + size;
    }
    node = fresh++;
    node->generation = 1;
  }
  node->key = name;
  node->parent = &container;
  node->type = Type::Null;
  return *node;
}

void Root::free(Node& node) {
  empty(node);
  node.key.free();
  ++node.generation;
  node.parent = freed;
  freed = &node;
}

void Root::empty(Node& node) {
  if (node.hasChildren()) {
    for (Node* child : node.children) free(*child);
    std::free(node.children.list);
  } else if (node.hasText()) {
    node.text.free();
  }
  node.type = Type::Null;
}

void Root::append(Node& container, Node& child) {
  Children& siblings = container.children;
  if (siblings.count == siblings.capacity) reserve(container, std::max(4u, siblings.capacity * 2));
  siblings.list[siblings.count++] = &child;
  if (slotCount(container) > 0) addToIndex(container, siblings.count - 1);
}

void Root::fill(Node& node, Type container, std::span<Node* const> all) {
  node.type = container;
  node.children = {};
  if (all.empty()) return;
  reserve(node, static_cast<std::uint32_t>(all.size()));
  std::ranges::copy(all, node.children.list);
  node.children.count = node.children.capacity;
  makeIndex(node);
}

void Root::remove(Node& container, Node& child) {
  Children& siblings = container.children;
  auto position = std::find(siblings.begin(), siblings.end(), &child);
  std::copy(position + 1, siblings.end(), position);
  --siblings.count;
  makeIndex(container);
  free(child);
}

void Root::become(Node& node, Type container) {
  if (node.type == container) return;
  if (!node.hasChildren()) {
    empty(node);
    node.children = {};
  } else {
    for (std::uint32_t i = 0; i < node.children.count; ++i) {
      Text& name = node.children.list[i]->key;
      name.free();
      name = container == Type::Object ? Text::of(std::to_string(i)) : Text{};
    }
  }
  node.type = container;
  if (node.children.capacity > 0) reserve(node, node.children.capacity);
}

void Root::reserve(Node& container, std::uint32_t capacity) {
  Children old = container.children;
  container.children.capacity = capacity;
  std::size_t size = capacity * sizeof(Node*) + slotCount(container) * sizeof(std::uint32_t);
  container.children.list = static_cast<Node**>(allocate(size));
  std::copy(old.begin(), old.end(), container.children.list);
  std::free(old.list);
  makeIndex(container);
}

void Root::copy(Node& to, const Node& from) {
  if (from.hasChildren()) {
    // The type comes last: if `to` lies inside `from`, its copy inside itself is null, and not without end.
    std::vector<Node*> copies;
    copies.reserve(from.children.count);
    for (const Node* child : from.children) copy(*copies.emplace_back(&make(to, child->key.copy())), *child);
    fill(to, from.type, copies);
  } else {
    if (from.hasText())
      to.text = from.text.copy();
    else
      to.masked = from.masked;
    to.type = from.type;
  }
}

void Root::take(Node& to, Node& from) {
  to.text = from.text;
  to.type = std::exchange(from.type, Type::Null);
  if (!to.hasChildren()) return;
  for (Node*& child : to.children) {
    Node& mine = make(to, child->key);
    take(mine, *child);
    child = &mine;
  }
}

void Root::mark(const Node& changed) {
  const Node* top = &changed;
  while (top->parent && top->parent->parent) top = top->parent;
  constexpr std::uint32_t marked = sectionBits(&Section::markedByChanges);
  mark(top->parent ? marked & sectionBit(top->key.view()) : marked);
}

std::uint32_t sectionBit(std::string_view name) {
  for (std::size_t i = 0; i < sections.size(); ++i) {
    if (sections[i].name == name) return 1u << i;
  }
  return 0;
}

}  // namespace datatree
