// The main screen, over the city: who plays, what he owns, and for now the buttons of his account.
#pragma once

#include "engine/Button.h"
#include "engine/Stack.h"
#include "game/ChatPreview.h"
#include "ui/Bar.h"
#include "ui/PlayerLine.h"
#include "ui/Screen.h"

class CtlNormal : public Screen {
 public:
  explicit CtlNormal(UIEngine& u);

 protected:
  void onShown() override;
  void onHidden() override;
  void onFrame(float) override { updateUI(); }

 private:
  void updateUI();
  void openRegister();
  void openLogin();

  // What the player owns of something: picture, amount and how full his store is.
  class Counter : public Node {
   public:
    Counter(Parent parent, std::string picture, bool hasStore = true);
    void set(Value amount, Value most = 0);
    bool solid() const override { return true; }

   protected:
    void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }

   private:
    Image icon_;
    Text amount_{this, "", {42, 2, 86, 30}, look::onDark};
    Bar bar_{this, {42, 32, 82, 6}, look::accent, look::nightLight};
  };

  struct Plate : Node {
    using Node::Node;
    bool solid() const override { return true; }
    void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }
  };
  Plate plate_{this, {8, 8, 236, 72}};
  PlayerLine player_{&plate_, {10, 4, 216, 36}, look::inkOnDark};
  Text level_{&plate_, "", {10, 42, 66, 24}, look::in(look::accent, look::onDark)};
  Bar progress_{&plate_, {76, 49, 150, 10}, look::accent, look::nightLight};
  Stack counters_{this, Stack::across, {252, 8, 700, 44}, 8};
  Counter money_{&counters_, "icon_money"}, material_{&counters_, "IconMaterial"},
      timeSand_{&counters_, "Hourglass"}, civilization_{&counters_, "iconCiv"},
      gem_{&counters_, "iconGem", false};

  ChatPreview preview_{this, {8, 558, 420, 74}};

  Stack account_{this, Stack::down, {724, 340, 220, 280}, 12};
  Button bind_{&account_, "BtnRegister"_t, [this] { openRegister(); }};
  Button switchAccount_{&account_, "SwitchAccount"_t, [this] { openLogin(); }};
  Button logout_{&account_, "Logout"_t, [this] { u.restartWanted(); }};
  Button quit_{&account_, "Exit"_t, [this] { u.quitAsked(); }};
};
