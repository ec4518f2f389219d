// Tells whoever wants to know. A lower folder owns the
// notice, a higher one or the composition connects to it:
//
//   Notice<int> vipLevelRisen;
//   i.goods.vipLevelRisen.connect([this](int level) { ... });
#pragma once

#include "std.h"

template <class... Args>
class Notice {
 public:
  using Call = std::function<void(Args...)>;

  void connect(Call call) { calls_.push_back(std::move(call)); }
  void operator()(Args... args) const {
    for (size_t i = 0; i < calls_.size(); ++i) calls_[i](args...);
  }

 private:
  std::deque<Call> calls_;  // stays in place while a call connects another
};
