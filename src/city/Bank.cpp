#include "city/Bank.h"

#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "core/Sync.h"
#include "storage/Database.h"

bool Bank::print() {
  if (kind() != kind::bank || isPrinting() || lv() < 1) return false;
  Value seconds = scaled(duration, i_.bm.getKingAlchemyTimeBuff());
  Value money = scaled(level(lv())["print"].GetNumber(), 1 + i_.bm.getAlchemyBroBuff());
  Field record = change();
  record["printing"] = true;
  record["harvestTime"] = i_.d.serverTime + seconds * 1000;
  record["harvestMoney"] = money;
  i_.sync.setBuilding();
  i_.d.syncLocalDB();
  i_.deeds.did(deed::print);
  return true;
}

Value Bank::printLeft() const {
  return isPrinting() ? std::max<Value>(0, record()["harvestTime"].GetNumber() - i_.d.serverTime) : 0;
}

bool Bank::checkHarvest() {
  Value harvestTime = record()["harvestTime"].GetNumber();
  if (harvestTime == 0 || harvestTime > i_.d.serverTime) return false;
  Field record = change();
  record["printing"] = false;
  record["harvestTime"] = 0;
  i_.goods.incMoney(record["harvestMoney"].GetNumber(), "print");
  i_.sync.setBuilding();
  i_.d.syncLocalDB();
  return true;
}
