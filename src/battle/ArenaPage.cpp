/*
 * Shows the arena's state afresh in update and turns the player's taps into calls of
 * i.battle.arena. onShown tells the arena that somebody wants to see it, and fill builds the
 * opponents' rows from "matchData" of the list it holds. Prices, countdowns and refusals are asked
 * of the arena and the search in update, so the page keeps no copy that could grow old. What
 * search and choose get back goes to u.refused.
 */
#include "battle/ArenaPage.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "core/Level.h"
#include "ui/UIEngine.h"
#include "ui/Usable.h"

ArenaPage::ArenaPage(Parent parent) : Piece(parent, Place::inside()) {
  chest_.picture = chest::king(1).picture;
  // Without a list the rank can't equal 1, so once the shell has stopped waiting the text is
  // "matchNotFound".
  targets_.whenEmpty.set([this] {
    FieldView list = i.battle.arena.list();
    if (!list && i.shell.waiting()) return text("DownloadingData");
    return text(list["arenaRank"] == 1 ? "ArenaTop1Notice" : "matchNotFound");
  });
}

void ArenaPage::onShown() { i.battle.arena.enter(); }

void ArenaPage::update() {
  Arena& arena = i.battle.arena;
  if (std::exchange(shown_, arena.number()) != shown_) fill();
  const Value left = arena.chancesLeft();
  chances_.set([this, left] { return text("ChancesLeft") + ' ' + std::to_string(left); });
  // With 1 chance left the clock is hidden; with 0 it shows and runs to nextReset.
  nextChances_.show(left < 1);
  nextChances_.until(arena.nextReset());
  search_.setPrice(arena.getArenaSearchCost());
  setUsable(search_, arena.whyNotSearch());
  chestLeft_.until(arena.arenaNextReward());
  chestLeft_.show(!arena.isArenaRewardsReady());
  setUsable(chest_, arena.whyNotArenaRewards());
}

std::string ArenaPage::place() const {
  FieldView list = i.battle.arena.list();
  if (!list) return "- -";
  return getNumberText(list["arenaRank"].GetNumber(), i.lng) + " / " +
         getNumberText(list["arenaSize"].GetNumber(), i.lng);
}

void ArenaPage::fill() {
  FieldView list = i.battle.arena.list();
  // The list is tested first: without one isHelped_ stays false, and the help waits for a fill
  // that has something to explain.
  if (list && !std::exchange(isHelped_, true)) i.shell.help(text("HelpArenaRule1"), "HelpArenaRule1");
  // The row's function takes id and opponent by value, because the loop's own names end with each
  // pass.
  targets_.fill([&](auto& rows) {
    for (auto [id, opponent] : list["matchData"])
      rows.add([&, id = id, opponent = opponent](Target& target) { target.set(id, opponent); });
  });
}

void ArenaPage::search() { u.refused(i.battle.arena.search()); }

// --- One opponent

void ArenaPage::Target::set(const std::string& id, FieldView opponent) {
  id_ = id;
  place_.set(getNumberText(opponent["arenaRank"].GetNumber(), i.lng));
  player_.set(PlayerLine::read(opponent["playerInfo"]));
  const int level = Level(opponent["playerInfo"]["prestige"].GetNumber()).number;
  level_.set(level > 0 ? "Lv. " + std::to_string(level) : "");
}

void ArenaPage::Target::update() {
  attack_.setPrice(i.battle.arena.getArenaAttackCost());
  setUsable(attack_, i.battle.search.whyNot(attack::arena));
}

void ArenaPage::Target::choose() { u.refused(i.battle.arena.choose(id_)); }
