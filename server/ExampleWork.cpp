// An example's city is always at work: what is under way in the table, at so many seconds below 0, has that time left
// whenever somebody signs in, until he has seen it finished. What he began himself goes its way.
#include "core/Path.h"
#include "server/Examples.h"
#include "server/Realm.h"

namespace {

struct Work {
  std::string_view section, end;  // a field of the section, or of its records; the section can be a path
  std::string_view flag = {};     // is true meanwhile; none: the end is not 0
};
constexpr Work kWork[] = {{"buildings", "upgradeUntil"},
                          {"buildings", "harvestTime"},
                          {"civilizations", "upgradeUntil"},
                          {"strategies", "upgradeUntil", "upgrading"},
                          {"buff", "allAtk7Day"},
                          {"scrolls", "activatingUntil", "activating"},
                          {"playerInfo.king", "upgradeUntil", "upgrading"}};

void start(const Work& work, FieldView example, Field record, Value before, Value now) {
  bool isRunning = work.flag.empty() ? record[work.end] != 0 : record[work.flag].b();
  Value left = -example[work.end].GetNumber() * kSecond;
  bool isTheSame = record[work.end] == example[work.end] || record[work.end] == before + left;
  if (left > 0 && isRunning && isTheSame && record["lv"] == example["lv"]) record[work.end] = now + left;
}

}  // namespace

void startExampleWork(Realm& realm, const std::string& uuid) {
  FieldView example = realm.tables["players"][realm.players.name(uuid)]["player"];
  Field player = realm.store.change(record::player, uuid),
        account = realm.store.change(record::account, uuid);
  Value now = realm.time.now(), before = account["workStarted"].GetNumber();
  account["workStarted"] = now;
  for (const Work& work : kWork) {
    FieldView shown = fieldAt(example, work.section);
    Field own = fieldAt(player, work.section);
    start(work, shown, own, before, now);
    for (auto [id, record] : shown)
      if (record.IsObject()) start(work, record, own[id], before, now);
  }
}
