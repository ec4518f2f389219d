// A city of the world war, and all that one asks before an attack: where it lies, what it brings, who holds it, what
// the way costs, and when it can be attacked.
#pragma once

#include "engine/Image.h"
#include "ui/Every.h"
#include "ui/Landmark.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"
#include "ui/PriceButton.h"
#include "ui/StarRow.h"

class CtlWorldWarCityItem : public ListRow {
 public:
  static constexpr float height = 84;

  // Its button leads to the panel of the city, or to that one.
  explicit CtlWorldWarCityItem(Parent parent);
  CtlWorldWarCityItem(Parent parent, PanelKey leadsTo);

  void set(const std::string& ucid);
  const std::string& ucid() const { return ucid_; }

  std::function<void()> favouriteChanged;
  std::function<void()> leaving;  // for the panel of the city, which leads back

 protected:
  void draw(Canvas& canvas) override;

 private:
  void redraw();
  void showOwner(FieldView record);
  std::string way() const;
  void showAct(FieldView record);
  void offerLoot(Value left);
  void say(std::string_view key, Words left);
  std::string standing(FieldView record) const;
  void changeFavStatus();

  static constexpr TextStyle actStyle{
      .size = 18, .colour = look::inkOnDark, .bold = true, .wrap = false, .align = Align::centre};

  const PanelKey leadsTo_;
  std::string ucid_;
  bool isSpecial_ = false;

  Room inside_ = Place::inside({12, 5, 12, 5});
  Button favourite_{
      this, {}, [this] { changeFavStatus(); }, inside_.left({look::touch, look::touch}), colours::clear};
  Image nation_{this, {}, inside_.left({48, 32})};
  PriceButton act_{this, {}, {}, inside_.right({220, look::touch})};
  Room words_{inside_.rest(), 0};
  Room who_{words_.top(47)};
  const Place holder_ = who_.right(226);
  PlayerLine owner_{this, holder_};
  Text nobody_{this, "NotOccupied"_t, holder_, look::small};
  Room where_{who_.rest(), 1};
  const Place first_ = where_.top(26);
  StarRow stars_{this};
  Text name_{this, {}, {}, look::heading};
  Text place_{this, {}, where_.rest(), look::small};
  Room last_{words_.rest()};
  Text distance_{this, {}, last_.right(130), look::atEnd(look::small)};
  Text bonus_{this, {}, last_.rest(), look::small};
  Landmark city_{this, "WorldWarCities"}, atWar_{&act_};  // "CityAtWar", while it is
  Every second_{this, 1, [this] { redraw(); }};
};
