// The main screen, over the city: who plays, what he owns,
// his running battle, and the ways to everything else.
#pragma once

#include "core/Cost.h"
#include "engine/Stack.h"
#include "game/ChatPreview.h"
#include "game/CtlResourcePopup.h"
#include "game/CtlResourcePopupDetails.h"
#include "game/Menu.h"
#include "quests/GuideLine.h"
#include "shop/BtnVIP.h"
#include "ui/AnimGemBubble.h"
#include "ui/Countdown.h"
#include "ui/IconAmount.h"
#include "ui/Plate.h"
#include "ui/PlayerLine.h"
#include "ui/Screen.h"
#include "ui/ToBeRead.h"

class CtlHonorStageUI;
class CtlShopUI;

class CtlNormal : public Screen {
 public:
  explicit CtlNormal(UIEngine& u);

 protected:
  void onShown() override;
  void onHidden() override;
  void onFrame(float) override;
  void update() override;

 private:
  void toShop();
  void updateBattle();
  void rise(const Lot& lot);

  struct Pressable : Plate {  // not the city behind it
    using Plate::Plate;
    bool solid() const override { return true; }
  };
  // Who plays, and below it what he could do next.
  Pressable plate_{this, {8, 8, 236, 82}};
  PlayerLine player_{&plate_, {8, 1, 150, 25}, look::inkOnDark};
  Text level_{&plate_, "", {166, 1, 62, 20}, look::in(look::accent, look::smallOnDark)};
  Bar progress_{&plate_, {166, 22, 62, 5}, look::accent, look::nightLight};
  GuideLine guide_{&plate_, {0, 25, 236, look::touch}};

  // How far his honour has brought him.
  struct HonorPlate : Button {
    using Button::Button;
    void draw(Canvas& canvas) override {
      Size size = box().size();
      canvas.begin({0, 6, size.w, size.h - 12});  // fingers find more than is seen
      look::plate(canvas, {size.w, size.h - 12});
      canvas.end();
    }
    Image stage{this, "", {5, 12, 32, 32}};
    IconAmount gloryMedals{this, "Honor", {40, 7, 86, 22}, look::onDark};
    Text group{this, "", {40, 27, 86, 20}, look::smallOnDark};
  } honor_{this, {}, [this] { u.open<CtlHonorStageUI>(); }, {250, 2, 130, look::touch}};

  CtlResourcePopupDetails& resourceDetail_ = u.cards.make<CtlResourcePopupDetails>();
  Room top_ = {Place::inside({255, 2, 8, 0}), 0};
  Stack& counters_ = u.counters.makeHidden<Stack>(Stack::across, Room(top_.top(look::touch)).right(564), 6.f);
  CtlResourcePopup money_{&counters_, good::money, resourceDetail_, "GoldDetails"},
      material_{&counters_, good::material, resourceDetail_, "MaterialDetails"},
      timeSand_{&counters_, good::timeSand, resourceDetail_, "TimesandDetails"},
      civilization_{&counters_, good::civilizationRes, resourceDetail_, "CivilizationDetails"},
      gem_{&counters_, good::gem, [this] { toShop(); }};
  ToBeRead counted_{&counters_, ToBeRead::counters};

  // What has come rises towards its counter, over an open panel too.
  AnimGemBubble& gained_ = u.counters.make<AnimGemBubble>(Place::inside());
  Cost came_;
  RunningNumber medals_;
  // Of these nothing is made in the city: whatever comes is earned.
  std::array<std::pair<const Good&, std::optional<Value>>, 2> before_{{{good::gem, {}}, {good::honor, {}}}};

  Room below_{top_.top(34)};
  Plate battle_{this, below_.right(274)};
  Text notInBattle_{&battle_, "NoBattle"_t, {8, 2, 258, 30}, look::centred(look::smallOnDark)};
  Node matchBattle_{&battle_, {0, 0, 274, 34}};
  Image swords_{&matchBattle_, "BtnBattle", {8, 4, 26, 26}};
  Bar battleProcess_{
      &matchBattle_, {42, 12, 136, 10}, look::danger.towards(colours::white, 0.2f), look::nightLight};
  Countdown battleCountdown_{&matchBattle_, Countdown::clock, {186, 2, 84, 30}, look::onDark};

  Plate shield_{this, below_.right(150)};
  Image shieldIcon_{&shield_, "Shield", {8, 4, 26, 26}};
  Countdown shieldLeft_{&shield_, Countdown::clock, {42, 2, 102, 30}, look::smallOnDark};
  BtnVIP vip_{this, Room(Room(Place::inside({255, 47, 440, 0})).top(look::touch)).right(96)};

  Menu menu_{this, Place::inside({8, 0, 8, 8})};
  MenuButton bind_{this, "BtnRegister", {}, {0, 0, 96, 76}, look::plain};  // for guests
  ChatPreview preview_{this, Room(Place::inside({0, 0, 0, 92})).bottom({420, 74})};
};
