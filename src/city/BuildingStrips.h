// What is written over a building: its name at its foot, and above its roof the work that goes on there.
#pragma once

#include "city/Building.h"
#include "engine/AnimColorSin.h"
#include "engine/Text.h"
#include "engine/World.h"

class BuildingStrips : public Thing {
 public:
  BuildingStrips(Parent layer, const BuildingKind& kind) : Thing(layer, {}, kind.box) {}

  void set(const Building& building);
  void setAlarm(bool on) { alarm_.allowAnim = on; }  // its name beats red

  // A dark strip that fills up with colour.
  class Strip : public Node {
   public:
    Strip(Parent parent, Colour fill) : Node(parent), fill_(fill) {}
    // The time that is left stands behind the words, on the same line if there is room beside it.
    void set(const std::string& words, float process = 0, Value left = 0, bool hasRoom = false);
    Size wish(float = 0) const override { return wish_; }

   protected:
    void arrange() override;
    void draw(Canvas& canvas) override;

   private:
    Colour fill_;
    float process_ = 0;
    std::string said_, lines_;  // with the longest countdown
    float letters_ = 0;         // their growth then
    bool hasRoom_ = false;
    Size wish_;
    Text words_{this, {}, {}, look::centred(look::in(look::inkOnDark, {.size = look::smallest}))};
  };

 protected:
  void arrange() override;

 private:
  bool isAlone() const;  // nobody stands beside it
  Box findWork() const;
  Box findName(Box work) const;
  Box lowered(Box strip) const;  // where there is room for it

  Box workPlace_, namePlace_;  // from the middle of the plot, as all boxes above
  Strip work_{this, look::plain}, upgrade_{this, look::yes}, name_{this, look::night};
  AnimColorSin alarm_{&name_, {.r = false}};
};
