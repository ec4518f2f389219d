/*
 * Picks the tables by the section list, so a section that is not player data is installed without
 * a change here.
 */
#include "core/DeviceTables.h"

#include "datatree/Sections.h"

std::vector<std::string> deviceTables() {
  std::vector<std::string> names{"items"};
  for (const Section& section : kSections)
    if (!section.playerData) names.emplace_back(section.name);
  return names;
}

void installTables(Field player, FieldView tables) {
  for (const std::string& name : deviceTables()) {
    FieldView table = tables[name];
    // Without the table in the answer the player keeps his own.
    if (!table) continue;
    if (name == "items")
      for (auto [id, item] : table) player[name].AddField(id, item);
    else
      player[name] = table;
  }
}
