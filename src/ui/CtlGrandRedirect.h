// The last screen when the game goes on in another application:
// leads there, and after a restart asks to remove this one.
#pragma once

#include "ui/EndScreen.h"

class CtlGrandRedirect : public EndScreen {
 public:
  using EndScreen::EndScreen;

 protected:
  void onShown() override;
};
