#include "server/Call.h"
#include "server/Features.h"

void addQuests(Realm&) {}
