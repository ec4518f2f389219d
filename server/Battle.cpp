#include "server/Call.h"
#include "server/Features.h"

void addBattle(Realm& realm) {
  realm.runningWork.push_back({"battles", "matchBattlingUntil", "matchBattling"});
}
