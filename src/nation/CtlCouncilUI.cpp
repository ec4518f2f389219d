/*
 * Fills the council panel from the database. update() chooses between council and election and
 * refreshes the totals and the two buttons, while the lists are filled apart from it: policies
 * once in the constructor, seats and history by the timer anew_, and the leaders when ranks
 * arrive.
 */
#include "nation/CtlCouncilUI.h"

#include "core/Analytics.h"
#include "core/Council.h"
#include "core/Deeds.h"
#include "core/Format.h"
#include "core/Ranks.h"
#include "nation/CtlCouncilPayRespect.h"
#include "storage/Database.h"
#include "ui/CtlAudio.h"
#include "ui/Usable.h"

CtlCouncilUI::CtlCouncilUI(UIEngine& engine) : Panel(engine, "SupremeCouncil"_t) {
  history_.whenEmpty.set("NoCouncils"_t);
  leaders_.ask = [this] { i.ranks.ask(); };
  // This works as a pair with the line before: leaders_ asks, and the rows are rebuilt when told
  // fires. The call at the end of the constructor shows what is already there.
  i.ranks.told.connect([this] { fillElection(); });
  policies_.fill(kPolicies, [](CtlCouncilProclamationItem& row, int n) { row.bind(n + 1); });
  fillElection();
}

void CtlCouncilUI::onShown() {
  u.ctlAudio.councilOpen();
  i.deeds.did(deed::openCouncil);
}

void CtlCouncilUI::update() {
  FieldView councils = i.d.db["councils"], current = councils["current"];
  // Both must hold. With no brotherhoods but an election time that has passed, the council page is
  // shown, with five vacant seats.
  bool isVacant = current["brotherhoods"].Count() == 0 && councils["nextElection"] > i.d.serverTime;
  council_.show(!isVacant);
  election_.show(isVacant);
  electionCountdown_.until(councils["nextElection"].GetNumber());

  civilization_.set(current["civPoints"].GetNumber());
  respect_.set(text("NeedRespect", getNumberText(current["respect"].GetNumber(), i.lng)));
  FieldView strongest = getCouncilPolicy(i.d.db, policyNumber(current["policies"]["activeBuffPolicy"].str()));
  warBuff_.set(text("SCBuffTitle") + ' ' + getPercentText(strongest["funcNum"].GetNumber(), i.lng));
  shopBuff_.show(current["shopBuff"] > 0);
  shopBuff_.set(text("ShopBonus") + ' ' + getPercentText(current["shopBuff"].GetNumber(), i.lng));

  setUsable(donate_, i.nation.council.whyNotDonate());
  Value until = i.nation.council.respectUntil();
  salute_.setCaption(until > i.d.serverTime ? Words(getCountdownText(until - i.d.serverTime)) : "SCSalute"_t);
  setUsable(salute_, i.nation.council.whyWait());
}

void CtlCouncilUI::fillSeats() {
  constexpr int kSeats = 5;
  FieldView current = i.d.db["councils"]["current"];
  seats_.fill([&](auto& rows) {
    rows.each(current["brotherhoods"], [&](CtlCouncilRankItem& row, FieldView seat) {
      row.bindSeat(seat, current["civPoints"].GetNumber());
    });
    Value rank = current["brotherhoods"].Count();
    // With three seats taken, rank starts at 3 and the vacancies become 4 and 5.
    rows.upTo(kSeats, [&](CtlCouncilRankItem& row) { row.bindVacancy(++rank); });
  });
}

void CtlCouncilUI::fillHistory() {
  FieldView history = i.d.db["councils"]["history"];
  // The newest council comes first, so the numbers run down: of seven terms the rows read 7 to 1.
  // The first seat, council[0], stands for the whole term.
  Value term = history.Count();
  history_.fill(newestFirst(history),
                [&](CtlCouncilRankItem& row, FieldView council) { row.bindTerm(council[0], term--); });
}

void CtlCouncilUI::fillElection() {
  Value place = 0;
  leaders_.fill(i.ranks.list("worldDominationRank"),
                [&](FieldView record) { return readConqueror(u, record, ++place); });
}

void CtlCouncilUI::openRespect() {
  i.analytics.event("CouncilOpenDonate", "", "", 1);
  u.openOver<CtlCouncilPayRespect>();
}
