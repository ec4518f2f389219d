/*
 * Shows the ranks of the three missions, each in a list of its own. One request brings the ranks
 * of all three, and each list picks its part by the ranks key of its kind. read turns a record
 * into a row and works out the prize from the place and the run of the mission.
 */
#include "quests/CtlMissionRankUI.h"

#include "core/Ask.h"
#include "core/Council.h"
#include "quests/QuestRules.h"
#include "storage/Database.h"

// all_.rest() is what head_ has left, since both are declared, and so built, before ranks_.
CtlMissionRankList::CtlMissionRankList(Parent parent, const MissionKind& kind, Words who)
    : Piece(parent, Place::inside()),
      kind_(kind),
      ranks_(this, all_.rest(),
             {.who = std::move(who), .number = "RankPoints"_t, .pays = "Rewards"_t, .dashes = true}) {
  notStarted_.whenEmpty.set(Words::key(std::string(kind.name) + "NotStarted"));
}

void CtlMissionRankList::update() {
  bool isActive = i.quests.missions.isActive(kind_);
  for (Node* part : std::initializer_list<Node*>{&countdown_, &countdownTitle_, &ranks_})
    part->show(isActive);
  notStarted_.show(!isActive);
  countdown_.until(getCouncilPolicy(i.d.db, kind_.policy)["funcEnd"].GetNumber());
}

RankList::Entry CtlMissionRankList::read(FieldView record, Value place) const {
  FieldView playerInfo = i.d.db["playerInfo"];
  RankList::Entry entry{.place = place, .number = record["score"].GetNumber()};
  entry.pays = getMissionPrize(kind_, i.d.db["gameSettings"]["constControl"], place,
                               getCouncilPolicy(i.d.db, kind_.policy)["funcNum"].GetNumber());
  // Kinds are compared by address: the list must be given kSoloMission or kBroMission itself, as a
  // copy would be treated as a nation.
  if (&kind_ == &kSoloMission) {
    entry.who = PlayerLine::read(record);
    entry.isOwn = record["username"] == playerInfo["username"];
  } else if (&kind_ == &kBroMission) {
    entry.who = GroupLine::read(record);
  } else {
    entry.who = GroupLine::Brotherhood{.nation = record["nation"].str()};
    entry.isOwn = record["nation"] == playerInfo["nation"];
  }
  return entry;
}

void CtlMissionRankList::fill(FieldView ranks) {
  // Records carry no place; it is their position in the answer, beginning with 1.
  Value place = 0;
  ranks_.fill(ranks, [&](FieldView record) { return read(record, ++place); });
}

Routine CtlMissionRankUI::ask() {
  auto answer = co_await askQuietly(i, service::getMissionRanks);
  // Without a good answer the lists keep the ranks they have until the next request.
  if (!answer || (*answer)["request"] != "success") co_return;
  for (CtlMissionRankList* list : {&player_, &brotherhood_, &nation_})
    list->fill((*answer)[list->kind().ranks]);
}
