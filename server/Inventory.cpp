/*
 * Enters the scrolls in the realm's running work, with their end and flag.
 */
#include "server/Call.h"
#include "server/Features.h"

void addInventory(Realm& realm) { realm.runningWork.push_back({"scrolls", "activatingUntil", "activating"}); }
