// The main screen, over the city: who plays, what he owns,
// his running battle, and the ways to everything else.
#pragma once

#include "engine/Stack.h"
#include "game/ChatPreview.h"
#include "game/CtlResourcePopup.h"
#include "game/CtlResourcePopupDetails.h"
#include "game/Menu.h"
#include "quests/GuideLine.h"
#include "ui/Countdown.h"
#include "ui/IconAmount.h"
#include "ui/PlayerLine.h"
#include "ui/Screen.h"

class CtlHonorStageUI;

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
  void openTreasureShop();

  struct Plate : Node {
    using Node::Node;
    bool solid() const override { return true; }
    void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }
  };
  // Who plays. A press shows how far his honour has brought him.
  struct PlayerPlate : Button {
    using Button::Button;
    void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }
  };
  PlayerPlate plate_{this, {}, [this] { u.open<CtlHonorStageUI>(); }, {8, 8, 236, 84}};
  PlayerLine player_{&plate_, {10, 3, 216, 30}, look::inkOnDark};
  Text level_{&plate_, "", {10, 33, 70, 22}, look::in(look::accent, look::onDark)};
  Bar progress_{&plate_, {84, 40, 142, 9}, look::accent, look::nightLight};
  IconAmount gloryMedals_{&plate_, "Honor", {10, 56, 86, 24}, look::onDark};
  IconAmount honorStage_{&plate_, "", {98, 56, 132, 24}, look::smallOnDark};

  CtlResourcePopupDetails& resourceDetail_ = u.cards.make<CtlResourcePopupDetails>();
  Room top_ = {Place::inside({255, 2, 8, 0}), 0};
  Stack counters_{this, Stack::across, Room(top_.top(look::touch)).right(697), 8};
  CtlResourcePopup money_{&counters_, good::money, resourceDetail_, "GoldDetails"},
      material_{&counters_, good::material, resourceDetail_, "MaterialDetails"},
      timeSand_{&counters_, good::timeSand, resourceDetail_, "TimesandDetails"},
      civilization_{&counters_, good::civilizationRes, resourceDetail_, "CivilizationDetails"},
      gem_{&counters_, good::gem, [this] { openTreasureShop(); }};

  Plate battle_{this, Room(top_.top(34)).left(274)};
  Text notInBattle_{&battle_, "NoBattle"_t, {8, 2, 258, 30}, look::centred(look::smallOnDark)};
  Node matchBattle_{&battle_, {0, 0, 274, 34}};
  Image swords_{&matchBattle_, "BtnBattle", {8, 4, 26, 26}};
  Bar battleProcess_{
      &matchBattle_, {42, 12, 136, 10}, look::danger.towards(colours::white, 0.2f), look::nightLight};
  Countdown battleCountdown_{&matchBattle_, Countdown::clock, {186, 2, 84, 30}, look::onDark};

  GuideLine guide_{this, Room(Room(Place::inside({0, 58, 8, 0})).top(look::touch)).right(274)};
  Menu menu_{this, Place::inside({8, 0, 8, 8})};
  MenuButton bind_{this, "BtnRegister", {}, {0, 0, 96, 76}, look::plain};  // for guests
  ChatPreview preview_{this, Room(Place::inside({0, 0, 0, 92})).bottom({420, 74})};
};
