/*
 * Adds the king's upgrade to the realm's list of running work.
 */
#include "server/Call.h"
#include "server/Features.h"

void addKing(Realm& realm) { realm.runningWork.push_back({"playerInfo.king", "upgradeUntil", "upgrading"}); }
