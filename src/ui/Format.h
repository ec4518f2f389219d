// Numbers and times as a person reads them.
#pragma once

#include "datatree/Value.h"

#include <string>

std::string getNumberText(Value number);  // 1234567 is "1,234,567"
