// The brotherhoods of the table "brotherhoods", and the players who look for one.
#include "core/BroArmy.h"
#include "server/BroWars.h"
#include "server/Brotherhoods.h"
#include "server/Examples.h"
#include "server/Mail.h"

namespace brotherhoods {

namespace {

// It is used twice: an applicant has waited this long before he is accepted, and a brotherhood is
// this old before seekers apply to it.
constexpr Value kPatience = 30 * kSecond;

// Who has ever signed in answers the applicants himself.
bool isLed(Realm& realm, FieldView record) {
  // The session is written by heartbeatInit. Only its presence counts here, not whether it is
  // still the current one.
  return std::ranges::any_of(record["members"], [&](FieldView member) {
    return member["president"] == 1 && realm.store.read(record::account, member.key()).HasField("session");
  });
}

// Takes in applicants where no president has ever signed in. Each needs a free place, an
// application at least 30 seconds old, and to be a player who is there; whoever fails one of these
// is passed over and looked at again with the next goOn.
void acceptApplicants(Realm& realm, const std::string& ubid) {
  FieldView record = realm.store.read(record::brotherhood, ubid);
  if (record["applicants"].Count() == 0 || isLed(realm, record)) return;
  Value places = record["maxMember"].GetNumber() - record["members"].Count();
  // The loop walks through a copy, as join works on the same brotherhood meanwhile.
  const BSONObject applicants = record["applicants"];
  for (FieldView applicant : FieldView(applicants)) {
    if (places <= 0 || applicant["applyTime"].GetNumber() + kPatience > realm.time.now() ||
        !realm.players.isThere(applicant.key()))
      continue;
    join(realm, ubid, applicant.key());
    sendMessage(realm, applicant.key(), {{"msgType", "BroJoined"}});
    --places;
  }
}

// Lets the table's seekers apply once to each brotherhood. One founded at second 100 is left alone
// until second 130; wasSought then keeps later rounds out.
void sendSeekers(Realm& realm, const std::string& ubid) {
  FieldView record = realm.store.read(record::brotherhood, ubid);
  if (record["wasSought"].b() || record["createTime"].GetNumber() + kPatience > realm.time.now()) return;
  change(realm, ubid)["wasSought"] = true;
  for (FieldView seeker : realm.tables["brotherhoods"]["seekers"]) {
    std::string uuid = settleExample(realm, seeker.text());
    // An empty uuid means that the name can't be used, and whoever has a brotherhood already
    // doesn't look for another.
    if (!uuid.empty() && of(realm, uuid).empty()) apply(realm, ubid, uuid);
  }
}

}  // namespace

// Founds the table's brotherhoods once for this store: hasExamples is set before the work, so an
// example that is skipped below is not tried again later.
void settleExamples(Realm& realm) {
  if (realm.store.read(record::brotherhoods)["hasExamples"].b()) return;
  realm.store.change(record::brotherhoods)["hasExamples"] = true;
  for (auto [ubid, example] : realm.tables["brotherhoods"]["examples"]) {
    // Members are gathered before anything is founded, since an example of which nobody is left
    // gets no brotherhood.
    std::vector<std::pair<std::string, Value>> members;
    for (auto [name, contribution] : example["members"])
      if (std::string uuid = settleExample(realm, name); !uuid.empty() && of(realm, uuid).empty())
        members.emplace_back(uuid, contribution.GetNumber());
    if (members.empty() || isTaken(realm, example["name"].text())) continue;
    found(realm,
          {.name = example["name"].text(),
           .icon = example["icon"].text(),
           .nation = example["nation"].text(),
           .desc = example["desc"].text()},
          ubid);
    Field record = change(realm, ubid);
    // Keeps sendSeekers away from this brotherhood, unless the example's own record, merged next,
    // says otherwise.
    record["wasSought"] = true;
    record.Merge(example["record"]);
    // Levels are opened one after the other, as each step is worked out from the record that the
    // step before has left.
    while (record["barrackLv"] < example["barrackLv"].GetNumber())
      openBroBarrack(record, BSONObject{{"Units", realm.tables["Units"]}},
                     nextBroBarrack(record, realm.tables["Barrack"]));
    for (const auto& [uuid, contribution] : members) {
      // Joining comes first: contribute is given only the player, not the brotherhood.
      join(realm, ubid, uuid);
      contribute(realm, uuid, contribution);
    }
  }
}

void goOn(Realm& realm) {
  for (const std::string& ubid : all(realm)) {
    sendSeekers(realm, ubid);
    acceptApplicants(realm, ubid);
    wars::playOn(realm, ubid);
  }
}

}  // namespace brotherhoods
