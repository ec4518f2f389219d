// A way into something, as a card: its picture, its title and a line. While it is closed, a cover counts down,
// and gems can end that.
//
//   EntryCard arena_{this, "Arena", [this] { enter(); }, page.left(284)};
//   arena_.line.set("0 / 5");
//   arena_.close(until, "ArenaClosed"_t, "BtnFinishNow"_t, [this] { finish(); });
#pragma once

#include "engine/Button.h"
#include "ui/ClosedCover.h"
#include "ui/Lock.h"

class EntryCard : public Button {
 public:
  // `name` is the key of the title, and the picture's name.
  EntryCard(Parent parent, std::string_view name, Action enter, Place place = {});

  Text line{this, {}, {}, look::centred(look::smallOnDark)};

  Lock lock{this};

  // Until a moment of the game's clock. Without a `finish` there is nothing to do but wait.
  void close(Value until, Words title, Words offer = {}, Action finish = {},
             const Refusal& whyNotFinish = {}) {
    cover_.close(until, std::move(title), std::move(offer), std::move(finish), whyNotFinish);
  }
  void open() { cover_.open(); }

 protected:
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  ClosedCover cover_{this};  // below the lock
};
