// Short messages, one at a time. Each stays a moment; the last one fades.
#pragma once

#include "core/Shell.h"
#include "engine/Text.h"
#include "ui/KEBParticleSpark.h"
#include "ui/Spoils.h"
#include "ui/ToBeRead.h"

class ToastMsg : public Node {
 public:
  explicit ToastMsg(Parent parent);

  // An empty text is ignored. The one that is on the screen starts anew.
  void pushToast(Shell::Toast toast);

 protected:
  void onFrame(float dt) override;
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  bool mayFollow(std::ptrdiff_t place);  // who stands there in the queue; he gives way to one who may
  void begin();                          // shows the first of the queue
  void showSpoils();                     // of a victory; over a panel there is only room for its stars
  void findPlace();                      // where it covers nothing else that is to be read
  float height() const;

  std::deque<Shell::Toast> queue_;
  bool showing_ = false;
  float delay_ = -1;            // until the first is shown; below 0 nobody has looked at it yet
  float stays_ = 0, left_ = 0;  // its full time, and what is left of that, then of its fading
  Colour ground_;
  KEBParticleSpark sparks_{this, Place::inside()};
  Text text_{this, {}, {}, look::title};
  Spoils spoils_{this};
  ToBeRead read_{&text_, ToBeRead::toast}, seen_{&spoils_, ToBeRead::toast};
};
