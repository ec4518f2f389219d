/*
 * Prints money for the brotherhood in two steps: printMoney() starts the timed work and sets the
 * yield aside in harvestMoney, and checkHarvest() adds it to money once the time is over.
 */
#include "city/ForeignMinistry.h"

#include "core/Membership.h"
#include "core/TimedWork.h"
#include "storage/Database.h"

namespace {
constexpr TimedWork kPrint{"printing", "harvestTime"};
}

bool printMoney(DataEngine& i) {
  Field brotherhood = i.d.db["brotherhood"];
  Value money = brotherhood["money"].GetNumber();
  if (!isPlayerInBrotherhood(i) || kPrint.isRunning(brotherhood) ||
      money < brotherhood["reserve"].GetNumber())
    return false;
  kPrint.startUntil(i, brotherhood, i.d.serverTime + i.random.between(5 * kSecond, 10 * kSecond));
  // Settled at the start, so later changes of money don't matter: 1234 yields 123.
  brotherhood["harvestMoney"] = floorWhole(static_cast<float>(money) * 0.1f);
  i.d.syncLocalDB();
  return true;
}

bool checkHarvest(DataEngine& i) {
  Field brotherhood = i.d.db["brotherhood"];
  if (!kPrint.finish(i, brotherhood)) return false;
  brotherhood["money"].IncNumber(brotherhood["harvestMoney"].GetNumber());
  // Emptied as soon as it is paid in, so that no yield is left over.
  brotherhood["harvestMoney"] = 0;
  i.d.syncLocalDB();
  return true;
}
