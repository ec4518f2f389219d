#include "inventory/CtlInventoryUI.h"

#include "ui/Usable.h"

class CtlBarrackTrain;

CtlInventoryUI::CtlInventoryUI(UIEngine& u) : Panel(u, "BtnInventory"_t) {
  tabs_.action("Buff"_t, [this] { this->u.openAt<CtlBarrackTrain>("UnitsInfo"); });
}

// Running items stand where the units are shown.
void CtlInventoryUI::update() { setUsable(tabs_.tab("Buff"), u.has(panelKey<CtlBarrackTrain>())); }
