// Asks the server and waits for the answer:
//
//   BSONObject parameters{{"username", name}, {"password", password}};
//   auto answer = co_await ask(i, service::login, std::move(parameters));
//   if (!answer) co_return;  // its like still waits, or the link has stopped
//
// The parameters are made in a line of their own: in the one with co_await, g++ 12 takes braces for an array, and
// says "array used as initializer".
#pragma once

#include "core/DataEngine.h"
#include "engine/Routine.h"
#include "net/Services.h"

using Answer = std::optional<BSONObject>;

RoutineOf<Answer> ask(DataEngine& i, const Service& service, BSONObject parameters = {});  // under a cover
// The player goes on meanwhile: for lists that refresh themselves.
RoutineOf<Answer> askQuietly(DataEngine& i, const Service& service, BSONObject parameters = {});
