/*
 * Keeps a stock of opponents ahead of the player. next() picks another one from the shared
 * playerMatchList and starts fetch() when few are left; those passed over gather in passed_ until
 * a request takes them back to the server. named_ marks the one on show whom a question has
 * already given back, and fetching_ keeps next() from asking twice at a time.
 */
#include "battle/Matches.h"

#include "battle/BattleRules.h"
#include "combat/LootLimits.h"
#include "combat/Offer.h"
#include "core/Ask.h"
#include "core/ByLevel.h"
#include "core/Opponents.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

Value getMatchTS(const DataEngine& i) {
  FieldView db = i.d.db;
  // A palace of level 0 counts as 1 and reads "th1Match"; a missing entry gives 150.
  Value palaceLv = std::max<Value>(1, db["buildings"]["palaceLv"].GetNumber());
  return db["gameSettings"]["battleTS"]["th" + std::to_string(palaceLv) + "Match"].GetNumber(150);
}

Matches::Matches(DataEngine& i) : i_(i) {
  i.r.fields(service::getRandomMatch, [&i](BSONObject& body) {
    body["gloryMedals"] = FieldView(i.d.db)["battles"]["gloryMedals"].GetNumber();
  });
}

RoutineOf<std::string> Matches::next(std::string shown) {
  constexpr Value kFew = 3;  // with "validUntil"
  isWanted_ = true;
  if (!i_.opponents.isOppCacheValid("normal")) {
    passAll();  // nobody of a list that is over can be attacked any more
    shown.clear();
  }
  // The one on show counts as long as nobody else does.
  Value left = i_.opponents.playerMatchList.Count() - (shown.empty() ? 0 : 1);
  // The count includes "validUntil". With it, the one on show and two others in the list, left is
  // 4 - 1 = 3 and more are fetched.
  const bool isNew = left <= kFew && fetching_ == 0;
  if (isNew) i_.platform.game().start(fetch(shown));
  std::string id = otherThan(shown);
  if (id.empty()) {
    Waiting cover = i_.shell.wait();
    co_await until([this] { return fetching_ == 0; });
    // The earlier question may have brought nobody.
    if (!isNew && otherThan(shown).empty()) {
      // Asks once more only if the wait was for a question begun earlier; after its own question
      // brought nobody, the result stays empty.
      co_await fetch(shown);
    }
    id = otherThan(shown);
  }
  // The one on show is passed only when somebody follows him, so he stays in the list if the
  // search brings nobody.
  if (!id.empty() && !shown.empty()) pass(shown);
  co_return id;
}

std::string Matches::otherThan(std::string_view shown) const {
  for (auto [id, player] : FieldView(i_.opponents.playerMatchList))
    if (id != "validUntil" && id != shown) return id;
  return {};
}

void Matches::pass(const std::string& id) {
  i_.opponents.playerMatchList.RemoveField(id);
  // fetch() has already given back the one in named_, so he is not listed a second time.
  if (id != named_) giveBack(id);
}

// The server makes up some of them, and forgets those by itself.
void Matches::giveBack(const std::string& id) {
  if (!id.empty() && id != "validUntil" && !isMadeOpponent(id)) passed_.push_back(id);
}

void Matches::passAll() {
  XSONObject& list = i_.opponents.playerMatchList;
  while (list.Count() > 0) pass(list[0].key());
}

// Unless the question names the one on show, the server offers him again.
Routine Matches::fetch(std::string shown) {
  Busy fetching(fetching_);
  giveBack(shown);
  named_ = std::move(shown);
  BSONObject parameters{{"winRate", getWinRate(FieldView(i_.d.db)["playerInfo"])},
                        {"playerUnlockList", BSONObject::arr()}};
  // Emptied before the wait, so passed_ then gathers only those passed over while the question is
  // under way.
  for (const std::string& id : std::exchange(passed_, {})) parameters["playerUnlockList"].Add(id);
  auto answer = co_await askQuietly(i_, service::getRandomMatch, std::move(parameters));
  if (!answer) co_return;
  if ((*answer)["request"] != "success") {
    // After a refusal the one on show counts as not named, so pass() will give him back again.
    named_.clear();
    i_.battle.search.refused(*std::move(answer));
    co_return;
  }
  for (auto [id, player] : FieldView(*answer)["oppPlayers"])
    if (std::ranges::find(passed_, id) == passed_.end())  // since the question
      i_.opponents.playerMatchList[id] = player;
  // release() came during the wait; a second one gives back those who have just arrived.
  if (!isWanted_) release();
}

void Matches::release() {
  isWanted_ = false;
  passAll();
  BSONObject released = BSONObject::arr();
  for (const std::string& id : std::exchange(passed_, {})) released.Add(id);
  if (released.Count() > 0) i_.r.request(service::unlockPlayers, std::move(released));
}
