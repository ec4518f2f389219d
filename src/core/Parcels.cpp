/*
 * Takes goods from the player and sends the request that they pay for. `send` waits until the
 * server is in step, `pack` spends the goods and files the request under a new key, `deliver` asks
 * the server, and `end` removes the record and settles it. What is still filed at a start goes
 * through `deliver` again, which needs the service to have been given to `add` before.
 */
#include "core/Parcels.h"

#include "core/Accounts.h"
#include "core/Ask.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

void Parcels::add(const Service& service, Ends ends) { kinds_[service.name] = {&service, std::move(ends)}; }

Field Parcels::filed() {
  Field playerInfo = i_.d.db["playerInfo"];
  // Makes the section only where it is missing; parcels already filed stay.
  playerInfo.AddField("parcels", DataTree::obj());
  return playerInfo["parcels"];
}

// Looks at two stages: until the goods are spent `leaving_` counts the parcel, afterwards its
// filed record stands for it until `end` removes that.
bool Parcels::isUnderway(const Service& service) const {
  auto leaving = leaving_.find(service.name);
  if (leaving != leaving_.end() && leaving->second > 0) return true;
  FieldView filed = FieldView(i_.d.db)["playerInfo"]["parcels"];
  return std::ranges::any_of(filed, [&](FieldView parcel) { return parcel["service"] == service.name; });
}

Refusal Parcels::send(const Service& service, const Cost& goods, Goods::Why why, BSONObject request,
                      std::function<void()> left) {
  if (isUnderway(service)) return {.reason = Refusal::locked, .key = "TryLater"};
  if (Refusal lacking = i_.goods.lacking(goods)) return lacking;
  i_.platform.game().start(
      [this, &service, goods, why, request = std::move(request), left = std::move(left)]() -> Routine {
        Busy leaving(leaving_[service.name]);
        Waiting cover = i_.shell.wait();
        bool isInStep = co_await i_.sync.beInStep(goods);  // the server takes only what it knows that he has
        // What the player has may have changed during the wait, so the check made before it is
        // repeated.
        Refusal refusal =
            isInStep ? i_.goods.lacking(goods) : Refusal{.reason = Refusal::gone, .key = "TryLater"};
        if (refusal) {
          stayed(refusal);
          co_return;
        }
        pack(service, goods, why, request);
        if (left) left();
      });
  return {};
}

void Parcels::pack(const Service& service, const Cost& goods, Goods::Why why, BSONObject request) {
  Cost price = goods;
  // One key names the spending, the filed record and the request; `end` and `tellPrice` go by the
  // same one.
  price.syncKey = newGuid();
  request["syncKey"] = price.syncKey;
  std::vector<Lot> taken;
  // Only these lots go into the record, so a refusal gives back only them.
  for (const Lot& lot : goods.lots())
    if (lot.good->price == Good::Price::taken) taken.push_back(lot);
  // The request is filed from within `spend`, together with the taking. `deliver` reads that
  // record and so has to come after.
  bool isPaid = i_.goods.spend(price, why, [&] {
    filed()[price.syncKey] =
        BSONObject{{"service", service.name}, {"request", request}, {"goods", written(taken)}};
  });
  if (isPaid) deliver(price.syncKey, true);
}

void Parcels::start() {
  // The keys are copied first because `end` removes records from the section that is being walked.
  std::vector<std::string> keys;
  for (FieldView parcel : filed()) keys.push_back(parcel.key());
  for (const std::string& key : keys) deliver(key, false);
}

void Parcels::deliver(const std::string& key, bool isNew) {
  FieldView parcel = filed()[key];
  auto kind = kinds_.find(parcel["service"].str());
  if (kind == kinds_.end()) return i_.platform.log.fail("Nobody sends such a parcel: " + parcel.Print());
  i_.platform.game().start([this, key, isNew, &service = *kind->second.first,
                            request = parcel["request"].ToBSONObject()]() -> Routine {
    Waiting cover;
    if (isNew) cover = i_.shell.wait();
    Answer answer = co_await askQuietly(i_, service, request);
    // Without an answer the record stays, and `isUnderway` keeps holding back others of the
    // service.
    if (answer) end(key, *answer);
  });
}

void Parcels::end(const std::string& key, FieldView answer) {
  if (!filed().HasField(key)) return;  // other data have taken the place of those that it was made from
  const BSONObject parcel = filed()[key].ToBSONObject();
  // Removed before anything is settled: a second answer for the key then finds no record and can't
  // give the goods back twice.
  filed().RemoveField(key);
  const Ends& ends = kinds_.at(parcel["service"].str()).second;
  const bool hasArrived = answer["request"] == "success";
  if (!hasArrived) i_.goods.giveBack(readLots(parcel["goods"]), key);
  if (hasArrived && ends.tellsPrice) tellPrice(key, parcel);
  const End& told = hasArrived ? ends.arrived : ends.refused;
  i_.platform.guard("the end of a parcel", [&] {
    if (told)
      told(parcel["request"], answer);
    else if (!hasArrived)
      i_.accounts.showErrorInfo(answer);
  });
  i_.d.syncLocalDB();
  i_.sync.beatSoon();
}

// Before the next heartbeat: its answer brings the honour that the server counts.
void Parcels::tellPrice(const std::string& key, FieldView parcel) {
  BSONObject paid = spentRecord(readLots(parcel["goods"]));
  if (!paid) return;
  for (Field unit : paid["units"])
    if (FieldView population = parcel["request"]["units"][unit.key()]["population"])
      unit["population"] = population;
  i_.r.request(service::uploadSyncData, {{"syncKey", key}, {"reduceData", paid}});
  // After a restart a heartbeat has told before that they have left. Such a server takes them once more now, and has to
  // hear who is there.
  if (paid.HasField("units")) i_.sync.setUnits();
}
