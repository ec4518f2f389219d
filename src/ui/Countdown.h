// The time to a moment of the game's clock, or since one.
//
//   Countdown left_{this, Countdown::readable, {16, 80, 200, 30}};
//   left_.whenOver = "Finished"_t;
//   left_.due = [this] { redraw(); };
//   left_.until(building["upgradeUntil"].GetNumber());
#pragma once

#include "engine/Text.h"
#include "ui/Piece.h"

class Countdown : public Piece {
 public:
  enum Format {
    clock,     // 1:5:43
    readable,  // 1h : 5m
    length,    // 1 h 5 min
    ago,       // 5 min ago
  };
  Countdown(Parent parent, Format format, Place place = {}, const TextStyle& style = look::body);

  void until(Value moment) { set(moment, true); }
  void since(Value moment) { set(moment, false); }
  void clear() { moment_.reset(); }  // shows nothing

  Words whenOver;             // instead of the time, once the moment has come
  std::function<void()> due;  // told once for each moment

  bool over() const;
  Size wish(float width) const override { return text_.wish(width); }

 protected:
  void onFrame(float) override;
  void arrange() override { giveBox(text_, {0, 0, boxNow().w, boxNow().h}); }

 private:
  void set(Value moment, bool isAhead);
  std::string now() const;

  Format format_;
  std::optional<Value> moment_;
  bool isAhead_ = true, told_ = false;
  Text text_;
};
