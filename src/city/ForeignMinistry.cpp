#include "city/ForeignMinistry.h"

#include "core/Membership.h"
#include "storage/Database.h"

bool printMoney(DataEngine& i) {
  Field brotherhood = i.d.db["brotherhood"];
  Value money = brotherhood["money"].GetNumber();
  if (!isPlayerInBrotherhood(i) || brotherhood["printing"].b() || money < brotherhood["reserve"].GetNumber())
    return false;
  brotherhood["printing"] = true;
  brotherhood["harvestTime"] = i.d.serverTime + 5000 + floorWhole(i.random.fraction() * 5000);
  brotherhood["harvestMoney"] = floorWhole(static_cast<float>(money) * 0.1f);
  i.d.syncLocalDB();
  return true;
}

bool checkHarvest(DataEngine& i) {
  Field brotherhood = i.d.db["brotherhood"];
  Value harvestTime = brotherhood["harvestTime"].GetNumber();
  if (harvestTime == 0 || i.d.serverTime < harvestTime) return false;
  brotherhood["money"].IncNumber(brotherhood["harvestMoney"].GetNumber());
  brotherhood["harvestMoney"] = 0;
  brotherhood["harvestTime"] = 0;
  brotherhood["printing"] = false;
  i.d.syncLocalDB();
  return true;
}
