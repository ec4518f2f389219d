// What travels: the bodies of requests and answers, chat messages.
#pragma once

#include "datatree/DataTree.h"

class BSONObject : public DataTree {
 public:
  using DataTree::DataTree;
  BSONObject(DataTree&& other) : DataTree(std::move(other)) {}
};
