// What a report tells in a sentence. The other one's name is green if the player has won, and red if not.
#pragma once

#include "battle/Report.h"

class LngManager;

std::string getReportMsg(const LngManager& lng, const Report& report);
