/*
 * Runs the arenas on the server: brings each up to date when it is needed, stores what real
 * players have at stake, pays them and tells onlookers of changes. Nearly everything goes through
 * `visit`, which loads an arena, plays it up to now and brings troops home. News are written for
 * all onlookers at once, saved, and only then told a few at a time, each player against the view
 * he was last given. That view is what links the parts: fetching sets it, telling moves it on, and
 * dropping it makes his game fetch again.
 */
#include "server/Arenas.h"

#include "combat/PublicPlayer.h"
#include "core/Good.h"
#include "core/Path.h"
#include "server/Mail.h"
#include "server/MapLine.h"
#include "server/Realm.h"
#include "server/Spending.h"
#include "server/Versions.h"

namespace {

constexpr std::string_view kRecord = "arenas/*/arena", kNation = "nation";
constexpr Value kPayTime = 10 * kMinute;

// What has to be on the disk before anybody hears of it.
std::string realTroops(const RTSArena& arena) {
  // A text to compare before and after playing. Made players are left out, so what they do among
  // themselves causes no writing to the store.
  std::ostringstream all;
  auto print = [&](const std::string& where, const RTSArena::Force& force) {
    if (!arena.isReal(force.player)) return;
    all << where << ' ' << force.player;
    for (Value own : force.troops) all << ' ' << own;
    all << ';';
  };
  for (const auto& [id, place] : arena.places) {
    if (arena.isReal(place.holder)) all << id << ' ' << place.holder << ';';
    for (const auto* forces : {&place.standing, &place.attackers})
      for (const RTSArena::Force& force : *forces) print(id, force);
  }
  for (const auto& [id, march] : arena.marches) print(id, {march.player, march.troops});
  return all.str();
}

// What battles need of a player, and what others may know.
BSONObject fighterOf(FieldView player) {
  // A copy for the arena: later changes to the player reach it only when he enters again.
  BSONObject info = publicPlayerInfo(player);
  info["ubid"] = player["interact"]["ubid"].text();
  info["vipPoints"] = player["playerInfo"]["vip"]["currentPoints"].GetNumber();
  if (FieldView buff = player["playerInfo"]["equipmentBuff"]) info["equipmentBuff"] = buff;
  BSONObject fighter{{"playerInfo", info}};
  for (const char* section : {"units", "strategies", "buff"}) fighter[section] = player[section];
  return fighter;
}

}  // namespace

BSONObject Arenas::row(const std::string& id) {
  // The id "nation" followed by a name uses the shared row "nation" and adds the name as
  // `nationAB`. The bare id gives an empty row.
  const bool isNation = id.starts_with(kNation) && id.size() > kNation.size();
  BSONObject row = realm_.tables["arenas"][isNation ? std::string(kNation) : id];
  if (isNation) row["nationAB"] = id.substr(kNation.size());
  if (id == kNation) return {};  // only stands for those of the nations
  return row;
}

std::vector<std::string> Arenas::allFor(FieldView player) {
  const std::string nation = player["playerInfo"]["nation"].text();
  std::vector<std::string> all;
  for (auto [id, row] : realm_.tables["arenas"]) {
    // Colons on both sides make only whole names match: ":A:B:" contains ":A:", but a name that is
    // just part of another isn't found. An empty key gives "::" and is open to all.
    std::string both = ":" + row["unionKey"].text() + ":";
    if (id == kNation && !nation.empty())
      all.push_back(id + nation);
    else if (id != kNation && (both == "::" || both.find(":" + nation + ":") != std::string::npos))
      all.push_back(id);
  }
  return all;
}

ArenaRules Arenas::rulesOf(const std::string& id) {
  return {.gameSettings = gameSettings(realm_),
          .row = row(id),
          .unitTable = realm_.tables["Units"],
          .newUnits = realm_.tables["newPlayer"]["units"],
          .names = realm_.tables["madeOpponents"],
          .notices = realm_.tables["madeNotices"]};
}

// A change that could not be stored is undone here too.
Arenas::Played& Arenas::load(const std::string& id) {
  Played& played = played_[id];
  FieldView stored = realm_.store.read(kRecord, id);
  // `kept` grows with each storing, so a different number means that memory and store have parted,
  // and the stored arena counts. With `asked` at 0 the next visit takes it for one long left
  // alone.
  if (stored["kept"] != played.arena.kept) {
    played.arena = stored ? readArena(stored) : RTSArena();
    played.asked = 0;
  }
  return played;
}

Arenas::Visit Arenas::visit(const std::string& id) {
  Played& played = load(id);
  RTSArena& arena = played.arena;
  ArenaRules rules = rulesOf(id);
  ArenaGame game(arena, rules);
  const int64_t now = realm_.time.now();
  const std::string before = realTroops(arena);
  // Of a round that ended long ago only those who are to come home count.
  if (now - arena.roundEnd > kHour && arena.hasRealTroops()) game.playOn(arena.roundEnd);
  // An arena nobody asked for within an hour starts anew, unless real troops are in it. It begins
  // an hour back, so that playing up to now lets the made players spread out before anyone looks.
  if (now - played.asked > kHour && !arena.hasRealTroops()) {
    arena.seed = realm_.random.below(std::numeric_limits<int64_t>::max());
    game.begin(id, now - kHour);
    // The old views belong to an arena that is gone. Without one, the next news carry no updates
    // and the game fetches all.
    for (auto& [player, view] : played.views) view.reset();
  }
  played.asked = now;
  game.playOn(now);
  bringHome(arena);
  if (realTroops(arena) != before) keep(arena);
  return {arena, std::move(rules)};
}

void Arenas::keep(RTSArena& arena) {
  // Counted up before the record is written, so that both have the same number when `load`
  // compares them.
  ++arena.kept;
  realm_.store.change(kRecord, arena.id).Set(arenaRecord(arena));
}

// --- What players get

// Troops come home as a spending below zero: so they count once, on whichever device he plays.
void Arenas::bringHome(RTSArena& arena) {
  bool isNew = false;
  for (auto& [player, dues] : arena.dues) {
    if (isEmpty(dues.troops) && dues.honor == 0) continue;
    // Dues stay as they are until his player record exists, so nothing is lost by waiting.
    if (!realm_.players.isThere(player)) continue;  // it waits for him
    std::vector<Lot> lots;
    for (size_t type = 0; type < kUnitTypes.size(); ++type)
      if (dues.troops[type] > 0)
        lots.push_back({&good::unit, std::string(kUnitTypes[type]), -dues.troops[type]});
    if (!lots.empty()) reduce(realm_, player, newGuid(), spentRecord(lots));
    numberAt(realm_.store.change(record::player, player), "battles.gloryMedals").IncNumber(dues.honor);
    // Only troops and honor are cleared; the entry stays, because money and materials in it wait
    // for `payOut`.
    dues.troops = {};
    dues.honor = 0;
    isNew = true;
  }
  if (isNew) keep(arena);
}

void Arenas::payOut(RTSArena& arena, const std::string& player) {
  auto found = arena.dues.find(player);
  if (found == arena.dues.end()) return;
  const RTSArena::Dues dues = found->second;
  BSONObject rewards = BSONObject::obj();
  if (dues.money > 0) rewards["money"] = dues.money;
  if (dues.material > 0) rewards["material"] = dues.material;
  if (dues.civilizationRes > 0) rewards["civilizationRes"] = dues.civilizationRes;
  if (rewards.Count() > 0) sendMessage(realm_, player, {{"hide", true}, {"rewards", rewards}});
  // The whole entry goes, with any troops and honor in it, so `bringHome` has to come first.
  arena.dues.erase(found);
  keep(arena);
}

void Arenas::settle(const std::string& player) {
  const BSONObject joined = realm_.store.read(record::account, player)["arenas"];
  const int64_t now = realm_.time.now();
  for (auto [id, key] : FieldView(joined)) {
    const RTSArena& known = load(id).arena;
    // Arenas where he has neither troops nor dues are passed over without being played.
    if (!known.hasTroops(player) && !known.dues.contains(player)) continue;
    Visit there = visit(id);
    // Troops come home at each call, through the visit, but income is paid at most every 10
    // minutes: after a payment at 12:00, a call at 12:09 pays nothing and one at 12:10 does.
    if (now < realm_.store.read(record::account, player)["mapPaid"][id].GetNumber() + kPayTime) continue;
    there.game.settleIncome(player);
    bringHome(there.arena);
    payOut(there.arena, player);
    putAt(realm_.store.change(record::account, player), "mapPaid.#", now, id);
  }
}

// --- Who looks on

void Arenas::enter(RTSArena& arena, const std::string& player) {
  // Replaces the whole fighter, so the arena has his units and strategies as they are now.
  arena.fighters[player] = {.player = fighterOf(realm_.store.read(record::player, player))};
}

// Who knows more than the news that are being told doesn't wait for them.
BSONObject Arenas::show(const std::string& id, const std::string& player) {
  // The visit comes first, as it can replace the arena. Entering comes before the sheet, which can
  // only write a view for one of the fighters.
  Visit there = visit(id);
  enter(there.arena, player);
  const ArenaSheet sheet(there.arena, there.rules);
  played_[id].views[player] = sheet.viewOf(player);
  std::erase(waiting_, std::pair(id, player));
  return sheet.answerFor(player);
}

void Arenas::deployed(const std::string& id, const ArenaGame::Deploy& order) {
  auto view = played_[id].views.find(order.player);
  if (view == played_[id].views.end() || !view->second) return;
  const Written player = *view->second->find("player");
  Written cities = *player.find("cities");
  // Marks both places as changed in what his game is held to know, so that the next news tell them
  // again even if the arena looks the same there.
  for (const std::string& place : {order.from, order.to})
    if (cities.find(place)) cities = cities.with(place, BSONObject(R"("")"));
  view->second = view->second->with("player", player.with("cities", cities));
  std::erase(waiting_, std::pair(id, order.player));
}

bool Arenas::tellChanges() {
  constexpr int kAtOnce = 10;
  // Only when all have been told, because those still waiting are told from the news that this
  // would replace. With 25 waiting, three calls tell 10, 10 and 5, and the last returns false.
  if (waiting_.empty()) writeNews();
  for (int n = 0; n < kAtOnce && !waiting_.empty(); ++n) {
    const auto [id, player] = waiting_.front();
    waiting_.pop_front();
    tell(played_.at(id), player);
  }
  return !waiting_.empty();
}

void Arenas::writeNews() {
  std::deque<std::pair<std::string, std::string>> waiting;
  for (auto& [id, played] : played_) {
    played.news.reset();
    auto looksOn = [this](const auto& view) { return MapLine::isOpen(realm_, view.first); };
    if (std::ranges::none_of(played.views, looksOn)) continue;
    // Nothing is due and this version has been told already, so the arena needs no visit.
    if (ArenaGame::next(played.arena) > realm_.time.now() && played.told == played.arena.version) continue;
    Visit there = visit(id);
    played.news.emplace(there.arena, there.rules);
    played.told = there.arena.version;
    // Those whose line is closed are queued too; `tell` passes them over.
    for (const auto& [player, view] : played.views) waiting.emplace_back(id, player);
  }
  // The queue is handed over only after saving, so nobody hears of a battle that the store could
  // still lose.
  if (realm_.store.save()) {
    waiting_ = std::move(waiting);
    return;
  }
  // They fetch everything again as soon as it can be stored.
  for (const auto& [id, player] : waiting) {
    played_[id].views[player].reset();
    // Otherwise this version would pass for told, and the arena could be skipped until something
    // new happens.
    played_[id].told = 0;
  }
}

// Nothing, if he sees no change. With a new round he fetches the arena again.
void Arenas::tell(Played& played, const std::string& player) {
  auto known = played.views.find(player);
  // Whose line is just opening hears all at once.
  if (known == played.views.end() || !MapLine::isOpen(realm_, player)) return;
  std::optional<Written> now;
  if (played.news->knows(player)) now = played.news->viewOf(player);
  // The new view takes the old one's place at once, so the next comparison starts from what is
  // told here.
  const std::optional<Written> before = std::exchange(known->second, now);
  // `ctl` holds the end of the round and a version fixed at 0, so it differs with a new round but
  // not with each change.
  const bool isSameRound = before && now && *before->find("ctl") == *now->find("ctl");
  const auto updates = isSameRound ? arenaUpdates(*before, *now) : std::nullopt;
  if (updates && updates->Count() == 0) return;
  BSONObject message{{"ServiceName", "PatchArena"},
                     {"request", "success"},
                     {"uaid", played.arena.id},
                     {"version", played.news->version()},
                     {"serverTime", realm_.time.now()}};
  if (updates)
    message["updates"] = *updates;
  else
    played.views.erase(known);
  MapLine::tell(realm_, player, message);
}
