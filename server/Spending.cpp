#include "server/Spending.h"

#include "core/Path.h"

namespace {

bool isKnown(const Call& call, std::string_view key) {
  return call.realm.store.read(record::account, call.uuid)["syncKeys"].HasField(key) ||
         call.player()["playerInfo"]["syncKeys"].HasField(key);
}

}  // namespace

void reduce(Call& call, const std::string& key, FieldView reduceData) {
  if (isKnown(call, key)) return;
  Field account = call.realm.store.change(record::account, call.uuid), player = call.changePlayer();
  for (const Lot& lot : spentLots(reduceData)) {
    Field amount = numberAt(player, lot.good->path, lot.id);
    amount.SetNumber(safeAdd(amount.GetNumber(), safeMultiply(lot.amount, -1)));
    if (!lot.good->used.empty()) numberAt(player, lot.good->used, lot.id).IncNumber(lot.amount);
  }
  putAt(account, "syncKeys.#", reduceData, key);
  putAt(player, "playerInfo.syncKeys.#", call.realm.time.now(), key);
}

bool pay(Call& call, const std::string& key, const std::vector<Lot>& price) {
  if (key.empty()) return false;
  if (isKnown(call, key)) return true;
  for (const Lot& lot : price)
    if (lot.amount < 0 || fieldAt(call.player(), lot.good->path, lot.id).GetNumber() < lot.amount)
      return false;
  reduce(call, key, spentRecord(price));
  return true;
}
