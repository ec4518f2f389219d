// What a king rules by: policies and equipment. Both work alike, so all that differs between them is a row here.
//
//   for (const KingKind* kind : kingKinds()) kind->record(i.d.db)["slotData"] ...
//
// A king's advantages are his policies and his pieces of equipment. They stand in slots, and get better with
// materials, which have a quality, and with a jewel, which has none.
#pragma once

#include "core/Good.h"

struct KingKind {
  std::string_view name;           // of its record in the player's king
  std::string_view text;           // the key of its title
  const Good &material, &jewel;    // what its advantages take
  std::string_view jewelWord;      // in names like "dailyPearlLoot"
  std::string_view settings;       // its record in the settings,
  std::string_view advantageRows;  // and there the rows of its advantages
  std::string_view slotPrice;      // a setting
  std::string_view buff;           // where the player's data keep what the slots bring

  std::span<const std::string_view> advantages, materials, buffs;  // their ids

  FieldView record(FieldView player) const { return player["playerInfo"]["king"][name]; }
  Field record(Field player) const { return player["playerInfo"]["king"][name]; }
  FieldView config(FieldView player) const { return player["gameSettings"][settings]; }
  std::string itemsKey() const { return std::string(name) + "Items"; }  // where the king keeps what they take
  bool has(std::string_view advantage) const {
    return std::ranges::find(advantages, advantage) != advantages.end();
  }
};

namespace king {
extern const KingKind policy, equipment;
}

std::span<const KingKind* const> kingKinds();
const KingKind* findKingKind(std::string_view name);  // none: there is no such kind
