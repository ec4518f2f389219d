#include "nation/CtlWWSearchNationUI.h"

#include "core/Cities.h"
#include "nation/CityLists.h"
#include "storage/Database.h"

CtlWWSearchNationUI::CtlWWSearchNationUI(Parent parent)
    : Piece(parent, Place::inside()),
      cities_(this, room_.rest(), [this] { return listCities(i, CityList::nation, nation()); }) {
  typed_.submits = &search_;
  typed_.limit = 2;
}

const std::string& CtlWWSearchNationUI::nation() {
  if (nation_.empty()) nation_ = i.d.db["playerInfo"]["nation"].str();
  shown_.setNation(nation_);
  return nation_;
}

void CtlWWSearchNationUI::search() {
  std::string typed = typed_.value();
  std::ranges::transform(typed, typed.begin(), [](char letter) {
    return letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 'a' + 'A') : letter;
  });
  if (!i.cities.countryCityMap.HasField(typed)) return u.toast(text("NationDataDoesntExist"), "red");
  nation_ = typed;
  cities_.sort();
}
