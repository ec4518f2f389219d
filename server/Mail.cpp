/*
 * Keeps in each player's account what still has to reach him, and sends it again until his device
 * shows that it has it. sendMessage and sendReport put entries in; deliverMail drops what the
 * player's data lists as handled, stamps the letters through handOver, and puts the rest into the
 * answer. A visible letter also lies in the mailbox of the player's data, so a change has to reach
 * both copies, while a message with `hide` is only in the account. The console commands feed files
 * into the same two functions.
 */
#include "server/Mail.h"

#include "combat/BattleMode.h"
#include "core/BattleReports.h"
#include "core/Path.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "server/Features.h"
#include "server/Json.h"

namespace {

// A spending that the device was told to have made, but does not know: it is to take the price.
BSONObject spending(const std::string& syncKey, FieldView reduceData) {
  // The key is the umid too, so the device gets the same message however often it is sent.
  return {{"umid", syncKey}, {"hide", true}, {"syncKey", syncKey}, {"reduceData", reduceData}};
}

void drop(Field from, FieldView arrived) {
  for (auto [id, time] : arrived) from.RemoveField(id);
}

BSONObject confirmMessage(Call& call) {
  Field account = call.realm.store.change(record::account, call.uuid);
  // The gift is for the device in use.
  if (account["session"] != call.session.id) return failed("multiLogin");
  for (FieldView umid : call.body["confirmedMessages"]) {
    std::string id = umid.text();
    // Confirming removes a visible letter at once. A hidden one stays in "messages" with a mark in
    // "confirmed", which keeps deliverMail from sending it, until the player's data lists it as
    // handled.
    if (account["messages"][id].HasField("hide")) {
      putAt(account, "confirmed.#", true, id);  // what it has brought is the server's with the next heartbeat
    } else {
      account["messages"].RemoveField(id);
    }
  }
  return success();
}

// Of too many the oldest go. Others of the list stay.
void keepLast(Field list, Value most, bool (*counts)(FieldView)) {
  Value many = std::ranges::count_if(FieldView(list), counts);
  // The list runs from old to new. After a removal the next entry has moved to n, so n goes on
  // only past entries that do not count: of five that count, with most = 3, the first two go.
  // `most` must not be negative, or the loop would run past the end.
  for (Value n = 0; many > most;) {
    if (!counts(list[n])) {
      ++n;
    } else {
      list.RemoveAt(n);
      --many;
    }
  }
}

// "NAME FILE", where the name can have spaces.
template <class Send>
Console::Command command(Realm& realm, std::string folder, Send send) {
  return [&realm, folder = std::move(folder), send](std::string_view words) -> std::string {
    // The last space parts them: "Old Tom gift.json" gives the name "Old Tom" and the file
    // "gift.json".
    size_t space = words.rfind(' ');
    std::string name(words.substr(0, space)),
        file(space == std::string_view::npos ? "" : words.substr(space + 1));
    settleExample(realm, name);
    std::string uuid = realm.players.find(name);
    if (!realm.players.isThere(uuid)) return "There is no player \"" + name + "\"";
    auto text = realm.files.asset(std::filesystem::path(folder) / file);
    if (!text) return "There is no file " + file + " in " + folder;
    // The file is read before `send` is called, so a mistake in it throws and nothing is sent.
    send(realm, uuid, readJson(*text, file));
    return name + " gets it with the next heartbeat";
  };
}

}  // namespace

void sendMessage(Realm& realm, std::string_view uuid, BSONObject message) {
  if (!realm.players.isThere(uuid)) return;
  // AddField fills in only what is missing, so a message can bring its own umid or time.
  message.AddField("umid", newGuid());
  message.AddField("timeStamp", realm.time.now());
  if (message["rewards"] && !message.HasField("hide")) message.AddField("rewardClaimed", false);
  std::string id = message["umid"].text();
  Field account = realm.store.change(record::account, uuid);
  putAt(account, "messages.#", message, id);
  if (message.HasField("hide")) return;
  Field player = realm.store.change(record::player, uuid);
  player.AddField("interact", DataTree::obj());
  player["interact"].AddField("messages", DataTree::arr());
  Field mailbox = player["interact"]["messages"];
  mailbox.Add(message);
  // Without a messageTrim the limit is the mailbox's present length, so nothing leaves it. A
  // negative setting becomes 0, as keepLast needs.
  const Value most =
      std::max<Value>(0, realm.tables["gameSettings"]["messageTrim"].GetNumber(mailbox.Count()));
  // Both copies get the same limit. Hidden messages in the account do not count towards it and are
  // not dropped.
  for (Field letters : {mailbox, Field(account["messages"])})
    keepLast(letters, most, [](FieldView letter) { return !letter.HasField("hide"); });
}

void sendReport(Realm& realm, std::string_view uuid, BSONObject report) {
  if (!realm.players.isThere(uuid)) return;
  report.AddField("urid", newGuid());
  report.AddField("handled", false);
  report.AddField("validTimestamp", realm.time.now());
  report.AddField("defenderName", realm.players.name(uuid));
  std::string id = report["urid"].text();
  Field account = realm.store.change(record::account, uuid);
  putAt(account, "reports.#", report, id);
  // What a battle in the arena has changed, the server has counted.
  keepLast(account["reports"], kMostDefenseReports,
           [](FieldView one) { return one["mode"] == battle::arena.name; });
}

// What a device has confirmed is gone from his account. Of all else the last answer may have got lost.
void handOver(Realm& realm, std::string_view uuid) {
  auto isLetter = [](FieldView message) { return !message.HasField("hide"); };
  // Only reads at first, so that a heartbeat without waiting letters asks for no change of the
  // store.
  if (std::ranges::none_of(realm.store.read(record::account, uuid)["messages"], isLetter)) return;
  std::set<std::string> umids;
  // A letter that still waits is stamped anew at each call, here and, by its umid, in the mailbox,
  // so that both copies tell the same time.
  auto stamp = [&](Field message) { message["arrived"] = realm.time.now(); };
  for (Field message : realm.store.change(record::account, uuid)["messages"]) {
    if (!isLetter(message)) continue;
    stamp(message);
    umids.insert(message["umid"].text());
  }
  for (Field letter : realm.store.change(record::player, uuid)["interact"]["messages"])
    if (umids.contains(letter["umid"].text())) stamp(letter);
}

void deliverMail(Call& call, FieldView playerData, Field playerUpdate) {
  Field account = call.realm.store.change(record::account, call.uuid);
  for (const char* list : {"messages", "reports", "attackReports", "confirmed"}) {
    account.AddField(list, DataTree::obj());
    drop(account[list], playerData["handledMessages"]);
  }
  account.AddField("syncKeys", DataTree::obj());
  drop(account["syncKeys"], playerData["syncKeys"]);

  // Has to come before the answer is built, or the letters would go out without the new time.
  handOver(call.realm, call.uuid);

  BSONObject messages = BSONObject::arr(), reports = BSONObject::arr();
  for (auto [umid, message] : FieldView(account)["messages"])
    if (!account["confirmed"].HasField(umid)) messages.Add(message);
  for (auto [key, reduceData] : FieldView(account)["syncKeys"]) messages.Add(spending(key, reduceData));
  for (FieldView report : FieldView(account)["reports"]) reports.Add(report);
  // Spendings count as messages here, reports do not.
  playerUpdate["newMsg"] = messages.Count() > 0;
  playerUpdate["messages"] = messages;
  playerUpdate["newBattles"] = reports;
}

FieldView defenseReport(Call& call, std::string_view urid) {
  // What he has filed comes first; a report still on its way is found in the account.
  FieldView filed = findReport(call.player()["battles"]["defenseReports"], urid);
  return filed ? filed : call.realm.store.read(record::account, call.uuid)["reports"][urid];
}

BSONObject newAttackReports(Call& call) {
  BSONObject reports = BSONObject::arr();
  // deliverMail drops these once they are handled, but does not put them into its own answer.
  for (FieldView report : call.realm.store.read(record::account, call.uuid)["attackReports"])
    reports.Add(report);
  return reports;
}

// The hidden messages still lie in "messages", so without their marks the next deliverMail sends
// them again. Visible letters were removed on confirming and do not come back.
void deliverAgain(Field account) { account.RemoveField("confirmed"); }

void addMail(Realm& realm) {
  realm.services[service::confirmMessage.name] = confirmMessage;
  realm.console.add("send", "send NAME FILE: a message to a player, from messages/ beside the tables",
                    command(realm, "messages", sendMessage));
  realm.console.add("report", "report NAME FILE: an attack on a player, from reports/ beside the tables",
                    command(realm, "reports", sendReport));
}

// Reports of every mode count: with 99 waiting he can still be attacked, with 100 not.
bool hearsOfAttacks(Realm& realm, std::string_view uuid) {
  constexpr int kMostUnread = 100;
  return realm.players.isThere(uuid) &&
         realm.store.read(record::account, uuid)["reports"].Count() < kMostUnread;
}
