// What is new in this version, shown once.
#pragma once

#include "ui/Panel.h"

class CtlUpgradeNotice : public Panel {
 public:
  explicit CtlUpgradeNotice(UIEngine& u) : Panel(u, "UpgradeNoticeTitle"_t, {620, 360}) {}

 private:
  Text notice_{this, "UpgradeNotice"_t, page.rest()};
};

void checkUpgradeNotice(UIEngine& u);
