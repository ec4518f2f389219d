// While its panel or list is seen, the server is asked for news every 30 seconds: not at once again for who closes it
// and comes back.
//
//   AskAgain news_{this, [this] { i.ranks.ask(); }};
#pragma once

#include "storage/Database.h"
#include "ui/Piece.h"

class AskAgain : public Piece {
 public:
  explicit AskAgain(Parent parent, std::function<void()> asking = {})
      : Piece(parent), ask(std::move(asking)) {}

  std::function<void()> ask;

 protected:
  void onFrame(float) override {
    if (!ask || i.d.serverTime < next_) return;
    next_ = i.d.serverTime + 30 * kSecond;
    ask();
  }

 private:
  Value next_ = 0;
};
