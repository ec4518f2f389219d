/*
 * Wraps services of a realm in place: the function in the map is replaced by one that calls the
 * former. answerPlainly() takes fields out of answers, following the tables of paths below, and
 * hearNothingOf() takes a field out of what heartbeats ask. Wrappings pile up, so a heartbeat can
 * have both. The services have to be in the realm before either is called.
 */
#include "tests/shared/PlainAnswers.h"

#include "server/Call.h"

namespace {

struct Row {
  const Service& service;
  std::vector<std::string_view> leftOut;  // "*" stands for each member, and "?" means: if it is empty
};

// Shared by the three services that answer with a whole player. Only citiesCache always goes; the
// others stay if they hold something.
const std::vector<std::string_view> kOfPlayer{
    "player.citiesCache",      "player.interact?",    "player.bet?",
    "player.scrolls?",         "player.brotherhood?", "player.campaigns?",
    "player.tasks?",           "player.strategies?",  "player.intel?",
    "player.compoundScrolls?", "player.missions?",    "player.gameSettings?",
    "player.councils?",        "player.buff?"};
// Serves both heartbeats, though an answer need not have all of these: leaveOut() stops where a
// name is missing.
const std::vector<std::string_view> kOfHeartbeat{
    "playerUpdate.battles.attackReports.*.syncKey", "newGameSettings.RTSLocations.*.x",
    "newGameSettings.RTSLocations.*.y", "newBrotherhoodData.stamp", "brotherhoodUpdate.brotherhood.stamp"};
const std::vector<std::string_view> kOfCities{
    "citiesData.occupiedCitiesData3?", "citiesData.*.*.ubid", "citiesData.*.*.battling.*.ubid",
    "citiesData.*.*.battling.*.id", "citiesData.*.*.battleScore.*.ubid"};
const std::vector<std::string_view> kOfArena{"activeArenaData.thrones", "activeArenaData.ctl.roundEnd"};

const Row kLeftOut[] = {
    {service::getKeys, {"request"}},
    {service::autoRegister, kOfPlayer},
    {service::registerAccount, kOfPlayer},
    {service::login, kOfPlayer},
    {service::heartbeatInit, kOfHeartbeat},
    {service::heartbeat, kOfHeartbeat},
    {service::normalBattle, {"battleFinale.syncKey"}},
    {service::queryCitiesData, kOfCities},
    {service::queryCitiesDataByIDs, kOfCities},
    {service::initRTSData, {"availableArenas.arenaList.*.players"}},
    {service::joinRTSArena, kOfArena},
    {service::getRTSArenaStandardData, kOfArena},
    {service::rtsDeploy, {"version"}},
    {service::brotherhoodGetList, {"brotherhoodData.*.hasApplied"}},
    {service::brotherhoodSearch, {"brotherhoodData.*.hasApplied"}},
    {service::brotherhoodCreate, {"brotherhood", "brotherhoodData.stamp"}},
    {service::acceptMember, {"brotherhood"}},
    {service::brotherhoodBorrowUnits, {"brotherhood", "broArmy"}},
};

// Takes one name off the path at each call. For "citiesData.*.*.ubid" it enters citiesData, then
// each member, then each member of those, and removes ubid there. A name with "?" ends the path,
// and a star needs something after it: in last place it would be taken for a field's name.
void leaveOut(Field answer, std::string_view path) {
  const size_t dot = path.find('.');
  const std::string_view name = path.substr(0, dot);
  if (name.ends_with('?')) {
    const std::string_view member = name.substr(0, name.size() - 1);
    if (answer[member].Count() == 0) answer.RemoveField(member);
  } else if (dot == std::string_view::npos) {
    answer.RemoveField(name);
  } else if (name == "*") {
    for (Field member : answer) leaveOut(member, path.substr(dot + 1));
  } else if (answer.HasField(name)) {
    leaveOut(answer[name], path.substr(dot + 1));
  }
}

}  // namespace

void answerPlainly(Realm& realm) {
  realm.everySecond.clear();  // nobody hears what changes on the map
  auto leaveOutOf = [&](const Service& service, const std::vector<std::string_view>& all) {
    auto& work = realm.services.at(service.name);
    // The former function is captured by value before the new one takes its place; through the
    // reference the wrapper would call itself without end. The list is copied too, since the one
    // for wordless services is gone after the call.
    work = [all, work](Call& call) {
      BSONObject answer = work(call);
      // A failed answer stays whole, so the game still learns of the failure, even from a wordless
      // service.
      if (answer["request"] != "failed")
        for (std::string_view path : all) leaveOut(answer, path);
      return answer;
    };
  };
  for (const Row& row : kLeftOut) leaveOutOf(row.service, row.leftOut);
  // Unlike the rows above, which must all have their service in the realm, services that this
  // realm lacks are passed over here. One that is in both lists is simply wrapped twice.
  for (const Service* service : allServices())
    if ((service->identity & service::wordless) && realm.services.contains(service->name))
      leaveOutOf(*service, {"request"});
}

// The wrapper keeps only a view of the name, so its text must live as long as the realm's
// services; a literal does.
void hearNothingOf(Realm& realm, std::string_view field) {
  for (const Service* service : {&service::heartbeatInit, &service::heartbeat}) {
    auto& work = realm.services.at(service->name);
    work = [field, work](Call& call) {
      BSONObject body = call.body;
      body["playerData"].RemoveField(field);
      // Everything but the body is handed on as it came, so the service sees the same session and
      // player.
      Call without{.realm = call.realm,
                   .body = body,
                   .session = call.session,
                   .address = call.address,
                   .uuid = call.uuid};
      return work(without);
    };
  }
}
