/*
 * Picks the players who may be asked to help with texts, fetches the keys of those texts from the
 * server and opens the panel with them. The player is marked as helped before the request goes
 * out, so a failed answer or an empty list uses up the offer too.
 */
#include "social/TranslationOffer.h"

#include "core/Ask.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "social/CtlTranslationUI.h"
#include "storage/Database.h"

bool isTranslationReady(const DataEngine& i) {
  static constexpr std::string_view kWanted[] = {"JP", "DE", "FR", "ES", "RU", "AR"};
  FieldView playerInfo = i.d.db["playerInfo"];
  return playerInfo["notice"]["n31Finished"].b() && !playerInfo["translationHelped"].b() &&
         std::ranges::find(kWanted, i.lng.lngName()) != std::end(kWanted);
}

Routine offerTranslation(UIEngine& u) {
  DataEngine& i = u.i;
  i.d.db["playerInfo"]["translationHelped"] = true;
  i.d.syncLocalDB();
  BSONObject parameters{{"Language", i.lng.lngName()}};
  auto answer = co_await ask(i, service::getTranslationList, std::move(parameters));
  // No answer at all ends the offer quietly; an answer other than success is logged first.
  if (!answer) co_return;
  if ((*answer)["request"] != "success") {
    i.platform.log.info("getTranslationList 返回失败");
    co_return;
  }
  std::deque<std::string> keys;
  for (FieldView key : FieldView(*answer)["keyList"]) keys.push_back(key.text());
  if (keys.empty()) co_return;
  u.open<CtlTranslationUI>(std::move(keys));
}
