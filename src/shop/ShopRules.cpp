/*
 * Connects the shop with the rest of the game. The constructor registers a gem purchase for each
 * category that has a `yes`; its callbacks build the `ShopItem` anew from the request's `pkgName`,
 * so validity, price and effect follow the state at the time they are called. It also ties the
 * check of the settings and the pay for win streaks to their signals.
 */
#include "shop/ShopRules.h"

#include "battle/BattleRules.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "shop/ShopItem.h"
#include "shop/WinStreak.h"
#include "storage/Database.h"

ShopRules::ShopRules(DataEngine& i) : Feature(i, "shop") {
  for (const ShopKind* kind : allShopKinds()) {
    if (!kind->yes) continue;
    // Captures the row by pointer, which is fine since the rows live as long as the program.
    auto item = [&i, kind](FieldView info) { return ShopItem(i, *kind, info["pkgName"].str()); };
    i.gemUsage.add({.mode = kind->purchase,
                    .valid =
                        [&i, item](FieldView info) {
                          // Takes the amount from the request, not from `brings`: what counts is
                          // whether the amount the player was shown is still worth its price.
                          const Lot promised{item(info).brings().good, "", info["amount"].GetNumber()};
                          return item(info).isOnSale() && i.goods.isWorthPaying(promised);
                        },
                    .price = [item](FieldView info) { return item(info).price().amount; },
                    .effect = [item, kind](FieldView info) { kind->yes(item(info)); },
                    .event =
                        [kind](FieldView info) {
                          return GemPurchase::Event{.category = std::string(kind->purchase),
                                                    .label = info["pkgName"].str(),
                                                    .isSale = true};
                        },
                    .paidWith = kind->paidWith});
  }
  // Settings can arrive again after the start, and then their entries need the same check.
  i.sync.newSettings.connect([this] { checkEntries(); });
  i.battle.attacks.credited.connect([&i](const Report& report) {
    // A report may have no mode, hence the test before `isMatch`.
    const AttackMode* mode = report.mode();
    if (mode && mode->isMatch && report.isWon()) payWinStreak(i);
  });
}

void ShopRules::start() { checkEntries(); }

// The log tells whoever writes the settings what the player will not be able to buy.
void ShopRules::checkEntries() {
  for (const ShopKind* kind : allShopKinds()) {
    const std::string place = "gameSettings." + std::string(kind->entries);
    for (FieldView entry : fieldAt(FieldView(i_.d.db), place)) {
      ShopItem item(i_, *kind, entry.key());
      // What isn't offered is left out on purpose and is no mistake to report. For the rest a
      // missing price is named before a missing good, one problem for each entry.
      if (!item.isOffered()) continue;
      const char* problem = item.price().amount == Cost::unknown ? "no price"
                            : !item.brings().good                ? "no such good"
                                                                 : "";
      if (*problem) i_.platform.log.fail(place + '.' + item.pkgName + ": " + problem);
    }
  }
}
