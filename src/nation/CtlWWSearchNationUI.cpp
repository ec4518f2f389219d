/*
 * Shows the cities of nation_ and, while he types, the nation that matches the text. typed()
 * checks the text, showNation() previews it, and search() makes it the nation whose cities are
 * listed.
 */
#include "nation/CtlWWSearchNationUI.h"

#include "core/Cities.h"
#include "nation/CityLists.h"
#include "storage/Database.h"

CtlWWSearchNationUI::CtlWWSearchNationUI(Parent parent)
    : Piece(parent, Place::inside()),
      cities_(this, room_.rest(), [this] { return listCities(i, CityList::nation, nation()); }) {
  field_.submits = &search_;
  field_.limit = 2;
  field_.changed = [this](const std::string&) { showNation(); };
}

const std::string& CtlWWSearchNationUI::nation() {
  // Read when the cities are first listed, and kept until a search replaces it.
  if (nation_.empty()) nation_ = i.d.db["playerInfo"]["nation"].str();
  showNation();
  return nation_;
}

std::string CtlWWSearchNationUI::typed() const {
  std::string typed = field_.value();
  // So "ch" is looked up as "CH"; other characters stay as they are.
  std::ranges::transform(typed, typed.begin(), [](char letter) {
    return letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 'a' + 'A') : letter;
  });
  return i.cities.countryCityMap.HasField(typed) ? typed : "";
}

// The one that he has typed, before he looks for its cities.
void CtlWWSearchNationUI::showNation() {
  const std::string wanted = typed();
  shown_.setNation(wanted.empty() ? nation_ : wanted);
}

void CtlWWSearchNationUI::search() {
  const std::string wanted = typed();
  if (wanted.empty()) return u.toast(text("NationDataDoesntExist"), "red");
  nation_ = wanted;
  // nation_ must be set before this, because the list asks nation() for it.
  cities_.sort();
}
