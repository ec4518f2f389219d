/*
 * Lays out the cards named in kCards and fills each from the BattleWay row of the same name. Rows
 * are looked up by name whenever they are needed, so a card without one is grey until its row is
 * there. load asks for the rows' data, and update turns their answers into locks, lines and
 * covers. A press runs enter, which may ask a question before it goes into battle.
 */
#include "battle/CtlBattleEntranceUI.h"

#include "battle/BattleRules.h"
#include "core/Deeds.h"
#include "core/Format.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "storage/Database.h"
#include "ui/CtlAudio.h"
#include "ui/Usable.h"

namespace {
// The order is the order on the panel, and cards_ keeps the same one: both are read with one
// index.
constexpr std::array<std::string_view, 7> kCards{"MatchBattle", "Campaign", "Arena",    "Expedition",
                                                 "BroWar",      "WorldWar", "ArenaList"};
constexpr int kColumns = 4, kRows = 2;
}  // namespace

CtlBattleEntranceUI::CtlBattleEntranceUI(UIEngine& engine) : Panel(engine, "BtnBattle"_t) {
  for (int n = 0; n < static_cast<int>(kCards.size()); ++n) {
    std::string_view name = kCards[static_cast<size_t>(n)];
    // Four to a row: WorldWar, at index 5, gets row 1 and column 1.
    Place place = page.rest().row(n / kColumns, kRows, 12).column(n % kColumns, kColumns, 12);
    cards_.push_back(&make<EntryCard>(
        name, [this, name] { start(enter(name)); }, place));
    cards_.back()->make<Landmark>(std::string(name));
  }
}

void CtlBattleEntranceUI::onShown() {
  u.ctlAudio.battleChoiceUI();
  i.deeds.did(deed::openBattles);
}

void CtlBattleEntranceUI::load() {
  for (std::string_view name : kCards)
    if (const BattleWay* way = i.battle.way(name); way && way->load) way->load(i);
}

void CtlBattleEntranceUI::update() {
  for (size_t n = 0; n < kCards.size(); ++n) {
    const BattleWay* way = i.battle.way(kCards[n]);
    way ? updateCard(*cards_[n], *way) : setUsable(*cards_[n], Refusal{Refusal::gone});
  }
}

void CtlBattleEntranceUI::updateCard(EntryCard& card, const BattleWay& way) {
  FieldView db = i.d.db;
  Value palaceLv = db["gameSettings"]["pvpControl"][way.palaceLv].GetNumber();
  bool isLocked = db["buildings"]["palaceLv"] < palaceLv;
  isLocked ? card.lock.opensAt(text("Palace"), palaceLv) : card.lock.open();
  card.line.set(way.line ? way.line(i) : "");
  const BattleWay::Closed& closed = way.closed;
  const Value until = closed.until ? closed.until(i) : 0;
  const bool isClosed = until > i.d.serverTime;  // its cover says so, and what ends that isn't grey
  // whyNot is asked only when neither the palace nor a cover stands in the way, since those tell
  // their own reason.
  setUsable(card, way.whyNot && !isLocked && !isClosed ? way.whyNot(i) : Refusal());
  if (isClosed) {
    // Without a purchase the price is unknown and finish stays empty, so the cover gets no action
    // to run.
    Value gems = closed.purchase.empty() ? Cost::unknown : i.gemUsage.price(closed.purchase);
    Button::Action finish;
    if (gems != Cost::unknown)
      finish = [this, &closed] { i.gemUsage.gemRequest(closed.purchase, closed.question); };
    Words offer = [this, gems] { return text("BtnFinishNow") + ": " + getNumberText(gems, i.lng); };
    Words title = [this, &way] { return text(way.name) + '\n' + text(way.closed.title); };
    card.close(until, title, offer, finish, i.goods.lacking({{good::gem, gems}}));
  } else {
    card.open();
  }
}

Routine CtlBattleEntranceUI::enter(std::string_view name) {
  const BattleWay* way = i.battle.way(name);
  if (!way || !way->enter) co_return;
  std::string_view question = way->question ? way->question(i) : "";
  if (!question.empty()) {
    bool isSure = co_await u.confirm(text(question));
    if (!isSure) co_return;
  }
  u.refused(way->enter(i));
}
