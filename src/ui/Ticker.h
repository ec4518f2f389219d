// A strip in which messages pass over the screen, one after the other.
#pragma once

#include "engine/Button.h"
#include "ui/Piece.h"
#include "ui/Plate.h"
#include "ui/TextAutoPlay.h"
#include "ui/ToBeRead.h"

class Ticker : public Piece {
 public:
  struct Rules {
    bool oncePerLabel = false;      // a label is not shown a second time while the game runs
    bool canBeSwitchedOff = false;  // the player can do without a label for good
    const Ticker* first = nullptr;  // while that one shows something, this one waits
  };
  Ticker(Parent parent, Place place, Rules rules);

  void toast(std::string msg, std::string label, int repeatTimes = 2);
  void emptyToast();   // also drops what waits
  void disableHelp();  // the label that is shown: it hurries out, and never comes again
  bool isToasting() const { return toaster_.on(); }

 protected:
  void onFrame(float) override;

 private:
  struct Toast {
    std::string msg, label;
    int repeatTimes;
  };

  const Rules rules_;
  std::deque<Toast> toastQueue_;  // the first is on the screen
  std::set<std::string> toastRecord_;
  Plate toaster_{this};
  Button off_{&toaster_, "", [this] { disableHelp(); }};
  TextAutoPlay text_{&toaster_};
  ToBeRead read_{&toaster_, ToBeRead::counters};
};
