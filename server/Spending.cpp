/*
 * Books what a player spends against his stored goods, once for each key. What is already spent
 * goes straight to reduce, while pay first checks that the goods suffice. reduce then writes the
 * key to both the account and the player's data, and isKnown looks in both before anything is
 * taken again.
 */
#include "server/Spending.h"

#include "core/Path.h"

namespace {

bool isKnown(Realm& realm, std::string_view uuid, std::string_view key) {
  return realm.store.read(record::account, uuid)["syncKeys"].HasField(key) ||
         realm.store.read(record::player, uuid)["playerInfo"]["syncKeys"].HasField(key);
}

}  // namespace

void reduce(Call& call, const std::string& key, FieldView reduceData) {
  reduce(call.realm, call.uuid, key, reduceData);
}

void reduce(Realm& realm, std::string_view uuid, const std::string& key, FieldView reduceData) {
  if (isKnown(realm, uuid, key)) return;
  Field account = realm.store.change(record::account, uuid),
        player = realm.store.change(record::player, uuid);
  for (const Lot& lot : spentLots(reduceData)) {
    Field amount = numberAt(player, lot.good->path, lot.id);
    Value taken = lot.amount;
    // Honor stops at zero, and what was really taken is noted under the key: with 30 left and 50
    // to pay, 30 go and 30 are noted.
    if (lot.good == &good::honor) {
      taken = std::min(taken, std::max<Value>(0, amount.GetNumber()));  // heartbeats take the rest
      putAt(player, "playerInfo.spentHonor.#", taken, key);
    }
    amount.SetNumber(safeAdd(amount.GetNumber(), safeMultiply(taken, -1)));
    if (!lot.good->used.empty()) numberAt(player, lot.good->used, lot.id).IncNumber(lot.amount);
  }
  putAt(account, "syncKeys.#", reduceData, key);
  putAt(player, "playerInfo.syncKeys.#", realm.time.now(), key);
}

bool pay(Call& call, const std::string& key, const std::vector<Lot>& price) {
  if (key.empty()) return false;
  // A known key succeeds without a second charge. For a new one, each lot is checked before the
  // first is taken.
  if (!isKnown(call.realm, call.uuid, key)) {
    for (const Lot& lot : price)
      if (lot.amount < 0 || fieldAt(call.player(), lot.good->path, lot.id).GetNumber() < lot.amount)
        return false;
    reduce(call, key, spentRecord(price));
  }
  // Another device of the player need not send it any more.
  if (Field parcels = call.changePlayer()["playerInfo"]["parcels"]) parcels.RemoveField(key);
  return true;
}
