/*
 * Shows a past battle by using its battleID as the stem of its text keys.
 */
#include "battle/StoryHead.h"

#include "engine/Utf8.h"

void StoryHead::set(FieldView opponent) {
  std::string battle = opponent["battleID"].text();
  name_.set(Words::key(battle + "Name"));
  date_.set(date(opponent["battleTime"].text()));
  // Given as a function, so battle is captured by value: the local string is gone when it runs
  // later.
  story_.set([this, battle] { return text(battle + "Desc") + '\n' + text("CampaignHint"); });
  page_.toStart();
}

std::string StoryHead::date(std::string words) const {
  for (auto [letters, key] : {std::pair("AD", "DateAD"), std::pair("BC", "DateBC")})
    words = replaceAll(std::move(words), letters, text(key));
  return words;
}
