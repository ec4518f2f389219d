/*
 * Describes the world war ranking's columns and turns a brotherhood's record into an entry for it.
 * An entry opens the list of cities only if the brotherhood holds at least one.
 */
#include "social/Conqueror.h"

#include "core/Membership.h"
#include "storage/Database.h"
#include "ui/UIEngine.h"

class CtlWWBroOccupied;

RankList::Columns conquerorColumns() {
  return {.who = "Brotherhood"_t, .number = "RankPoints"_t, .opens = "BroCities"_t};
}

RankList::Entry readConqueror(UIEngine& u, FieldView brotherhood, Value place) {
  const DataEngine& i = u.i;
  std::vector<std::string> cities;
  for (FieldView id : brotherhood["occupied"]) cities.push_back(id.str());
  std::function<void()> open;
  // The ids are captured by value, since the action runs after this function has returned and its
  // vector is gone. Without cities `open` stays empty.
  if (!cities.empty()) open = [&u, cities] { u.openOver<CtlWWBroOccupied>(cities); };
  FieldView own = i.d.db["brotherhood"]["brotherhoodName"];
  return {.place = place,
          .who = GroupLine::read(brotherhood),
          .number = brotherhood["score"].GetNumber(),
          .isOwn = isPlayerInBrotherhood(i) && brotherhood["brotherhoodName"] == own.str(),
          .open = open};
}
