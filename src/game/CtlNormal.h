// The main screen, over the city: who plays, what he owns,
// his running battle, and the ways to everything else.
#pragma once

#include "engine/Stack.h"
#include "game/ChatPreview.h"
#include "game/CtlResourcePopup.h"
#include "game/CtlResourcePopupDetails.h"
#include "game/Menu.h"
#include "shop/CtlVIPUI.h"
#include "ui/Countdown.h"
#include "ui/IconAmount.h"
#include "ui/PlayerLine.h"
#include "ui/Screen.h"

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
  void updateBattle();

  struct Plate : Node {
    using Node::Node;
    bool solid() const override { return true; }
    void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }
  };
  Plate plate_{this, {8, 8, 236, 72}};
  PlayerLine player_{&plate_, {10, 4, 216, 36}, look::inkOnDark};
  Text level_{&plate_, "", {10, 42, 62, 24}, look::in(look::accent, look::onDark)};
  Bar progress_{&plate_, {72, 50, 66, 9}, look::accent, look::nightLight};
  IconAmount gloryMedals_{&plate_, "Honor", {146, 42, 85, 24}, look::onDark};

  CtlResourcePopupDetails& resourceDetail_ = u.cards.make<CtlResourcePopupDetails>();
  Room top_ = {Place::inside({255, 2, 8, 0}), 0};
  Stack counters_{this, Stack::across, Room(top_.top(look::touch)).right(697), 8};
  CtlResourcePopup money_{&counters_, good::money, resourceDetail_, "GoldDetails"},
      material_{&counters_, good::material, resourceDetail_, "MaterialDetails"},
      timeSand_{&counters_, good::timeSand, resourceDetail_, "TimesandDetails"},
      civilization_{&counters_, good::civilizationRes, resourceDetail_, "CivilizationDetails"},
      gem_{&counters_, good::gem, [this] { u.openAt<CtlShopUI>("Item"); }};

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
  BtnVIP vip_{this, Room(Room(Place::inside({255, 50, 440, 0})).top(look::touch)).right(96)};

  Menu menu_{this, Place::inside({8, 0, 8, 8})};
  MenuButton bind_{this, "BtnRegister", {}, {0, 0, 96, 76}, look::plain};  // for guests
  ChatPreview preview_{this, Room(Place::inside({0, 0, 0, 92})).bottom({420, 74})};
};
