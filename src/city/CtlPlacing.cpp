/*
 * Keeps the opener's two answers and runs them: a yes that returns false leaves the question open,
 * while a no closes it.
 */
#include "city/CtlPlacing.h"

void CtlPlacing::open(CtlBuildingAnimation& building, Answers answers) {
  answers_ = std::move(answers);
  keep_.name = "Sure " + std::string(building.kind.name);
  openAt(building);
}

void CtlPlacing::yes() {
  if (!building()) return;
  if (answers_.yes())
    close();
  else
    u.toast(text("RelocateCant"), "red");
}

void CtlPlacing::no() {
  if (building() && answers_.no) answers_.no();
  close();
}
