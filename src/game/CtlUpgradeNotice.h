// What is new in this version, shown once.
#pragma once

#include "ui/LongText.h"
#include "ui/Panel.h"

class CtlUpgradeNotice : public Panel {
 public:
  explicit CtlUpgradeNotice(UIEngine& u) : Panel(u, "UpgradeNoticeTitle"_t, {560, 260}) {}

 protected:
  void update() override {
    // The text's height at its present width decides, plus the title and six edges; full.h is the
    // limit, however long the translation is.
    setHeight(std::min(full.h, titleHeight + notice_.wish(notice_.box().w).h + 6 * edge));
  }

 private:
  LongText notice_{this, page.rest(), "UpgradeNotice"_t};
  Landmark news_{this, "News"};
};

void checkUpgradeNotice(UIEngine& u);
