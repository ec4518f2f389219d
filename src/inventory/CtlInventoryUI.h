// What scrolls and items the player has, and what he does with them.
#pragma once

#include "inventory/CtlPlayerItemUI.h"
#include "inventory/InventoryPages.h"
#include "inventory/InventoryRules.h"
#include "ui/Badge.h"
#include "ui/Panel.h"

class CtlInventoryUI : public Panel {
 public:
  explicit CtlInventoryUI(UIEngine& u);

 protected:
  void onShown() override;
  void onHidden() override { tabs_.choose("Scrolls"); }  // it opens on them

 private:
  TabView tabs_{this, page.rest()};
  ScrollPage scrolls_{tabs_.page("Scrolls"_t), i.inventory};
  ItemPage items_{tabs_.page("Items"_t), i.inventory};
  CtlPlayerItemUI playerItems_{tabs_.page("PlayerItems"_t)};
  Seen news_{this, i.badges.newInventoryAdded};
};
