/*
 * Turns the stored war reports into rows, newest first. The page fills its list when shown and at
 * each change of the brotherhood, and each row takes its ending, points, opponent and rewards from
 * one report.
 */
#include "brotherhood/CtlBroWarHistoryUI.h"

#include "core/Format.h"

namespace {

struct Ending {
  Words words;
  Colour colour;
  int stars;
};

// Picks words, colour and stars together: result 1 gives three stars of three, 3 gives one, and 2
// gives none. Another number leaves the words empty and shows no star.
Ending endingOf(FieldView report) {
  switch (report["warResult"].GetNumber()) {
    case 1:
      return {"WIN"_t, look::yes, 3};
    case 2:
      return {"LOST"_t, look::danger, 0};
    case 3:
      return {"TIE"_t, look::yes, 1};
    default:
      return {"", look::ink, 0};
  }
}

}  // namespace

void CtlBroWarReportItem::bind(FieldView report) {
  Ending ending = endingOf(report);
  ending_.set(ending.words);
  ending_.setColour(ending.colour);
  stars_.set(ending.stars, 3);
  points_.set(getSignedNumberText(report["proBro"]["proPoints"].GetNumber(), i.lng));
  opponent_.set(GroupLine::read(report["oppBro"]));
  FieldView rewards = report["rewards"];
  money_.set(rewards["moneyRewards"].GetNumber());
  material_.set(rewards["materialRewards"].GetNumber());
  civRes_.set(rewards["civResRewards"].GetNumber());
  // Only this amount is hidden at zero; money and material stay visible even then.
  civRes_.show(rewards["civResRewards"] > 0);
  age_.since(report["timeStamp"].GetNumber());
}

CtlBroWarHistoryUI::CtlBroWarHistoryUI(Parent parent) : Piece(parent, Place::inside()) {
  reports_.whenEmpty.set("NoBroWars"_t);
  i.brotherhood.changed.connect([this] { fill(); });
}

void CtlBroWarHistoryUI::fill() {
  reports_.fill(newestFirst(i.brotherhood.war.getAllBroWarReports()),
                [](CtlBroWarReportItem& row, FieldView report) { row.bind(report); });
}
