/*
 * Registers two kinds of running work, strategies and buffs, with the realm.
 */
#include "server/Call.h"
#include "server/Features.h"

void addArmy(Realm& realm) {
  realm.runningWork.push_back({"strategies", "upgradeUntil", "upgrading"});
  realm.runningWork.push_back({"buff", "allAtk7Day"});
}
