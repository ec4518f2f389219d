// Who wants to become a member. Officers accept or decline.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/PlayerLine.h"

class CtlBroApplicantItem : public ListRow {
 public:
  explicit CtlBroApplicantItem(Parent parent) : ListRow(parent) {}

  void bind(FieldView applicant);

 protected:
  void update() override;

 private:
  std::string applicantID_;
  Button decline_{this, "BtnDecline"_t, [this] { u.refused(i.brotherhood.decline(applicantID_)); },
                  row.right({150, look::touch}), look::danger};
  Button accept_{this, "BtnAccept"_t, [this] { u.refused(i.brotherhood.accept(applicantID_)); },
                 row.right({150, look::touch}), look::yes};
  IconAmount honor_{this, "Honor", row.right({110, 30})};
  IconAmount lv_{this, "Lv", row.right({80, 30})};
  PlayerLine player_{this, row.rest()};
};

class CtlBroApplicantsUI : public Piece {
 public:
  explicit CtlBroApplicantsUI(Parent parent);

 protected:
  void onShown() override { fill(); }

 private:
  void fill();

  RowList<CtlBroApplicantItem> applicantsList_{this, Place::inside()};
};
