// A brotherhood in the ranking of the world war: what it has reached, and the way to the cities that it holds.
//
//   RankList brotherhoods_{page, Place::inside(), conquerorColumns()};
//   brotherhoods_.fill(ranking, [&](FieldView record) { return readConqueror(u, record, ++place); });
#pragma once

#include "ui/RankList.h"

class UIEngine;

RankList::Columns conquerorColumns();
RankList::Entry readConqueror(UIEngine& u, FieldView brotherhood, Value place);
