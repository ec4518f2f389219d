// The kinds of buildings, to choose a new one for a free place.
#pragma once

#include "city/City.h"
#include "engine/RowList.h"
#include "ui/Landmark.h"
#include "ui/ListRow.h"
#include "ui/Panel.h"
#include "ui/Requirement.h"

class CtlShopBuildingItem : public ListRow {
 public:
  using ListRow::ListRow;

  void bind(const BuildingKind& kind, bool isFirst);  // of its category, which is named above it
  std::string caption() const override { return name_.caption(); }
  bool canBeBuilt() const { return !i.city.whyNotBuild(*kind_); }

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  static constexpr float height = 132, heading = 36;

  const BuildingKind* kind_ = nullptr;
  Text category_{this, {}, {4, 4, 600, 28}, look::heading};
  Node item_{this};
  Room inside_ = Place::inside({8, 6, 12, 6});
  Image picture_{&item_, {}, inside_.left({120, 120})};
  Place act_ = inside_.right({150, look::line}), price_ = Room(inside_.right(248)).right({236, 92});
  Room title_ = inside_.top(28);
  Place count_ = title_.right(60);
  Text name_{&item_, {}, title_.rest(), look::heading};
  Text limit_{&item_, {}, count_, {.size = 20, .colour = look::ink, .align = Align::end}};
  Text info_{&item_, {}, inside_.rest(), look::small};
  CostView cost_{&item_, Stack::down, price_};
  Button build_{&item_, "BtnBuild"_t, {}, act_, look::yes};
  Landmark row_{&item_}, way_{&build_};  // "Row Bank", "BtnBuild Bank"
};

class CtlShopBuilding : public Panel {
 public:
  explicit CtlShopBuilding(UIEngine& u) : Panel(u, "Buildings"_t) {}

  void about(Point place) { place_ = place; }  // a free one of the city
  // The player looks for the exact place, and pays when he has found it.
  void build(const BuildingKind& kind);

 protected:
  void onShown() override;

 private:
  Point place_;
  RowList<CtlShopBuildingItem> items_{this, page.rest()};
};
