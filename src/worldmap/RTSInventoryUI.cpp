/*
 * Lists the player's stock for the real-time map, a row for each kind and level, and reads it anew
 * whenever the panel is shown.
 */
#include "worldmap/RTSInventoryUI.h"

#include "core/Format.h"
#include "storage/Database.h"

namespace {
constexpr std::string_view kItems[] = {"accelerate"}, kWeapons[] = {"bomb", "bigBomb", "nuke", "bio"};
constexpr int kLevels = 5;
}  // namespace

RTSInventoryUI::RTSInventoryUI(UIEngine& engine) : Panel(engine, "BtnInventory"_t) {}

void RTSInventoryUI::onShown() {
  fill(items_, kItems);
  fill(weapons_, kWeapons);
}

// Rows don't depend on what the player owns: one item kind gives 5 rows, four weapon kinds give
// 20.
void RTSInventoryUI::fill(List& list, std::span<const std::string_view> kinds) {
  FieldView items = FieldView(i.d.db)["playerInfo"]["rts"]["items"];
  list.fill([&](auto& rows) {
    for (std::string_view kind : kinds)
      for (int level = 1; level <= kLevels; ++level)
        rows.add([&](RTSInventoryItem& row) {
          // Kind and level together form the key: "bomb" at level 3 is read from "bomb3".
          row.bind(kind, level, items[std::string(kind) + std::to_string(level)]);
        });
  });
}

void RTSInventoryUI::RTSInventoryItem::bind(std::string_view kind, int level, FieldView item) {
  icon_.set(kind);
  title_.set(text(kind) + "\nLv. " + std::to_string(level));
  own_.set(getNumberText(item["own"].GetNumber(), i.lng));
}
