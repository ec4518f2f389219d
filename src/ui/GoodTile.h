// Some of a good: its picture, its name and how much it is, on the ground of its quality.
//
//   tile.set({&good::scroll, "scroll18", 1});
//   tile.setQuality(scrollPowerToQuality(power));  // where it is not the good's own
#pragma once

#include "core/Good.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"

class GoodTile : public Piece {
 public:
  static constexpr Size size{150, 164};

  explicit GoodTile(Parent parent, Place place = {{}, {}, size.w, size.h});

  void set(const Lot& lot);
  bool isRare() const;
  void setQuality(int quality) { ground_ = look::quality.at(static_cast<size_t>(quality)); }

 protected:
  void update() override;
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  Lot lot_;
  Colour ground_ = look::quality[0];
  Image picture_{this};
  IconAmount boost_{this, {}, {}, look::small};  // what a boost raises, and by how much
  struct Amount : Text {
    using Text::Text;
    void draw(Canvas& canvas) override;
  };
  Amount amount_{this, {}, {}, look::centred(look::onDark)};
  Text name_{this, {}, {}, look::centred(look::in(look::ink, look::small))};
};
