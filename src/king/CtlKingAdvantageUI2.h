// The king: by what he rules, and the goods that make it better.
#pragma once

#include "king/CtlKingAdvantageUI.h"
#include "king/CtlKingItemUI.h"
#include "ui/Panel.h"

class CtlKingAdvantageUI2 : public Panel {
 public:
  explicit CtlKingAdvantageUI2(UIEngine& u) : Panel(u, "BtnMajesty"_t) {}

 private:
  TabView tabs_{this, page.rest()};
  CtlKingAdvantageUI policies_{tabs_.page(Words::key(king::policy.text)), king::policy};
  CtlKingAdvantageUI equipment_{tabs_.page(Words::key(king::equipment.text)), king::equipment};
  CtlKingItemUI items_{tabs_.page("KingItem"_t)};
  Landmark exchange_{tabs_.tab("KingItem"), "KingItems"};
};
