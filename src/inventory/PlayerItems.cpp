/*
 * Uses up one item, either to lengthen a boost or to open a box, and puts into words what these
 * two kinds do; other kinds are refused and have an empty description.
 */
#include "inventory/PlayerItems.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "storage/Database.h"

namespace {

void boost(DataEngine& i, const PlayerItem& item) {
  Field until = numberAt(i.d.db, "buff.#", item.id);
  // The time is added to the old end or to now, whichever is later. With 100 seconds left, a boost
  // of 600 ends in 700; one that has run out starts from now.
  until.SetNumber(std::max(until.GetNumber(), i.d.serverTime) + item.seconds() * kSecond);
  i.sync.setBuff();
  i.sync.beatSoon();  // whoever attacks the player has to meet the stronger army
}

}  // namespace

Refusal usePlayerItem(DataEngine& i, const std::string& id) {
  PlayerItem item(i, id);
  Cost cost{{good::playerItem, id, 1}};
  if (Refusal why = i.goods.lacking(cost)) return why;
  if (item.kind() == PlayerItem::unitBuff) {
    i.goods.spend(cost, "activateItem", [&] { boost(i, item); });
    i.shell.toast(i.lng.getText("BoostStarted"), "green");
    return {};
  }
  // The box is opened before the item is spent, so an empty one costs nothing. Kinds that are
  // neither boost nor box get an empty object and end in the same refusal.
  BSONObject found = item.kind() == PlayerItem::treasureBox ? i.loot().open(item.box()) : BSONObject();
  if (found.Count() == 0) return {Refusal::gone};
  i.goods.spend(cost, "openBox",
                [&] { i.goods.grant(found, "openBox", Goods::Telling::popup, item.box().picture); });
  return {};
}

std::string getPlayerItemDesc(const DataEngine& i, std::string_view id) {
  PlayerItem item(i, id);
  if (item.kind() == PlayerItem::treasureBox)
    return i.lng.getText(item.subType() == "kingship" ? "KingBoxDesc" : "ScrollBoxDesc");
  if (item.kind() != PlayerItem::unitBuff) return "";
  return item.scope() + ' ' + getRedText(i.lng.getText(item.subType())) + " + " +
         getGreenText(getPercentText(item.percent(), i.lng)) + std::string(i.lng.language().signs.comma) +
         getDurationText(item.seconds(), i.lng);
}
