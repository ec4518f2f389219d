// "62,500 material", as it stands within a sentence. Goods without a text for that keep their names: "3 Iron ore (Item)".
#pragma once

#include "core/DataEngine.h"
#include "core/Good.h"

std::string getAmountText(const DataEngine& i, const Lot& lot, std::string_view amount);
