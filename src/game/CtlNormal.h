// The main screen: who plays, what he owns, and for now the buttons of his account.
#pragma once

#include "datatree/Value.h"
#include "engine/Button.h"
#include "engine/Stack.h"
#include "game/ChatPreview.h"
#include "ui/Screen.h"

class CtlNormal : public Screen {
 public:
  explicit CtlNormal(UIEngine& u);

 protected:
  void onShown() override;
  void onFrame(float) override { updateUI(); }
  void draw(Canvas& canvas) override;

 private:
  void updateUI();

  // What the player owns of something: picture, amount and how full his store is.
  class Counter : public Node {
   public:
    Counter(Parent parent, std::string picture) : Node(parent, {0, 0, 133, 44}), icon_(this, std::move(picture), {6, 6, 32, 32}) {
      amount_.setStyle({.size = 18, .colour = look::inkOnDark, .bold = true});
    }
    void set(Value amount, Value most = 0);

   protected:
    void draw(Canvas& canvas) override;

   private:
    float full_ = -1;  // below 0: there is no store for it
    Image icon_;
    Text amount_{this, "", {44, 4, 84, 30}};
  };

  Image nation_{this, "", {18, 20, 54, 36}};
  Text name_{this, "", {82, 12, 150, 26}};
  Text level_{this, "", {82, 40, 150, 24}};
  Stack counters_{this, Stack::across, {260, 8, 692, 44}, 5};
  Counter money_{&counters_, "icon_money"}, material_{&counters_, "IconMaterial"}, timeSand_{&counters_, "Hourglass"},
      civilization_{&counters_, "iconCiv"}, gem_{&counters_, "iconGem"};

  ChatPreview preview_{this, i};

  Stack account_{this, Stack::down, {724, 340, 220, 280}, 12};
  Button bind_{&account_}, switchAccount_{&account_}, logout_{&account_}, quit_{&account_};
};
