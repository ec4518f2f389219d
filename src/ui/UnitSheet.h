// What a unit is worth: who it is, how many there are, and those of its eleven attributes that are not 0.
//
//   sheet_.set("cavalry", i.d.db["units"]["cavalry"], [this](std::string_view attribute, Value value) {
//     return i.bm.getUnitBuff("cavalry", attribute, value);
//   });
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "ui/Piece.h"
#include "ui/StarRow.h"

class UnitSheet : public Piece {
 public:
  explicit UnitSheet(Parent parent, Box place = {});

  // What is added to such an attribute, as its red part. None: nothing.
  using Bonus = std::function<Value(std::string_view attribute, Value value)>;
  // `unit` is a type of the player's units, or the name of a special unit or a general. The record is as the
  // data of a player, a brotherhood or an army hold it.
  void set(std::string_view unit, FieldView record, const Bonus& bonus = {});

  bool namesType = false;  // of the player's units: "Cavalry - Horseman"

  Size wish(float width) const override;

 protected:
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  float columns(float width) const;  // of attributes
  struct Attribute : Node {
    using Node::Node;
    void arrange() override;
    Text title{this, {}, {}, look::small},
        value{this, {}, {}, {.size = 18, .colour = look::ink, .align = Align::end}};
  };
  std::string valueOf(std::string_view attribute, FieldView record, const Bonus& bonus);

  Image picture_{this};
  Text name_{this, {}, {}, look::heading},
      own_{this, {}, {}, {.size = 20, .colour = look::ink, .align = Align::end}};
  StarRow stars_{this};
  std::vector<Attribute*> attributes_;
  std::string reported_;  // the attribute of which the log has a line
};
