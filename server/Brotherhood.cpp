#include "server/Call.h"
#include "server/Features.h"

void addBrotherhood(Realm&) {}
