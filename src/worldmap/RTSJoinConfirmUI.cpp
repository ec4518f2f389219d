#include "worldmap/RTSJoinConfirmUI.h"

#include "core/Goods.h"
#include "ui/Usable.h"
#include "worldmap/ArenaInfo.h"
#include "worldmap/WorldMapRules.h"

RTSJoinConfirmUI::RTSJoinConfirmUI(UIEngine& engine) : Panel(engine, "JoinArena"_t) {
  players_.whenEmpty.set("ArenaEmpty"_t);
}

void RTSJoinConfirmUI::about(const std::string& uaid) {
  FieldView arena;
  for (FieldView one : i.worldMap.arenaList)
    if (one["uaid"] == uaid) arena = one;
  uaid_ = uaid;
  arenaType_ = arena["arenaType"].text();
  ArenaInfo info = describeArena(i, arena);
  name_.set(plain(info.name));
  description_.set(info.description);
  joined_.set(text("ArenaPlayers", info.players));
  const Cost price = i.worldMap.joinPrice(arenaType_);
  join_.setPrice(price);
  price_.set(price);
  price_.show(price.lots().size() > 1);
  once_.show(!price.lots().empty());
  players_.fill(arena["players"],
                [](RTSArenaLobbyPlayer& row, FieldView player) { row.player.set(PlayerLine::read(player)); });
}

void RTSJoinConfirmUI::update() {
  setUsable(join_,
            uaid_.empty() ? Refusal{Refusal::gone} : i.goods.lacking(i.worldMap.joinPrice(arenaType_)));
}

void RTSJoinConfirmUI::joinArena() {
  if (!u.refused(i.worldMap.joinArena(uaid_, arenaType_))) u.unsetPopupUI();
}
