/*
 * Shows one entry of a stock and keeps it current. Binding fills and places the tile; from then on
 * update sets it again only when the amount has changed, while a scroll's bar, stars and countdown
 * are renewed from its record each time.
 */
#include "inventory/CtlInventoryItem.h"

#include "core/ScrollKind.h"
#include "core/ScrollPower.h"
#include "inventory/Activation.h"
#include "inventory/InventoryRules.h"

CtlInventoryItem::CtlInventoryItem(Parent parent, const Stock& stock)
    : Choice(parent, size), i_(above<UIEngine>().i), stock_(stock) {}

void CtlInventoryItem::bound() {
  name_.name = id();
  tile_.set(shown_ = stock_.held(id()));
  // A scroll leaves the strip below to its bar and stars; an item has neither and fills the whole.
  tile_.place(isScroll() ? inside_.rest() : Place::inside({4, 4, 4, 4}));
  update();
}

bool CtlInventoryItem::isScroll() const { return shown_.good && shown_.good != &good::item; }

void CtlInventoryItem::onShown() {
  if (stock_.isOwn() && isScroll()) i_.inventory.scrollShown();
}

void CtlInventoryItem::update() {
  if (id().empty()) return;
  Lot lot = stock_.held(id());
  if (lot.amount != shown_.amount) tile_.set(shown_ = lot);
  for (Node* part : std::initializer_list<Node*>{&bar_, &stars_, &left_}) part->show(isScroll());
  if (!isScroll()) return;
  FieldView scroll = stock_.records()[scrollKindOf(id()).section][id()];
  Value power = scroll["power"].GetNumber();
  int quality = scrollPowerToQuality(power);
  tile_.setQuality(quality);
  bar_.set(power, 100);
  std::string ofAll = std::to_string(power) + "/100";  // and the chosen one names its colour, as quests do
  // Quality counts from 1 and the table of names from 0, hence the step back.
  if (chosen)
    ofAll =
        i_.lng.getText("Quality" + std::string(kQualities[static_cast<size_t>(quality) - 1])) + ' ' + ofAll;
  bar_.label.set(ofAll);
  bool isRunning = kActivation.isRunning(scroll);
  stars_.set(scrollPowerToStar(power), 5);
  // Stars and countdown share one place, so just one of them may be on.
  stars_.show(!isRunning);
  left_.show(isRunning);
  left_.until(scroll[kActivation.until].GetNumber());
}
