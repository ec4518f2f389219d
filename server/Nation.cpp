#include "server/Call.h"
#include "server/Features.h"

void addNation(Realm&) {}
