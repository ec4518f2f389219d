/*
 * Adds two tabs that lead to pages of the shop, and records a deed each time the panel is shown.
 */
#include "inventory/CtlInventoryUI.h"

#include "core/Deeds.h"

class CtlShopUI;

CtlInventoryUI::CtlInventoryUI(UIEngine& u) : Panel(u, "BtnInventory"_t) {
  tabs_.action("BtnShop"_t, [this] { this->u.openAt<CtlShopUI>("Items"); });
  tabs_.action("BuffTab"_t, [this] { this->u.openAt<CtlShopUI>("BuffTab"); });
}

void CtlInventoryUI::onShown() { i.deeds.did(deed::openInventory); }
