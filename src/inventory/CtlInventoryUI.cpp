#include "inventory/CtlInventoryUI.h"

#include "core/Deeds.h"
#include "ui/Usable.h"

class CtlBarrackTrain;
class CtlShopUI;

CtlInventoryUI::CtlInventoryUI(UIEngine& u) : Panel(u, "BtnInventory"_t) {
  tabs_.action("BtnShop"_t, [this] { this->u.openAt<CtlShopUI>("Items"); });
  tabs_.action("BuffTab"_t, [this] { this->u.openAt<CtlBarrackTrain>("UnitsInfo"); });
}

void CtlInventoryUI::onShown() { i.deeds.did(deed::openInventory); }

// Running items stand where the units are shown.
void CtlInventoryUI::update() { setUsable(tabs_.tab("BuffTab"), u.has(panelKey<CtlBarrackTrain>())); }
