#include "server/Call.h"
#include "server/Features.h"

void addKing(Realm&) {}
