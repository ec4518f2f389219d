// Those whom the server offers as opponents in an answer. Nothing: there are none, and the player was told why.
#pragma once

#include "core/Ask.h"

FieldView offered(const DataEngine& i, const Answer& answer);
