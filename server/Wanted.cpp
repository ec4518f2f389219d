/*
 * Keeps a list of attacks in a brotherhood's record for its members to avenge. post copies a few
 * parts of a defense report into it, find looks up an entry for a member, and avenged marks it
 * with his name. The last two go by the brotherhood that the avenger is in at that moment, while
 * post is told which one to use.
 */
#include "server/Wanted.h"

#include "core/BattleReports.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Mail.h"

namespace wanted {

bool post(Call& call, const std::string& ubid, const std::string& urid) {
  constexpr int kMost = 30;
  constexpr size_t kLargest = 2000;
  const BSONObject report = defenseReport(call, urid);
  if (report["mode"] != "normal" || !report["attackerPlayerInfo"]["uuid"]) return false;
  Field record = brotherhoods::change(call.realm, ubid);
  record.AddField("wantedList", DataTree::arr());
  Field list = record["wantedList"];
  // An attack already on the list counts as posted, and its entry stays as it is.
  if (findReport<FieldView>(list, urid)) return true;
  BSONObject attacker;
  for (const char* known : {"uuid", "nation", "brotherhoodName", "brotherhoodIcon"})
    if (FieldView part = report["attackerPlayerInfo"][known]) attacker[known] = part;
  const BSONObject entry{{"urid", urid},
                         {"attackerPlayerInfo", attacker},
                         {"attackerName", report["attackerName"]},
                         {"defenderName", report["defenderName"]},
                         {"broRevenged", false},
                         {"revenger", ""},
                         {"validTimestamp", call.realm.time.now()}};
  // A changed game has filed what it likes, and all members get this.
  if (entry.Print().size() > kLargest) return false;
  // With 30 on the list, a new entry pushes out the oldest, avenged or not.
  list.Add(entry);
  while (list.Count() > kMost) list.RemoveAt(0);
  return true;
}

FieldView find(Realm& realm, std::string_view avenger, const std::string& urid) {
  FieldView record = realm.store.read(record::brotherhood, brotherhoods::of(realm, avenger)),
            entry = findReport(record["wantedList"], urid);
  // The attacker himself finds nothing, even if the entry is on his own brotherhood's list.
  return entry["attackerPlayerInfo"]["uuid"] == avenger ? FieldView() : entry;
}

void avenged(Realm& realm, std::string_view avenger, const std::string& urid) {
  Field record = brotherhoods::change(realm, brotherhoods::of(realm, avenger));
  Field entry = findReport<Field>(record["wantedList"], urid);
  entry["broRevenged"] = true;
  entry["revenger"] = realm.players.name(avenger);
}

}  // namespace wanted
