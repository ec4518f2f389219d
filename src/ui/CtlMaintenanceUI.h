// The last screen when the server is closed, out of reach or refuses this version of the game. In the last
// case it leads to the new one: over the store, or, on a device that can install it, by itself.
#pragma once

#include "ui/EndScreen.h"

class CtlMaintenanceUI : public EndScreen {
 public:
  using EndScreen::EndScreen;

 protected:
  void onShown() override;
  void onFrame(float dt) override;

 private:
  Routine upgrade();
  RoutineOf<bool> apkUpgrade(std::string url);

  std::shared_ptr<std::atomic<float>> progress_;  // of the download that runs
};
