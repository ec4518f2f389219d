// Words in a frame that explain what they stand beside, with or without a button. They never lie over it. The owl that
// speaks them sits beside the frame, where there is a place for it.
#pragma once

#include "engine/Button.h"
#include "ui/PopIn.h"
#include "ui/PopupSheet.h"

class Hint : public PopupSheet {
 public:
  explicit Hint(Parent parent);

  void set(Words words, Words answer, Button::Action act);
  void standBeside(Box what);  // of the screen; an empty one: it stands low, and leaves the middle free

  Button answer{this, {}, {}, {}, look::yes};
  Image speaker{this, "awake"};

 protected:
  void draw(Canvas& canvas) override;

 private:
  Size size() const;
  void seat(Box stage, Box what);  // the speaker

  Text words_{this};
  PopIn opening_{this};
};
