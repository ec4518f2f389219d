// The arenas of the real-time map: who may join them, what they look like, and troops that set out there.
#include "core/ArenaPrice.h"
#include "core/Path.h"
#include "server/ArenaView.h"
#include "server/Arenas.h"
#include "server/Call.h"
#include "server/Features.h"
#include "server/Once.h"
#include "server/Spending.h"

namespace {

// Which arenas a player has joined: each id leads to the `syncKey` he joined with. `joinRTSArena`
// writes it after the payment; the other methods here need only the ids.
FieldView joined(Realm& realm, std::string_view player) {
  return realm.store.read(record::account, player)["arenas"];
}
FieldView joined(const Call& call) { return joined(call.realm, call.uuid); }

bool isForHim(Arenas& arenas, const Call& call, const std::string& id) {
  std::vector<std::string> all = arenas.allFor(call.player());
  return std::ranges::find(all, id) != all.end();
}

// An arena as the list of arenas has it, with those who are in it. Who has only looked on isn't.
BSONObject listed(Realm& realm, const Arenas::Visit& there) {
  BSONObject record = there.rules.row, players = BSONObject::arr();
  for (const auto& [id, fighter] : there.arena.fighters) {
    // A made fighter counts without a look at any account; anybody else counts only if his account
    // names this arena.
    if (!fighter.isMade && !joined(realm, id).HasField(there.arena.id)) continue;
    FieldView info = FieldView(fighter.player)["playerInfo"];
    players.Add(BSONObject{{"username", info["username"]}, {"nation", info["nation"]}});
  }
  record["uaid"] = there.arena.id;
  record["playerCount"] = players.Count();
  record["players"] = players;
  return record;
}

// Open arenas go out as whole records, closed ones only as the start of their round, filed under
// their nation or, without one, their type.
BSONObject initRTSData(Arenas& arenas, Call& call) {
  BSONObject open = BSONObject::arr(), later = BSONObject::obj(), own = BSONObject::obj();
  for (const std::string& id : arenas.allFor(call.player())) {
    Arenas::Visit there = arenas.visit(id);
    FieldView nation = there.rules.row["nationAB"];
    if (there.arena.isOpen())
      open.Add(listed(call.realm, there));
    else
      later[nation ? nation.text() : there.rules.row["arenaType"].text()] = there.arena.roundStart;
  }
  for (auto [id, key] : joined(call)) own[id] = true;
  BSONObject answer = success();
  answer["availableArenas"] = BSONObject{{"arenaList", open}, {"countdownArenas", later}};
  answer["playerArenas"] = own;
  return answer;
}

BSONObject getRTSArenaStandardData(Arenas& arenas, Call& call) {
  std::string id = call.body["uaid"].text();
  if (!isForHim(arenas, call, id)) return failed("noSuchArena");
  if (!arenas.visit(id).arena.isOpen()) return failed("arenaClosed");
  BSONObject answer = success();
  answer["activeArenaData"] = arenas.show(id, call.uuid);
  return answer;
}

// Once for good. The same request again, whose answer was lost, is answered as before.
BSONObject joinRTSArena(Arenas& arenas, Call& call) {
  // Who joined with key `a` and asks again with `a` gets the arena as it is now and pays nothing;
  // with `b` he gets `joinedBefore`. This check has to come before the payment.
  std::string id = call.body["uaid"].text(), key = call.body["syncKey"].text();
  if (!isForHim(arenas, call, id)) return failed("noSuchArena");
  if (joined(call).HasField(id)) {
    if (joined(call)[id] != key) return failed("joinedBefore");
    return getRTSArenaStandardData(arenas, call);
  }
  // The answer is made before he pays, so a closed arena costs him nothing. The type that sets the
  // price is read from it too.
  BSONObject answer = getRTSArenaStandardData(arenas, call);
  if (answer["request"] != "success") return answer;
  std::vector<Lot> price =
      arenaPrice(arenas.visit(id).rules.gameSettings, answer["activeArenaData"]["ctl"]["arenaType"].text(),
                 call.player()["buildings"]["barrackLv"].GetNumber());
  if (!price.empty() && !pay(call, key, price)) return failed("tooPoor");
  // Only now, after the payment, does he count as joined. The key stored here is what a repeated
  // request is compared with.
  putAt(call.realm.store.change(record::account, call.uuid), "arenas.#", key, id);
  return answer;
}

// Entries of one type add up, 5 and 7 to 12, and types that `kUnitTypes` doesn't have are left
// out. A negative count isn't added but sets the type to -1.
Troops troopsOf(FieldView units) {
  Troops troops{};
  for (FieldView unit : units) {
    auto type = std::ranges::find(kUnitTypes, unit["unitType"].str());
    if (type == kUnitTypes.end()) continue;
    Value& own = troops[*type];
    own = unit["own"] < 0 ? -1 : safeAdd(own, unit["own"].GetNumber());
  }
  return troops;
}

// Only positive counts become lots, so neither a zero nor the -1 of `troopsOf` gets to `pay`.
std::vector<Lot> lotsOf(const Troops& troops) {
  std::vector<Lot> lots;
  for (size_t type = 0; type < kUnitTypes.size(); ++type)
    if (troops[type] > 0) lots.push_back({&good::unit, std::string(kUnitTypes[type]), troops[type]});
  return lots;
}

BSONObject rtsDeploy(Arenas& arenas, Call& call) {
  FieldView data = call.body["marchData"];
  std::string id = data["uaid"].text(), key = data["syncKey"].text();
  if (!joined(call).HasField(id)) return failed("notJoined");

  Arenas::Visit there = arenas.visit(id);
  if (!there.arena.fighters.contains(call.uuid) || data["sourceCity"] == kCamp)
    arenas.enter(there.arena, call.uuid);
  const ArenaGame::Deploy deploy{.player = call.uuid,
                                 .from = data["sourceCity"].text(),
                                 .to = data["targetCity"].text(),
                                 .channel = data["ucid"].text(),
                                 .troops = troopsOf(data["units"])};
  // Refusal has to come before payment, since nothing below gives the troops back.
  if (std::string_view why = there.game.refuse(deploy); !why.empty()) return failed(why);
  // Troops from the camp are paid for as units; a march from anywhere else costs nothing here.
  if (deploy.from == kCamp && !pay(call, key, lotsOf(deploy.troops))) return failed("noTroops");
  auto [umid, march] = there.game.deploy(deploy);
  arenas.deployed(id, deploy);
  arenas.keep(there.arena);
  BSONObject answer = success();
  answer["callbackMarchData"] = marchRecord(there.arena, umid, march);
  answer["version"] = there.arena.version;
  return answer;
}

}  // namespace

// The handlers share one `Arenas`, and their copies of the pointer keep it alive after this
// returns. `rtsDeploy` is wrapped in `once`, while `joinRTSArena` recognises a repeated request by
// its stored key.
void addWorldMap(Realm& realm) {
  auto arenas = std::make_shared<Arenas>(realm);
  auto serve = [&](const Service& service, BSONObject (*answer)(Arenas&, Call&)) {
    realm.services[service.name] = [arenas, answer](Call& call) { return answer(*arenas, call); };
  };
  serve(service::initRTSData, initRTSData);
  serve(service::getRTSArenaStandardData, getRTSArenaStandardData);
  serve(service::joinRTSArena, joinRTSArena);
  realm.services[service::rtsDeploy.name] =
      once(service::rtsDeploy, [arenas](Call& call) { return rtsDeploy(*arenas, call); });
  realm.heartbeatDues.push_back([arenas](Call& call) { arenas->settle(call.uuid); });
  realm.everySecond.push_back([arenas] { return arenas->tellChanges(); });
}
