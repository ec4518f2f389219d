/*
 * Shows the rankings, each described by a row of one table: title, list name in the answer,
 * columns, and the function that reads a record. The constructor makes a list for each row and
 * keeps it in lists_ at the same index, by which fill pairs the two again. fill runs once at the
 * start and then whenever i.ranks tells of news. update keeps the player's own place, the rewards
 * button and its countdown current.
 */
#include "social/CtlRankUI.h"

#include "battle/ArenaRankPage.h"
#include "core/Analytics.h"
#include "core/Chest.h"
#include "social/Conqueror.h"
#include "storage/Database.h"
#include "ui/Usable.h"

namespace {

RankList::Entry player(UIEngine& u, FieldView record) {
  const DataEngine& i = u.i;
  // The place also decides how many gems are shown as the reward.
  Value place = record["rank"].GetNumber();
  return {.place = place,
          .who = PlayerLine::read(record),
          .number = record["gloryMedals"].GetNumber(),
          .pays = {{&good::gem, "", getHonorRankGemNumber(i, place)}},
          .isOwn = record["username"] == i.d.username};
}

RankList::Entry brotherhood(UIEngine&, FieldView record) {
  return {.place = record["rank"].GetNumber(),
          .who = GroupLine::read(record),
          .number = record["gloryMedals"].GetNumber()};
}

RankList::Entry fighter(UIEngine& u, FieldView record) { return readFighter(u.i, record); }
// Place 0 means that the record brings no rank of its own; fill then puts in its position in the
// list.
RankList::Entry conqueror(UIEngine& u, FieldView record) { return readConqueror(u, record, 0); }

struct Ranking {
  std::string_view tab, list;  // the key of its title, and its name in the server's answer
  RankList::Columns columns;
  RankList::Entry (*read)(UIEngine& u, FieldView record);
};

const std::vector<Ranking>& rankings() {
  // A further ranking needs only a row here. "Player" has to stay first, because the constructor
  // puts the first row on players_ and not on a new tab page.
  static const std::vector<Ranking> kRankings{
      {"Player", "playerRank", {.who = "PlayerName"_t, .number = "Honor"_t, .pays = "Rewards"_t}, player},
      {"Brotherhood", "brotherhoodRank", {.who = "Brotherhood"_t, .number = "Honor"_t}, brotherhood},
      {"Arena", "arenaRank", {.who = "PlayerName"_t, .pays = "Rewards"_t}, fighter},
      {"WorldWar", "worldDominationRank", conquerorColumns(), conqueror},
  };
  return kRankings;
}

}  // namespace

CtlRankUI::CtlRankUI(UIEngine& engine) : Panel(engine, "Ranking"_t) {
  for (const Ranking& ranking : rankings()) {
    // The first list shares its page with other parts and so gets only the rest of room_; the
    // others fill their whole page.
    const bool isFirst = lists_.empty();
    Node& page = isFirst ? players_ : tabs_.page(Words::key(ranking.tab));
    RankList& list = page.make<RankList>(isFirst ? room_.rest() : Place::inside(), ranking.columns);
    lists_.push_back(&list);
  }
  // Connected after the loop, when lists_ is complete. The call below then shows what is already
  // known, without waiting for the next news.
  i.ranks.told.connect([this] { fill(); });
  fill();
}

void CtlRankUI::onShown() { i.analytics.event("CheckRank", "", "", 1); }

void CtlRankUI::fill() {
  for (size_t n = 0; n < lists_.size(); ++n) {
    const Ranking& ranking = rankings()[n];
    FieldView list = i.ranks.list(ranking.list);
    if (!list.IsArray()) continue;  // it stays as it was
    Value place = 0;
    lists_[n]->fill(list, [&](FieldView record) {
      RankList::Entry entry = ranking.read(u, record);
      // Counts every record, also those with a rank of their own, so a third record without one
      // gets place 3.
      ++place;
      if (entry.place == 0) entry.place = place;
      return entry;
    });
  }
}

void CtlRankUI::update() {
  auto place = i.ranks.playerHonorRank();
  // A player without a place in the ranking sees dashes instead of a number.
  honorRank_.set(text("HonorRank", place ? std::to_string(*place) : "- -"));
  setUsable(open_, whyNotHonorRewards(i));
  // The countdown to the next reward is hidden while one is ready to be taken.
  left_.show(!isHonorRewardsReady(i));
  left_.until(honorNextReward(i));
}
