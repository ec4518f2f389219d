// The ways into battle: a card for each, as its row tells.
#pragma once

#include "battle/BattleWay.h"
#include "ui/EntryCard.h"
#include "ui/Panel.h"

class CtlBattleEntranceUI : public Panel {
 public:
  explicit CtlBattleEntranceUI(UIEngine& u);

 protected:
  void onShown() override;
  void update() override;

 private:
  void load();
  void updateCard(EntryCard& card, const BattleWay& way);
  Routine enter(std::string_view name);

  std::vector<EntryCard*> cards_;
  Every news_{this, 30, [this] { load(); }};
};
