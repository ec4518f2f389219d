#include "inventory/CtlInventoryItem.h"

#include "core/Goods.h"
#include "core/ScrollKind.h"
#include "core/ScrollPower.h"
#include "inventory/Activation.h"
#include "inventory/InventoryRules.h"
#include "ui/Format.h"

CtlInventoryItem::CtlInventoryItem(Parent parent, const Stock& stock)
    : Button(parent, {}, {}, {0, 0, size.w, size.h}), i_(above<UIEngine>().i), stock_(stock) {}

void CtlInventoryItem::bind(const std::string& id, Action act) {
  id_ = id;
  action = std::move(act);
  Lot lot = stock_.held(id);
  name_.set(i_.goods.getShowName(lot));
  bool isScroll = lot.good != &good::item;
  for (Node* part : std::initializer_list<Node*>{&stars_, &bar_, &left_}) part->show(isScroll);
  update();
}

void CtlInventoryItem::onShown() {
  if (stock_.isOwn() && stock_.held(id_).good != &good::item) i_.inventory.scrollShown();
}

void CtlInventoryItem::update() {
  if (id_.empty()) return;
  count_.set(getNumberText(stock_.held(id_).amount));
  if (!bar_.on()) return;
  FieldView scroll = stock_.records()[scrollKindOf(id_).section][id_];
  Value power = scroll["power"].GetNumber();
  bar_.set(power, 100);
  bar_.label.set(std::to_string(power) + "/100");
  stars_.set(scrollPowerToStar(power), 5);
  if (kActivation.isRunning(scroll))
    left_.until(scroll["activatingUntil"].GetNumber());
  else
    left_.clear();
}

void CtlInventoryItem::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, chosen ? look::chosen : isDown() ? look::edge : look::row, look::round);
  canvas.frame({0, 0, all.w, all.h}, look::edge, 1, look::round);
}
