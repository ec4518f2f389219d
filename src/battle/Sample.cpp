/*
 * Uploads a reduced copy of the player's data when his battle count divides by three, and does
 * nothing otherwise. The medals are added to the body through the service's fields, set before the
 * request that needs them.
 */
#include "battle/Sample.h"

#include "core/Analytics.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

namespace {

// All that a section holds, but for some members.
BSONObject copyWithout(std::initializer_list<std::string_view> left, FieldView section) {
  BSONObject copy = DataTree::obj();
  for (auto [name, member] : section)
    if (std::ranges::find(left, name) == left.end()) copy[name] = member;
  return copy;
}

}  // namespace

void uploadSample(DataEngine& i) {
  FieldView db = i.d.db, battles = db["battles"];
  Value battleCount = battles["battleCount"].GetNumber(), gloryMedals = battles["gloryMedals"].GetNumber();
  // A count of 0, 3 or 6 goes on; 4 or 5 ends here.
  if (battleCount % 3 != 0) return;
  i.platform.log.info("battleCount ", battleCount, " generateSingularSample");
  i.r.fields(service::uploadSingularSample,
             [gloryMedals](BSONObject& body) { body["gloryMedals"] = gloryMedals; });
  // The copies leave out members by name, so a new member of playerInfo is sent along unless it is
  // listed here.
  i.r.request(service::uploadSingularSample,
              {{"playerInfo", copyWithout({"password", "permKey", "memKey"}, db["playerInfo"])},
               {"units", db["units"]},
               {"battles", copyWithout({"attackReports", "defenseReports"}, battles)},
               {"strategies", db["strategies"]},
               {"buff", db["buff"]}});
  i.analytics.event("UploadSingularSample", "", "", gloryMedals);
}
