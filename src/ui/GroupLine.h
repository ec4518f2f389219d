// A brotherhood or a nation, as `PlayerLine` shows a player: flag, emblem and name.
#pragma once

#include "datatree/Field.h"
#include "engine/Image.h"
#include "engine/Text.h"

class GroupLine : public Node {
 public:
  struct Brotherhood {
    std::string nation, name, emblem;
    std::string guardOf;  // the city, if it is no brotherhood of players
  };
  // As the lists of the server write one.
  static Brotherhood read(FieldView record);

  explicit GroupLine(Parent parent, Place place = {}, Colour ink = look::ink);

  void set(const Brotherhood& brotherhood);
  void setNation(const std::string& nation);

  Size wish(float width) const override;

 protected:
  void arrange() override;

 private:
  Image nation_{this}, emblem_{this};
  Text name_{this};
};
