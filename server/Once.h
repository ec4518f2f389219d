// Requests that change something, and may come again because their answer was lost.
#pragma once

#include "server/Call.h"

// One that comes again with the same "syncKey" changes nothing, and has the answer that it had. The client sends the
// key among its parameters, {"syncKey", newGuid()}: without one the request fails.
std::function<BSONObject(Call&)> once(const Service& service, std::function<BSONObject(Call&)> work);
