// The kinds of buildings, to choose a new one for a free place.
#pragma once

#include "city/City.h"
#include "engine/RowList.h"
#include "ui/ListRow.h"
#include "ui/Panel.h"
#include "ui/Requirement.h"

class CtlShopBuildingItem : public ListRow {
 public:
  using ListRow::ListRow;

  void bind(const BuildingKind& kind, bool isFirst);  // of its category, which is named above it
  std::string caption() const override { return name_.caption(); }

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  static constexpr float height = 132, heading = 36;

  const BuildingKind* kind_ = nullptr;
  Text category_{this, {}, {4, 4, 600, 28}, look::heading};
  Node item_{this};
  Image picture_{&item_, {}, {8, 6, 120, 120}};
  Text name_{&item_, {}, {140, 6, 214, 30}, look::heading};
  Text limit_{&item_, {}, {354, 6, 60, 30}, {.size = 20, .colour = look::ink, .align = Align::end}};
  Text info_{&item_, {}, {140, 38, 274, 88}, look::small};
  CostView cost_{&item_, Stack::down, {434, 20, 236, 92}};
  Button build_{&item_, "BtnBuild"_t, {}, {690, 34, 150, look::line}, look::yes};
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
  RowList<CtlShopBuildingItem> items_{this, {12, 66, 876, 458}};
};
