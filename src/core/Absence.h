// For how long buildings are paid after an absence. A running boost or a policy of the nation's council makes
// the absence longer. Times are those of the server's clock, in milliseconds.
#pragma once

#include "datatree/Field.h"

Value getMoneyOfflineMinutes(FieldView db, Value offline, Value online);
Value getMaterialOfflineMinutes(FieldView db, Value offline, Value online);
Value getCivResOfflineMinutes(FieldView db, Value offline, Value online);
Value getTimeSandOfflineSeconds(FieldView db, Value offline, Value online);
