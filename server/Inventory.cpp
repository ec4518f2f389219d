#include "server/Call.h"
#include "server/Features.h"

void addInventory(Realm&) {}
