// What it costs to join an arena, and who is in it.
#pragma once

#include "engine/RowList.h"
#include "ui/AskAgain.h"
#include "ui/ListRow.h"
#include "ui/Panel.h"
#include "ui/PlayerLine.h"
#include "ui/PriceButton.h"
#include "ui/Requirement.h"
#include "worldmap/WorldMapRules.h"

// Works on a copy of the listing, so name, type and players stay on view after the arena has left
// the list.
class RTSJoinConfirmUI : public Panel {
 public:
  explicit RTSJoinConfirmUI(UIEngine& u);

  void about(const std::string& uaid);

 protected:
  void update() override;

 private:
  struct RTSArenaLobbyPlayer : ListRow {
    explicit RTSArenaLobbyPlayer(Parent parent) : ListRow(parent, 44) {}
    PlayerLine player{this, row.rest()};
  };

  std::string arenaType() const { return arena_["arenaType"].text(); }
  void fill();
  void joinArena();

  std::string uaid_;
  BSONObject arena_;  // as it was last listed: it can have closed

  Room left_ = page.left(400);
  // The order of these fields is the layout: name and description are cut from the top of `left_`,
  // button and note from its bottom, and the price gets the remainder.
  Text name_{this, {}, left_.top(30), look::heading};
  Text description_{this, {}, left_.top(72), look::small};
  PriceButton join_{this, "Join"_t, [this] { joinArena(); }, left_.bottom({240, look::line}), look::yes};
  Text once_{this, "ArenaJoinedForGood"_t, left_.bottom(48), look::small};
  CostView price_{this, Stack::down, left_.rest()};
  Text joined_{this, {}, page.top(28), look::heading};
  RowList<RTSArenaLobbyPlayer> players_{this, page.rest()};
  // Rereads only what `i.worldMap` already holds; the request for newer data is made by `news_`.
  Every second_{this, 1, [this] { fill(); }};
  AskAgain news_{this, [this] { i.worldMap.getRTSInitData(); }};
};
