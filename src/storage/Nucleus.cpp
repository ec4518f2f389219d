#include "storage/Nucleus.h"

void Nucleus::update() {
  while (!waiting_.empty() && taken_ < maxThread) {
    Waiting* first = waiting_.front();
    waiting_.pop_front();
    if (first->letThrough()) return;  // else its owner is gone, and the next one has its turn
  }
}
