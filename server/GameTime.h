// The server's time. It can be moved, and goes only forwards: also when the machine's clock is set back, and
// over restarts. What is due is settled when its record is next touched; only the real-time map is played on each
// second, while somebody looks on.
#pragma once

#include "std.h"

class Store;

class GameTime {
 public:
  using Machine = std::function<int64_t()>;  // milliseconds since 1970

  GameTime(Store& store, Machine machine);

  int64_t now();  // milliseconds since 1970
  void move(int64_t forwards);
  std::string text();  // "2031-05-04 13:52:07", where the server stands

 private:
  void keep();

  Store& store_;
  Machine machine_;
  int64_t ahead_ = 0;  // of the machine's clock
  int64_t last_ = 0, kept_ = 0;
};
