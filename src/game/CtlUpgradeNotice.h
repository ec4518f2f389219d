// What is new in this version, shown once.
#pragma once

#include "ui/Panel.h"

class CtlUpgradeNotice : public Panel {
 public:
  explicit CtlUpgradeNotice(UIEngine& u) : Panel(u, "UpgradeNoticeTitle"_t, {560, 260}) {}

 private:
  Text notice_{this, "UpgradeNotice"_t, page.rest(), look::centred(look::body)};
};

void checkUpgradeNotice(UIEngine& u);
