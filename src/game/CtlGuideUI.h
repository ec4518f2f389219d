// The settings: the player's language, sound and picture, and his account.
#pragma once

#include "engine/Slider.h"
#include "ui/CtlAudio.h"
#include "ui/CtlChangeLng.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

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

  TabView tabs_{this, {16, 72, 868, 448}};

  Node& lngPage_ = tabs_.page("LanguageSetting"_t);
  CtlChangeLng languages_{&lngPage_,
                          {(868 - CtlChangeLng::size.w) / 2, 40, CtlChangeLng::size.w, CtlChangeLng::size.h}};

  Node& otherPage_ = tabs_.page("Other"_t);
  BtnMute mute_{&otherPage_, {24, 32, 72, 72}};
  Text quality_{&otherPage_, "", {24, 128, 380, 30}};
  Slider slider_{&otherPage_, [this](float value) { onSliderChange(value); }, {24, 160, 380, look::touch}};
  Text yourPwd_{&otherPage_, [this] { return yourPwd(); }, {24, 248, 316, look::touch}};
  Button reveal_{&otherPage_, "", [this] { isPwdSeen_ = !isPwdSeen_; }, {348, 248, look::touch, look::touch}};
  bool isPwdSeen_ = false;

  Stack account_{&otherPage_, Stack::down, {484, 32, 360, 320}, 12};
  Button bind_{&account_, "BtnRegister"_t, {}, {}, look::yes};
  Button switchAccount_{&account_, "SwitchAccount"_t};
  Button logout_{&account_, "Logout"_t, [this] { u.restartWanted(); }};
  Button exit_{&account_, "Exit"_t, [this] { u.unsetPopupUI(), u.quitAsked(); }, {}, look::danger};
};
