// The activation of a scroll takes copies, items, money and time sand, and a while. Then all units of its type are
// stronger for good, and the next one takes more. Several can run at a time.
#pragma once

#include "core/Refusal.h"
#include "core/TimedWork.h"

inline constexpr TimedWork kActivation{"activating", "activatingUntil"};

Refusal whyNotActivate(const DataEngine& i, const std::string& scroll);
Refusal activate(DataEngine& i, const std::string& scroll);
void checkActivations(DataEngine& i);  // ends what is due
// How long it would take now, in milliseconds.
Value activationTime(const DataEngine& i, const std::string& scroll);
