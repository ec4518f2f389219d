#include "ui/EndScreen.h"

#include "storage/LngManager.h"
#include "ui/UIEngine.h"

namespace {
constexpr float kStays = 20;
}

EndScreen::EndScreen(Parent parent, UIEngine& u) : Cover(parent, look::night.faded(0.94f)), u_(u) {
  message_.setStyle({.size = 26, .colour = look::inkOnDark, .bold = true, .align = Align::centre});
  exit_.action = [this] {
    exit_.setInteractable(false);
    u_.exitWanted();
  };
}

void EndScreen::onShown() {
  left_ = kStays;
  exit_.setCaption(u_.i.lng.getText("Exit"));
}

void EndScreen::onFrame(float dt) {
  if ((left_ -= dt) <= 0) exit_.press();
}
