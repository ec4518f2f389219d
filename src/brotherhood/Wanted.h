// Who has robbed a member: on the page of that report he can ask his brotherhood to avenge it.
#pragma once

#include "battle/ReportAct.h"

extern const ReportAct kBroWanted;
