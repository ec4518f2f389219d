/*
 * Shows the record's applicants, filled anew when the panel appears and when the record changes.
 */
#include "brotherhood/CtlBroApplicantsUI.h"

#include "core/Level.h"
#include "ui/Usable.h"

void CtlBroApplicantItem::bind(FieldView applicant) {
  // The buttons read this id when pressed, so it must change together with what the row shows.
  applicantID_ = applicant.key();
  player_.set({.nation = applicant["applicantNation"].text(), .name = applicant["applicantName"].text()});
  // The record holds prestige; the level is worked out from it.
  lv_.set(Level(applicant["applicantPrestige"].GetNumber()).number);
  honor_.set(applicant["applicantGloryMedals"].GetNumber());
  // The rights may have changed since the row was last bound.
  update();
}

void CtlBroApplicantItem::update() {
  setUsable(accept_, i.brotherhood.whyNot(bro::accept));
  setUsable(decline_, i.brotherhood.whyNot(bro::decline));
}

CtlBroApplicantsUI::CtlBroApplicantsUI(Parent parent) : Piece(parent, Place::inside()) {
  applicantsList_.keepsPlace = true;
  applicantsList_.whenEmpty.set("NoApplicants"_t);
  i.brotherhood.changed.connect([this] { fill(); });
}

void CtlBroApplicantsUI::fill() {
  applicantsList_.fill(i.brotherhood.applicants(),
                       [](CtlBroApplicantItem& row, FieldView applicant) { row.bind(applicant); });
}
