// Random numbers: the same ones from the same seed on every machine.
// Small enough to copy; each job and each battle has its own.
#pragma once

#include "std.h"

class Random {
 public:
  Random();  // seeded by the system's secure source
  explicit Random(uint64_t seed) : state_(seed) {}

  double fraction();                           // 0 <= x < 1
  double within(double from, double to);       // both ends can come
  int64_t below(int64_t end);                  // 0 <= n < end; 0 if there is no such number
  int64_t between(int64_t from, int64_t end);  // from <= n < end; `from` if there is no such number
  template <class Things>
  auto& oneOf(Things& things) {  // there has to be one
    return things[static_cast<size_t>(below(std::ssize(things)))];
  }

 private:
  uint64_t next();

  uint64_t state_;
};

// A new identifier from the system's secure source, as in "3f2b8c1e-90ad-4d57-8e6f-0a1b2c3d4e5f".
std::string newGuid();
