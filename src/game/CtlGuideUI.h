// The settings: the player's language, sound and picture, and his account.
#pragma once

#include "engine/Slider.h"
#include "guide/HelpPages.h"
#include "social/CtlFeedbackUI.h"
#include "social/CtlInvitationUI.h"
#include "ui/CtlAudio.h"
#include "ui/CtlChangeLng.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

// Lays the settings out as tabs, with sound, quality, password and account together on the last
// one. Members are built in the order they are declared, and many take a page or a strip of room
// from one above them, so that order is part of the layout.
class CtlGuideUI : public Panel {
 public:
  explicit CtlGuideUI(UIEngine& u);

 protected:
  void onShown() override;
  void onFrame(float) override;

 private:
  void confirmChangeLng(std::string_view code);
  void onSliderChange(float value);
  void showQuality(int64_t level);
  std::string yourPwd() const;

  TabView tabs_{this, page.rest()};

  Node& lngPage_ = tabs_.page("LanguageSetting"_t);
  CtlChangeLng languages_{&lngPage_, Place::inside().middle(CtlChangeLng::size)};

  HelpPages help_{tabs_.page("Guide"_t)};

  CtlFeedbackUI feedback_{tabs_.page("Feedback"_t)};

  Node& otherPage_ = tabs_.page("Other"_t);
  // The account's column is cut from the right and the device's from the left. Each later top()
  // takes the next strip down, so moving a declaration moves its widget.
  Room other_ = Place::inside({8, 24, 8, 0});
  Stack account_{&otherPage_, Stack::down, other_.right(360), 12};
  Room device_ = other_.left(380);
  Room sound_ = device_.top(72);
  BtnMute mute_{&otherPage_, sound_.left(72)};
  BtnMusic music_{&otherPage_, sound_.left({240, look::touch})};
  Text quality_{&otherPage_, "", device_.top(30)};
  Slider slider_{&otherPage_, [this](float value) { onSliderChange(value); }, device_.top(look::touch)};
  Room password_ = device_.top(look::touch);
  // Flipping the flag is enough, because the text beside it asks yourPwd() anew in every frame.
  Button reveal_{&otherPage_, "", [this] { isPwdSeen_ = !isPwdSeen_; }, password_.right(look::touch)};
  Text yourPwd_{&otherPage_, [this] { return yourPwd(); }, password_.rest()};
  bool isPwdSeen_ = false;
  CtlInvitationUI invitation_{&otherPage_, device_.top(CtlInvitationUI::height)};

  // This button and the next get their actions in the constructor's body, where the panels they
  // open are declared.
  Button bind_{&account_, "BtnRegister"_t, {}, {}, look::yes};
  Button switchAccount_{&account_, "SwitchAccount"_t};
  Button logout_{&account_, "Logout"_t, [this] { u.restartWanted(); }};
  Button exit_{&account_, "Exit"_t, [this] { u.unsetPopupUI(), u.quitAsked(); }, {}, look::danger};
};
