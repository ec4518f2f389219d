#include "battle/StoryHead.h"

void StoryHead::set(FieldView opponent) {
  std::string battle = opponent["battleID"].text();
  name_.set(Words::key(battle + "Name"));
  date_.set(date(opponent["battleTime"].text()));
  story_.set([this, battle] { return text(battle + "Desc") + '\n' + text("CampaignHint"); });
  page_.toStart();
}

std::string StoryHead::date(std::string words) const {
  for (auto [letters, key] : {std::pair("AD", "DateAD"), std::pair("BC", "DateBC")})
    for (size_t at = words.find(letters); at != std::string::npos; at = words.find(letters, at + 1)) {
      std::string era = text(key);
      words.replace(at, 2, era);
      at += era.size();
    }
  return words;
}
