// What is new in this version, shown once.
#pragma once

#include "ui/Panel.h"

class CtlUpgradeNotice : public Panel {
 public:
  explicit CtlUpgradeNotice(UIEngine& u) : Panel(u, "UpgradeNoticeTitle", {620, 360}) {}

 protected:
  void onShown() override {
    Panel::onShown();
    notice_.set(text("UpgradeNotice"));
  }

 private:
  Text notice_{this, "", {40, 80, 540, 250}};
};

void checkUpgradeNotice(UIEngine& u);
