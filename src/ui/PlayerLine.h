// Who somebody is: flag, name, VIP level, and brotherhood with its emblem. On one line, or on two where there is room.
// Where one looks at a single player, another one tells his nation.
#pragma once

#include "datatree/Field.h"
#include "engine/Image.h"
#include "engine/Text.h"

class DataEngine;

class PlayerLine : public Node {
 public:
  struct Player {
    std::string nation, name, brotherhood, emblem;
    int vip = 0;                      // shown from level 4 on
    std::string guardOf, governorOf;  // the city, if he is no player
  };
  // As the lists of the server write a player.
  static Player read(FieldView record);
  static Player own(const DataEngine& i);  // who plays here

  explicit PlayerLine(Parent parent, Place place = {}, Colour ink = look::ink);

  void set(const Player& player);
  bool dashes = false;       // "- -" for a missing brotherhood, instead of nothing
  bool tellsNation = false;  // its name, on a line of its own

  Size wish(float) const override;

 protected:
  void arrange() override;

 private:
  int lines() const;
  static void fit(Text& text, float width);

  Image nation_{this}, emblem_{this};
  Text name_{this}, nationName_{this}, brotherhood_{this};
  struct Vip : Text {
    using Text::Text;
    void draw(Canvas& canvas) override;
  };
  Vip vip_{this, {}, {}, look::centred({.size = 14, .colour = look::night, .bold = true})};
};
