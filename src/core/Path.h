// Places in the player's data by their path: "playerInfo.money.curPoints". A "#" in it stands for an id.
#pragma once

#include "datatree/DataTree.h"

// Calls `step` with each name of a path, and whether it is the last.
template <class Step>
void walkPath(std::string_view path, std::string_view id, Step step) {
  for (size_t dot = 0; dot != std::string_view::npos; path.remove_prefix(std::min(path.size(), dot + 1))) {
    dot = path.find('.');
    std::string name(path.substr(0, dot));
    if (size_t at = name.find('#'); at != std::string::npos) name.replace(at, 1, id);
    step(name, dot == std::string_view::npos);
  }
}

inline FieldView fieldAt(FieldView tree, std::string_view path, std::string_view id = {}) {
  walkPath(path, id, [&](const std::string& name, bool) { tree = tree[name]; });
  return tree;
}

inline Field fieldAt(Field tree, std::string_view path, std::string_view id = {}) {
  walkPath(path, id, [&](const std::string& name, bool) { tree = tree[name]; });
  return tree;
}

// Puts something there. What is missing on the way is made.
inline void putAt(Field tree, std::string_view path, const FieldContent& content, std::string_view id = {}) {
  walkPath(path, id, [&](const std::string& name, bool last) {
    if (last) return void(tree[name] = content);
    tree.AddField(name, DataTree::obj());
    tree = tree[name];
  });
}

// The number at a path. What is missing on the way is made.
inline Field numberAt(Field tree, std::string_view path, std::string_view id = {}) {
  walkPath(path, id, [&](const std::string& name, bool last) {
    tree.AddField(name, last ? FieldContent(0) : FieldContent(DataTree::obj()));
    tree = tree[name];
  });
  return tree;
}
