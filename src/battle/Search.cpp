/*
 * Finds an opponent and keeps him as the pair of mode_ and id_ until he is taken or left. begin(),
 * next() and revenge() refuse at once or start a coroutine, which waits for an answer and ends in
 * show() if there is somebody. A Busy keeps searching_ above zero while one runs, so that a second
 * one is not started beside it.
 */
#include "battle/Search.h"

#include "battle/BattleRules.h"
#include "core/Accounts.h"
#include "core/Analytics.h"
#include "core/Ask.h"
#include "core/BattleReports.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"

FieldView Search::opponent() const {
  return mode_ ? i_.opponents.find(mode_->battle.name, id_) : FieldView();
}

bool Search::isStillThere() const { return opponent() && i_.opponents.isOppCacheValid(mode_->battle.name); }

Refusal Search::whyNot(const AttackMode& mode) const {
  if (Refusal why = i_.battle.attacks.whyNot()) return why;
  if (mode.whyNot)
    if (Refusal why = mode.whyNot(i_)) return why;
  Refusal why = mode.searchPrice ? i_.goods.lacking(mode.searchPrice(i_)) : Refusal();
  // Only the key is replaced; whatever else lacking() has found stays in the refusal.
  if (why) why.key = "DeployPlayerTSHint";
  return why;
}

// Asks only if the search could go ahead at a price while the stamina for the attack after it is
// short: he would pay for somebody whom he cannot attack yet.
std::string_view Search::question(const AttackMode& mode) const {
  if (!mode.searchPrice || !mode.price || whyNot(mode)) return {};
  std::vector<Lot> lacks = i_.goods.missing(mode.price(i_));
  return std::ranges::find(lacks, &good::stamina, &Lot::good) == lacks.end() ? "" : "SearchWithoutStamina";
}

Refusal Search::begin(const AttackMode& mode) {
  if (Refusal why = whyNot(mode)) return why;
  // Stands before leave(), so that a second press during a search changes nothing.
  if (searching_ > 0) return {};
  leave();
  i_.platform.game().start(find(mode, {}));
  return {};
}

Refusal Search::next() {
  if (!mode_ || !mode_->next) return {Refusal::gone};
  if (Refusal why = whyNot(*mode_)) return why;
  // There is no leave() here: the present opponent stays on show until another is found, and his
  // id goes along.
  if (searching_ == 0) i_.platform.game().start(find(*mode_, id_));
  return {};
}

// The mode is held by reference across the wait and by pointer after it, so it has to outlive the
// search.
Routine Search::find(const AttackMode& mode, std::string shown) {
  Busy searching(searching_);
  // Cleared before the wait, since mode.next may fill it through refused(), and an older answer
  // would explain the wrong search.
  refusal_ = {};
  auto [category, action, label] = mode.searched;
  if (shown.empty() || !mode.isOneSearch) i_.analytics.event(category, action, label, 1);
  std::string id = co_await mode.next(i_, std::move(shown));
  if (id.empty()) {
    Refusal why = whyNot(mode);  // the answer may have told
    const std::string_view otherwise = why.key.empty() ? "matchNotFound" : why.key;
    if (refusal_["request"] == "failed")
      i_.accounts.showErrorInfo(refusal_, otherwise);
    else
      i_.shell.toast(i_.lng.getText(otherwise), "red");
    found(false);
    co_return;
  }
  Cost price = mode.searchPrice ? mode.searchPrice(i_) : Cost{};
  // Nothing is paid until somebody is found. The goods may have been spent during the wait, so the
  // earlier check is not enough.
  if (!i_.goods.spend(price, "findMatch")) {
    i_.shell.toast(i_.lng.getText("DeployPlayerTSHint"), "red");
    co_return;
  }
  show(mode, std::move(id));
}

void Search::show(const AttackMode& mode, std::string id) {
  mode_ = &mode;
  id_ = std::move(id);
  ++number_;
  found(true);
}

Refusal Search::revenge(std::string target, std::string urid, bool isForBrotherhood) {
  if (Refusal why = whyNot(attack::target)) return why;
  if (searching_ > 0) return {};
  BSONObject parameters{{"targetUUID", target}, {"urid", urid}, {"isRevenge", true}};
  if (isForBrotherhood) parameters["isBroRevenge"] = true;
  leave();
  i_.platform.game().start(findTarget(std::move(parameters)));
  return {};
}

Routine Search::findTarget(BSONObject parameters) {
  Busy searching(searching_);
  std::string urid = parameters["urid"].text();
  auto answer = co_await ask(i_, service::getTargetMatch, std::move(parameters));
  FieldView target =
      answer && (*answer)["request"] == "success" ? FieldView(*answer)["targetPlayer"] : FieldView();
  // No answer, a failed one and a target who cannot be attacked all end here.
  if (!target["isPlayerAttackable"].b()) {
    if (answer && (*answer)["request"] == "failed") {
      i_.accounts.showErrorInfo(*answer, "playerInShield");
      i_.sync.beatSoon();  // what he has seen is no more so
    } else {
      i_.shell.toast(i_.lng.getText("playerInShield"), "red");
    }
    found(false);
    co_return;
  }
  i_.opponents.targetPlayer = target;
  // An ordinary revenge uses up its report, which is saved before the target is shown; one for the
  // brotherhood leaves the report as it is.
  if (!target["isBroRevenge"].b()) {
    Field report = findReport<Field>(i_.d.db["battles"]["defenseReports"], urid);
    if (report) report["canRevenge"] = false;
    i_.sync.setDefenseReport(urid);
    i_.d.syncLocalDB();
  }
  show(attack::target, target["targetUUID"].text());
}

// Somebody must be on show, as mode_ is dereferenced. The mode's own leave is not called: he is
// about to be attacked.
std::pair<const AttackMode&, std::string> Search::take() {
  return {*std::exchange(mode_, nullptr), std::exchange(id_, {})};
}

void Search::leave() {
  // Emptied first, so that the mode's leave already finds nobody on show.
  const AttackMode* mode = std::exchange(mode_, nullptr);
  id_.clear();
  if (mode && mode->leave) mode->leave(i_);
}
