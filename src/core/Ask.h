// Asks the server and waits for the answer:
//
//   auto answer = co_await ask(i, service::login, std::move(parameters));
//   if (!answer) co_return;  // its like still waits, or the link has stopped
#pragma once

#include "core/DataEngine.h"
#include "engine/Routine.h"
#include "net/Services.h"

using Answer = std::optional<BSONObject>;

RoutineOf<Answer> ask(DataEngine& i, const Service& service, BSONObject parameters = {});  // under a cover
// The player goes on meanwhile: for lists that refresh themselves.
RoutineOf<Answer> askQuietly(DataEngine& i, const Service& service, BSONObject parameters = {});
