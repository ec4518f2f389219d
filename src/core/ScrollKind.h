// The two kinds of scrolls: where the server's table of them lies, and where the player's own are.
#pragma once

#include "datatree/Field.h"

struct ScrollKind {
  std::string_view table, section;
};
inline constexpr ScrollKind kScrollKinds[] = {{"Scrolls", "scrolls"}, {"CompoundScrolls", "compoundScrolls"}};

// Whether it is made of two others.
inline bool isCompound(std::string_view id) { return id.starts_with("compoundScroll"); }
inline const ScrollKind& scrollKindOf(std::string_view id) { return kScrollKinds[isCompound(id)]; }

// Calls `look` with each scroll that makes a unit stronger: its kind, its id and its row. Spells have no unit.
template <class Look>
void eachScroll(FieldView tables, Look look) {
  for (const ScrollKind& kind : kScrollKinds)
    for (auto [id, row] : tables[kind.table])
      if (FieldView unit = row["unlockUnit"]; unit && unit != "null") look(kind, id, row);
}

// The tables call scrolls and items by their names. Empty: there is none of that name.
std::string scrollNamed(FieldView tables, FieldView name);
std::string itemNamed(FieldView player, FieldView name);
