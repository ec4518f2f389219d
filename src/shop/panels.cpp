/*
 * Adds the shop's panels, and a badge that rises each time a new VIP level is signalled.
 */
#include "core/Goods.h"
#include "shop/CtlCasinoUI.h"
#include "shop/CtlShopUI.h"
#include "shop/CtlVIPUI.h"
#include "shop/ShopRules.h"
#include "shop/VIPBadge.h"

void ShopRules::addPanels(UIEngine& u) {
  u.add<CtlShopUI>();
  u.add<CtlCasinoUI>();
  u.add<CtlVIPUI>();
  auto& badge = u.strips.make<VIPBadge>();
  i_.goods.vipLevelRisen.connect([&badge](int level) { badge.rise(level); });
}
