/*
 * Runs the two pages over a stock. Choosing a type of units clears the chosen scroll and lists
 * that type's scrolls; choosing a scroll in the list hands its id to the pane beside it. That pane
 * can ask for another scroll, which goes the same way back through type and list. The page of
 * items is simpler: its chosen id shows or hides the pane for selling.
 */
#include "inventory/InventoryPages.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "core/ScrollKind.h"
#include "core/Units.h"
#include "inventory/InventoryRules.h"
#include "storage/Database.h"
#include "storage/LngManager.h"
#include "ui/Usable.h"

namespace {

// By their numbers, and compound scrolls after the others.
std::vector<std::string> byNumber(std::vector<std::string> ids) {
  // Shorter ids come first and equal lengths go by their text, which puts numbers in order: 9, 10,
  // 101. By text alone 9 would be last.
  std::ranges::sort(ids, {}, [](const std::string& id) { return std::pair(id.size(), id); });
  return ids;
}

}  // namespace

// --- Types of units

CtlInventoryCategory::CtlInventoryCategory(Parent parent, Place place, const Stock& stock,
                                           std::string_view type, Action act)
    : Button(parent, {}, std::move(act), place), type(type), stock_(stock) {}

void CtlInventoryCategory::update() {
  FieldView units = stock_.records()["units"][type];
  Value phase = units["unitPhase"].GetNumber();
  // A phase of 0 means that the type is locked. It then has the picture of phase 1, but "?" for a
  // name and no stars.
  const Unit* unit = findUnit(type, std::max<Value>(1, phase));
  picture_.set(unit ? unit->name : "");
  phase > 0 && unit ? name_.set(Words::key(unit->name)) : name_.set("?");
  stars_.set(phase > 0 ? units["star"].GetNumber() : 0, 5);
  setUsable(*this, phase > 0 ? Refusal()
                             : Refusal{.reason = Refusal::locked,
                                       .key = "ScrollFailedUnit",
                                       .value = above<UIEngine>().i.lng.getText(type)});
}

void CtlInventoryCategory::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, chosen ? look::chosen : isDown() ? look::edge : look::row, look::round);
  canvas.frame({0, 0, all.w, all.h}, look::edge, 1, look::round);
}

// --- Scrolls

ScrollPage::ScrollPage(Parent parent, Stock& stock) : Piece(parent, Place::inside()), stock_(stock) {
  for (int n = 0; n < std::ssize(kUnitTypes); ++n) {
    std::string_view type = kUnitTypes[static_cast<size_t>(n)];
    categories_.push_back(&make<CtlInventoryCategory>(types_.rest().row(n, std::ssize(kUnitTypes)), stock,
                                                      type, [this, type] { choose(type); }));
  }
  operate_.wanted = [this](const std::string& scroll) {
    FieldView row = i.d.db[scrollKindOf(scroll).table][scroll];
    FieldView type = i.d.db["Units"][row["unlockUnit"].str()]["unitType"];
    for (CtlInventoryCategory* category : categories_)
      if (type == category->type) choose(category->type);
    // This has to follow choose(type), which clears the chosen scroll and lists the scrolls of the
    // new type.
    scrolls_.choose(scroll);
  };
  for (Node* power : std::initializer_list<Node*>{&bar_, &ofType_}) power->show(stock.isOwn());
  notice_.down = Align::start;
  scrolls_.whenEmpty.set("NoScrolls"_t);
  scrolls_.chosen = [this](const std::string& id) {
    notice_.show(id.empty() && stock_.isOwn());
    operate_.show(!id.empty());
    operate_.choose(id);
  };
}

void ScrollPage::onShown() { choose("heavyInfantry"); }

// type_ is only a view, so the text passed in has to outlive the page's use of it: a literal or a
// category's own type, not a string read from a row.
void ScrollPage::choose(std::string_view type) {
  type_ = type;
  for (CtlInventoryCategory* category : categories_) category->chosen = category->type == type;
  scrolls_.choose("");
  scrolls_.toStart();
  // Lists the new type's scrolls at once, so that a caller can choose one of them right after
  // this.
  update();
}

void ScrollPage::update() {
  std::vector<std::string> ids;
  eachScroll(i.d.db, [&](const ScrollKind&, const std::string& id, FieldView row) {
    std::string unit = row["unlockUnit"].str();
    if (i.d.db["Units"][unit]["unitType"] == type_ && stock_.isListed(unit)) ids.push_back(id);
  });
  scrolls_.set(byNumber(std::move(ids)));
  if (!stock_.isOwn()) return;  // its power isn't shown, and the player's own type can still be locked
  FieldView units = stock_.records()["units"][type_];
  ofType_.set(text("UnitPower", getNumberText(units["power"].GetNumber(), i.lng)));
  const Value power = units["currentPower"].GetNumber(), most = units["currentPowerMax"].GetNumber();
  bar_.set(power, most);
  bar_.label.set(text("PowerOfUnit", power, most, text(i.units.getCurrentUnitNameByType(type_))));
}

// --- Items

ItemPage::ItemPage(Parent parent, Stock& stock) : Piece(parent, Place::inside()), stock_(stock) {
  items_.whenEmpty.set(stock.isOwn() ? "NoItems"_t : "NoSharedItems"_t);
  items_.chosen = [this](const std::string& id) {
    // sell_ holds a reference to item_, so this assignment also changes what it sells.
    item_ = id;
    sell_.show(!id.empty());
  };
}

void ItemPage::update() {
  std::vector<std::string> ids;
  FieldView held = stock_.records()["items"];
  // The ids come from the database and the counts from the stock. For the player's own stock both
  // are the same table.
  for (auto [id, item] : FieldView(i.d.db)["items"])
    if (held[id]["count"] > 0) ids.push_back(id);
  items_.set(byNumber(std::move(ids)));
}
