/*
 * Ties a tree's root to the handle that it inherits: the tree is itself a Field that points at its
 * own root record. Whatever replaces `root` must therefore call pointToRoot afterwards, or the
 * handle would refer to another tree's record.
 */
#include "datatree/DataTree.h"

#include "datatree/Node.h"

using datatree::Root;

DataTree::DataTree() : root(std::make_unique<Root>()) { pointToRoot(); }

DataTree::DataTree(Type type) : DataTree() { root->become(*root, type); }

DataTree::DataTree(std::string_view json, int maxDepth, bool storeExcessLevels, bool strict) : DataTree() {
  datatree::read(*root, *root, json, maxDepth, storeExcessLevels, strict);
}

DataTree::DataTree(std::initializer_list<std::pair<std::string_view, FieldContent>> members)
    : DataTree(Type::Object) {
  // AddField keeps the first of two members with the same name and leaves out content that is not
  // there.
  for (const auto& [name, content] : members) AddField(name, content);
}

DataTree DataTree::arr(std::initializer_list<FieldContent> elements) {
  DataTree array(Type::Array);
  for (const FieldContent& content : elements) array.Add(content);
  return array;
}

DataTree::DataTree(FieldView copied) : DataTree(copied, false) {}

DataTree::DataTree(FieldView copied, bool asPrinted) : DataTree() {
  if (copied.alive()) root->copy(*root, *copied.node, asPrinted);
}

DataTree::DataTree(const DataTree& other) : DataTree(FieldView(other)) {
  // Copying the fields doesn't bring these two settings along, and a tree that was moved away has
  // no root to take them from.
  if (!other.root) return;
  root->writable = other.root->writable;
  root->sourceWritable = other.root->sourceWritable;
}

DataTree::DataTree(DataTree&& other) noexcept : root(std::move(other.root)) {
  pointToRoot();
  other.pointToRoot();
}

// The copy is complete before the old tree ends, so the source may be this tree itself.
DataTree& DataTree::operator=(const DataTree& other) { return *this = DataTree(other); }

DataTree& DataTree::operator=(DataTree&& other) noexcept {
  root = std::move(other.root);
  pointToRoot();
  other.pointToRoot();
  return *this;
}

DataTree::~DataTree() = default;

void DataTree::pointToRoot() { static_cast<FieldView&>(*this) = root ? FieldView(*root) : FieldView(); }
