// What is at work for the player now, and for how long: boosts for his units, and what the shop sells for a time.
#pragma once

#include "core/Good.h"
#include "engine/RowList.h"
#include "ui/Countdown.h"
#include "ui/GoodTile.h"
#include "ui/ListRow.h"

class BoostsPage : public Piece {
 public:
  explicit BoostsPage(Parent parent) : Piece(parent, Place::inside()) { boosts_.whenEmpty.set("NoBoosts"_t); }

 protected:
  void update() override;

 private:
  struct Boost {
    Lot lot;
    std::string desc;
    Value until;
    friend bool operator==(const Boost&, const Boost&) = default;
  };
  struct Row : ListRow {
    static constexpr Size size{420, GoodTile::size.h + 8};
    using ListRow::ListRow;
    void bind(const Boost& boost);
    Room inside{Place::inside({4, 4, 8, 4})};
    GoodTile tile{this, inside.left(GoodTile::size.w)};
    Place air = inside.top(0), floor = inside.bottom(0);  // above and below the words
    Countdown left{this, Countdown::readable, inside.bottom(26), look::heading};
    Text desc{this, {}, inside.rest(), look::small};
  };

  std::vector<Boost> running() const;

  std::optional<std::vector<Boost>> shown_;
  RowList<Row> boosts_{this, Place::inside(), Row::size};
};
