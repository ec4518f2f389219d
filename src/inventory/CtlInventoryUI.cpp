#include "inventory/CtlInventoryUI.h"

class CtlShopUI;

CtlInventoryUI::CtlInventoryUI(UIEngine& u) : Panel(u, "BtnInventory"_t) {
  tabs_.action("BtnShop"_t, [this] { this->u.openAt<CtlShopUI>("Item"); });
  tabs_.action("BuffTab"_t, [this] { this->u.openAt<CtlShopUI>("BuffTab"); });
}
