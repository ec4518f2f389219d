// What is new in this version, shown once.
#pragma once

#include "ui/Panel.h"

class CtlUpgradeNotice : public Panel {
 public:
  explicit CtlUpgradeNotice(UIEngine& u) : Panel(u, "UpgradeNoticeTitle"_t, {560, 260}) {}

 protected:
  void onShown() override { setHeight(titleHeight + notice_.wish(notice_.box().w).h + 6 * edge); }

 private:
  Text notice_{this, "UpgradeNotice"_t, page.rest(), look::centred(look::body)};
};

void checkUpgradeNotice(UIEngine& u);
