// Asks the server and waits for the answer, under a cover:
//
//   auto answer = co_await ask(i, service::login, std::move(parameters));
//   if (!answer) co_return;  // the request was dropped, or the link has stopped
#pragma once

#include "core/DataEngine.h"
#include "engine/Routine.h"
#include "net/Services.h"

RoutineOf<std::optional<BSONObject>> ask(DataEngine& i, const Service& service, BSONObject parameters = {});
