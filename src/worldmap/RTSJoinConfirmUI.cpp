/*
 * Presents one arena and joins it on request. `about` picks the arena, `fill` copies its listing
 * as long as there is one, and `update` derives the price and the state of the button from that
 * copy.
 */
#include "worldmap/RTSJoinConfirmUI.h"

#include "core/Goods.h"
#include "ui/Usable.h"
#include "worldmap/ArenaInfo.h"

RTSJoinConfirmUI::RTSJoinConfirmUI(UIEngine& engine) : Panel(engine, "JoinArena"_t) {
  players_.whenEmpty.set("ArenaEmpty"_t);
}

void RTSJoinConfirmUI::about(const std::string& uaid) {
  uaid_ = uaid;
  // Without this, an arena that isn't listed would appear with the data of the previous one.
  arena_ = BSONObject::obj();
  fill();
}

void RTSJoinConfirmUI::fill() {
  if (FieldView listed = i.worldMap.listed(uaid_)) arena_ = listed;
  ArenaInfo info = describeArena(i, arena_);
  name_.set(plain(info.name));
  description_.set(info.description);
  joined_.set(text("ArenaPlayers", info.players));
  players_.show(arena_.HasField("players"));  // not every server tells who they are
  players_.fill(arena_["players"],
                [](RTSArenaLobbyPlayer& row, FieldView player) { row.player.set(PlayerLine::read(player)); });
}

void RTSJoinConfirmUI::update() {
  const Cost price = i.worldMap.joinPrice(arenaType());
  join_.setPrice(price);
  price_.set(price);
  price_.show(price.lots().size() > 1);
  once_.show(!price.lots().empty());
  const Refusal closed{.reason = Refusal::gone, .key = "arenaClosed"};
  // Being listed comes first: a closed arena is refused even if the player could pay.
  setUsable(join_, i.worldMap.listed(uaid_) ? i.goods.lacking(price) : closed);
}

void RTSJoinConfirmUI::joinArena() {
  if (!u.refused(i.worldMap.joinArena(uaid_, arenaType()))) u.unsetPopupUI();
}
