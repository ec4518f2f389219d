// What lies in the brotherhood's stores.
#pragma once

#include "brotherhood/MemberPanel.h"
#include "inventory/InventoryPages.h"
#include "ui/TabView.h"

// tabs_ is declared first because both pages are built inside it. Both get i.brotherhood.stock()
// as their source.
class CtlBroInventoryUI : public MemberPanel {
 public:
  explicit CtlBroInventoryUI(UIEngine& u) : MemberPanel(u, "BtnBroInventory"_t) {}

 protected:
  void onHidden() override { tabs_.choose("Scrolls"); }  // it opens on them

 private:
  TabView tabs_{this, page.rest()};
  ScrollPage scrolls_{tabs_.page("Scrolls"_t), i.brotherhood.stock()};
  ItemPage items_{tabs_.page("Items"_t), i.brotherhood.stock()};
};
