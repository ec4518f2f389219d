// What players would say better in their languages: kept for a person to read.
#include "core/Path.h"
#include "server/Call.h"
#include "server/Features.h"
#include "storage/Languages.h"

namespace {

constexpr std::string_view kRecord = "translations";
constexpr size_t kLongest = 2000;

BSONObject getTranslationList(Call& call) {
  BSONObject answer = success();
  answer["keyList"] = call.realm.tables["translationList"];
  return answer;
}

// By language, text and player: who thinks again replaces his own.
BSONObject uploadTranslation(Call& call) {
  std::string language = call.body["lng"].text(), key = call.body["key"].text(),
              value = call.body["value"].text();
  FieldView asked = call.realm.tables["translationList"];
  bool isAsked = std::ranges::any_of(asked, [&](FieldView one) { return one == key; });
  if (!isAsked || !findLanguage(language) || value.empty() || value.size() > kLongest)
    return failed("verificationFailed");
  putAt(call.realm.store.change(kRecord), language + '.' + key + ".#", value, call.uuid);
  return success();
}

}  // namespace

void addTranslations(Realm& realm) {
  realm.services[service::getTranslationList.name] = getTranslationList;
  realm.services[service::uploadTranslation.name] = uploadTranslation;
}
