// Prints a tree as JSON text; can stop on its way and go on later.
#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "datatree/Node.h"

namespace datatree {

class Writer {
 public:
  Writer(const Node& top, std::string& appendTo, bool pretty);

  using Clock = std::chrono::steady_clock;
  /// Whether everything is written. Pauses between two nodes, soon after the deadline.
  bool run(Clock::time_point deadline = Clock::time_point::max());

 private:
  struct Level {
    Node* const* next;
    Node* const* end;
    bool object, first;
  };

  void write(const Node& node);
  void newLine();

  std::string& out;
  bool pretty;
  const Node* top;
  std::vector<Level> levels;
  unsigned written = 0;
};

}  // namespace datatree
