// What players give to their brotherhood, and the coins that they get for it.
#pragma once

#include "core/Cost.h"

// Whether somebody can give it: the four resources, scrolls that are no spells, crafted ones, items.
bool isDonatable(FieldView tables, const Lot& lot);

// As a request tells it: {"resource": {"money": 500}, "item": {"item1": 2}}.
BSONObject donationInfo(const std::vector<Lot>& goods);
// None: it names something that nobody can give, or less than nothing.
std::optional<std::vector<Lot>> readDonation(FieldView tables, FieldView info);

Value donationCoins(FieldView broControl, const std::vector<Lot>& goods);
