/*
 * Fills the shop with one row for each kind of building, grouped by category, and starts the
 * building of the chosen one. A row asks the city what it costs and why it may be refused, and
 * hands its kind to the panel's build(). That closes the popup and lets the back layer find the
 * place; the city builds only when the layer calls back with a point.
 */
#include "city/CtlShopBuilding.h"

#include "city/CtlBackLayer.h"
#include "ui/Usable.h"

namespace {

using Category = BuildingKind::Category;

// The order here is the order in the list. A kind whose category is missing here gets no row.
constexpr std::pair<Category, const char*> kCategories[] = {{Category::civilization, "Civilization"},
                                                            {Category::resource, "Resources"},
                                                            {Category::military, "Military"}};

}  // namespace

void CtlShopBuilding::onShown() {
  items_.fill([](auto& rows) {
    for (const auto& [category, name] : kCategories) {
      // Passed on as true once and false from then on, so only the first row of a category carries
      // the heading, and a category without kinds has none.
      bool isFirst = true;
      for (const BuildingKind* kind : allBuildingKinds())
        if (kind->category == category)
          rows.add([&](CtlShopBuildingItem& row) { row.bind(*kind, std::exchange(isFirst, false)); });
    }
  });
  // Goes backwards, so that the last call is for the topmost kind that can be built. If there is
  // none, the list isn't moved.
  for (int n = items_.count() - 1; n >= 0; --n)
    if (items_.row(n).canBeBuilt()) items_.startAt(items_.row(n));
}

void CtlShopBuilding::build(const BuildingKind& kind) {
  if (i.city.whyNotBuild(kind)) return;
  u.unsetPopupUI();
  // The callback holds a reference to kind and may run after this method has returned, so kind has
  // to outlive the placing.
  u.panel<CtlBackLayer>().place(kind, place_, [this, &kind](Point at) {
    Building built = i.city.build(kind, at);
    if (!built) u.toast(text("BuildCant"), "red");
    return built;
  });
}

// --- One kind

void CtlShopBuildingItem::bind(const BuildingKind& kind, bool isFirst) {
  // Comes before everything that asks the city, as update() and canBeBuilt() use kind_ without a
  // check.
  kind_ = &kind;
  // With a heading the row is 36 + 132 = 168 high and item_ starts at 36; without one it is 132
  // high and item_ starts at 0.
  float top = isFirst ? heading : 0;
  place(0, 0, 0, top + height);
  item_.place(Place::inside({0, top, 0, 0}));
  category_.show(isFirst);
  for (const auto& [category, name] : kCategories)
    if (category == kind.category) category_.set(Words::key(name));
  name_.set(Words::key(kind.name));
  info_.set(Words::key(std::string(kind.name) + "Desc"));
  info_.down = Align::start;
  picture_.set(kind.picture(1));
  row_.name = "Row " + std::string(kind.name);
  way_.name = "BtnBuild " + std::string(kind.name);
  build_.action = [this] { above<CtlShopBuilding>().build(*kind_); };
}

void CtlShopBuildingItem::update() {
  Refusal why = i.city.whyNotBuild(*kind_);
  limit_.set(std::to_string(i.city.count(*kind_)) + '/' + std::to_string(i.city.allowance(*kind_)));
  cost_.set(i.city.requirements(*kind_, 1));
  setUsable(build_, why);
  // Locked with one already standing means the player has what he may have: the row stays usable
  // and gets a tick. Locked with none makes the whole row unusable.
  const bool isLocked = why.reason == Refusal::locked, isHad = isLocked && i.city.count(*kind_) > 0;
  setUsable(item_, !isLocked || isHad);
  cost_.show(!isHad);
  // A tick in place of the button, which still says why there can't be more.
  build_.setCaption(isHad ? Words() : "BtnBuild"_t);
  build_.picture = isHad ? "button-ok" : "";
  build_.face = isHad ? colours::clear : look::yes;
  // Has to follow setUsable(), so that the tick isn't left grey by the refusal.
  if (isHad) build_.grey = false;
}

void CtlShopBuildingItem::draw(Canvas& canvas) {
  Box place = item_.box();
  canvas.box({0, place.y, box().w, place.h}, odd ? look::rowLight : look::row, look::round);
}
