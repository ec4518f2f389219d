// Prints a large tree a little in each frame:
//
//   PrintAsync print(db["units"]);
//   while (!print.step()) co_await nextFrame();
//   send(print.text());
//
// It prints its own copy of the tree, so that changes in between don't matter.
#pragma once

#include "datatree/DataTree.h"

namespace datatree {
class Writer;
}

class PrintAsync {
 public:
  static constexpr double maxFrameTime = 0.008;

  explicit PrintAsync(DataTree itsTree, bool pretty = false);
  ~PrintAsync();
  /// Works for about so many seconds; true when the text is complete.
  bool step(double seconds = maxFrameTime);
  const std::string& text() const { return printed; }

 private:
  DataTree tree;
  std::string printed;
  std::unique_ptr<datatree::Writer> writer;
};
