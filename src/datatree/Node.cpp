/*
 * Builds, searches, changes and copies the nodes of a tree, and uses their memory again. A node
 * from make is null and not yet listed; append or fill puts it into the list of its container, and
 * free takes it back with all that lies below it. Long texts and lists are blocks of the root's
 * Memory and go back with the size they were taken with. Large objects carry an index of
 * positions, which must follow when the list changes.
 */
#include "datatree/Node.h"

namespace datatree {

namespace {

// Larger objects have an index: a hash table of positions
// behind the list of their children. 0 is a free slot.
constexpr std::uint32_t kSearched = 16;

// How many slots: at least twice as many as there can be children.
std::uint32_t slotCount(Type type, std::uint32_t capacity) {
  // A power of two, so that slotOf can wrap around with a mask: capacity 16 gives no index, 17
  // gives 32 * 2 = 64 slots.
  return type == Type::Object && capacity > kSearched ? std::bit_ceil(capacity) * 2 : 0;
}
std::uint32_t slotCount(const Node& node) { return slotCount(node.type, node.children.capacity); }

// Taking and giving back both compute the size here, so a list must be dropped with the type and
// capacity it was made with.
std::size_t listSize(Type type, std::uint32_t capacity) {
  return capacity * sizeof(Node*) + slotCount(type, capacity) * sizeof(std::uint32_t);
}

std::uint32_t* slots(const Node& object) {
  return reinterpret_cast<std::uint32_t*>(object.children.list + object.children.capacity);
}

std::uint64_t mix(std::uint64_t a, std::uint64_t b) {
  // Both sides are secret, so that nobody can send names that all fall into one place.
  __extension__ auto product = static_cast<unsigned __int128>(a ^ mask()) * (b ^ std::rotl(mask(), 32));
  return static_cast<std::uint64_t>(product) ^ static_cast<std::uint64_t>(product >> 64);
}

// A long name is hashed by its characters, in pieces of 15, and not by its address, so that equal
// names in different places meet.
std::uint64_t hash(Text name) {
  if (!name.isLong()) return mix(name.first, name.last);
  std::uint64_t hash = name.last;
  std::string_view rest = name.view();
  for (; rest.size() > 15; rest.remove_prefix(15)) {
    Text piece = Text::of(rest.substr(0, 15));
    hash = mix(hash ^ piece.first, piece.last);
  }
  Text piece = Text::of(rest);
  return mix(hash ^ piece.first, piece.last);
}

// The slot that holds the first member of this name, or the free one where it belongs.
std::uint32_t& slotOf(const Node& object, Text name) {
  // The search ends because at least half of the slots are free.
  std::uint32_t last = slotCount(object) - 1;
  for (auto i = static_cast<std::uint32_t>(hash(name));; ++i) {
    std::uint32_t& slot = slots(object)[i & last];
    if (slot == 0 || object.children.list[slot - 1]->key == name) return slot;
  }
}

// Of members with the same name the first keeps the slot, so find gives the same one with and
// without an index.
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

}  // namespace

constinit const Node nothing{.key = {}, .masked = 0, .parent = nullptr, .generation = 1, .type = Type::Null};

Node* Node::find(Text name) const {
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

// The node must be in use: a freed one has no parent and would itself be taken for the root.
Root& Root::of(Node& node) {
  Node* top = &node;
  while (top->parent) top = top->parent;
  return static_cast<Root&>(*top);
}

Text Root::keep(const Text& from) {
  if (!from.isLong()) return from;
  std::string_view characters = from.view();
  void* own = memory.take(characters.size());
  std::memcpy(own, characters.data(), characters.size());
  return {reinterpret_cast<std::uint64_t>(own), from.last};
}

void Root::drop(const Text& own) {
  if (own.isLong()) memory.give(reinterpret_cast<void*>(own.first), own.view().size());
}

Node& Root::make(Node& container, const Text& name) {
  Node* node = freed;
  if (node) {
    freed = node->nextFreed;
  } else {
    // This block stays a node for good, as its generation must outlast each reuse: it starts at 1
    // only here, and free counts it up.
    node = static_cast<Node*>(memory.takeFresh(sizeof(Node)));
    node->generation = 1;
  }
  node->key = keep(name);
  node->parent = &container;
  node->type = Type::Null;
  return *node;
}

void Root::free(Node& node) {
  // This comes first, because nextFreed shares its bytes with the children and the text.
  empty(node);
  drop(node.key);
  ++node.generation;
  node.parent = nullptr;
  node.nextFreed = std::exchange(freed, &node);
}

void Root::empty(Node& node) {
  if (node.hasChildren()) {
    for (Node* child : node.children) free(*child);
    dropList(node.type, node.children);
  } else if (node.hasText()) {
    drop(node.text);
  }
  node.type = Type::Null;
}

Children Root::makeList(Type container, std::uint32_t capacity) {
  if (capacity == 0) return {};
  return {static_cast<Node**>(memory.take(listSize(container, capacity))), 0, capacity};
}

void Root::dropList(Type container, const Children& own) {
  if (own.list) memory.give(own.list, listSize(container, own.capacity));
}

void Root::append(Node& container, Node& child) {
  Children& siblings = container.children;
  if (siblings.count == siblings.capacity) {
    // From empty, the capacity goes 4, 8, 16, 32; the step to 32 gives an object its first index.
    Children longer = makeList(container.type, std::max(4u, siblings.capacity * 2));
    longer.count = siblings.count;
    std::ranges::copy(siblings, longer.list);
    dropList(container.type, std::exchange(siblings, longer));
    makeIndex(container);
  }
  siblings.list[siblings.count++] = &child;
  if (slotCount(container) > 0) addToIndex(container, siblings.count - 1);
}

void Root::fill(Node& node, Type container, std::span<Node* const> all) {
  node.children = makeList(container, static_cast<std::uint32_t>(all.size()));
  node.children.count = node.children.capacity;
  std::ranges::copy(all, node.children.list);
  node.type = container;
  makeIndex(node);
}

void Root::remove(Node& container, Node& child) {
  Children& siblings = container.children;
  auto position = std::ranges::find(siblings, &child);
  std::copy(position + 1, siblings.end(), position);
  --siblings.count;
  // The positions behind the child have moved down by one, so the whole index is made anew. A
  // later member of the same name can then be found.
  makeIndex(container);
  free(child);
}

void Root::become(Node& node, Type container) {
  if (node.type == container) return;
  std::vector<Node*> all;
  if (node.hasChildren()) {
    all.assign(node.children.begin(), node.children.end());
    // The node lets go of its list first, so that empty doesn't free the children that fill takes
    // over.
    dropList(node.type, std::exchange(node.children, {}));
    for (std::size_t i = 0; i < all.size(); ++i) {
      drop(all[i]->key);
      // An index has at most ten digits, so this text lies in place and needs no keep.
      all[i]->key = container == Type::Object ? Text::of(std::to_string(i)) : Text{};
    }
  }
  empty(node);
  fill(node, container, all);
}

void Root::copy(Node& to, const Node& from, bool asPrinted) {
  if (asPrinted && from.type == Type::Baked) return read(*this, to, from.text.view());
  // The type comes last: if `to` lies inside `from`, its copy inside itself is null, and not without end.
  if (from.hasChildren()) {
    Children copies = makeList(from.type, from.children.count);
    for (const Node* child : from.children) {
      if (asPrinted && from.type == Type::Array && child->type == Type::Null) continue;
      Node*& own = copies.list[copies.count++];
      own = &make(to, child->key);
      copy(*own, *child, asPrinted);
    }
    to.children = copies;
    to.type = from.type;
    makeIndex(to);
  } else {
    // A number is copied still masked, since one mask serves all trees of the process.
    if (from.hasText())
      to.text = keep(from.text);
    else
      to.masked = from.masked;
    to.type = from.type;
  }
}

// Climbs to the child of the root that holds the change: one deep inside "units" marks bit 2, one
// inside "citiesCache" marks nothing. A change of the root itself marks all sections that have
// markedByChanges.
void Root::mark(const Node& changed) {
  const Node* top = &changed;
  while (top->parent && top->parent->parent) top = top->parent;
  constexpr std::uint32_t marked = sectionBits(&Section::markedByChanges);
  mark(top->parent ? marked & sectionBit(top->key.view()) : marked);
}

std::uint32_t sectionBit(std::string_view name) {
  for (std::size_t i = 0; i < kSections.size(); ++i) {
    if (kSections[i].name == name) return 1u << i;
  }
  return 0;
}

}  // namespace datatree
