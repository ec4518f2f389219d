/*
 * Tells when a single grant of gems and sceptres is due, and pays it out. Ask before paying, as
 * the payment doesn't look at the flag again. The amounts come from the settings, and one of them
 * above zero is enough.
 */
#include "guide/WelcomeGift.h"

#include "core/Chest.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/Sync.h"
#include "guide/GuideRules.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

bool isWelcomeGiftDue(const DataEngine& i) {
  FieldView playerInfo = i.d.db["playerInfo"], settings = i.d.db["gameSettings"];
  return !playerInfo["zevozeRewarded"].b() && playerInfo["notice"]["n33bFinished"].b() && !i.guide.lesson() &&
         (settings["zevozeGem"] > 0 || settings["zevozeSceptreWhite"] > 0);
}

void getZevozeRewards(DataEngine& i) {
  FieldView settings = i.d.db["gameSettings"];
  BSONObject gems{{"type", "gem"}, {"amount", settings["zevozeGem"].GetNumber()}};
  BSONObject sceptres{{"type", "sceptre"},
                      {"slotID", "sceptre"},
                      {"slotQuality", "White"},
                      {"slotCount", settings["zevozeSceptreWhite"].GetNumber()}};
  // Set before the sync and the grant, so that the gift is no longer due once they run.
  i.d.db["playerInfo"]["zevozeRewarded"] = true;
  i.sync.setKingData();
  i.goods.grant(i.loot().open(chest::kingBox, {gems, sceptres}), "getZevozeRewards", Goods::Telling::popup,
                chest::kingBox.picture);
  i.shell.toast(i.lng.getText("ZevozeRewardNotice"), "green");
}
