// Takes the player by the hand: shows where to press next for the lesson that he is in, and what is to be said about
// it. A press elsewhere takes it away, and reaches what it was meant for. Only the pages let nothing else through.
#pragma once

#include "engine/AnimTrail.h"
#include "engine/Cover.h"
#include "guide/GuideRules.h"
#include "guide/TrainingSlider.h"
#include "guide/WayFinder.h"
#include "ui/Hint.h"
#include "ui/PointingHand.h"
#include "ui/ToBeRead.h"

class CtlNoticeUI : public Piece {
 public:
  explicit CtlNoticeUI(Parent parent) : Piece(parent) {}

  bool onBack() override;

 protected:
  void onFrame(float) override;
  void draw(Canvas& canvas) override;  // the shades: by themselves they would leave lines between them

 private:
  // Lets presses through while a way is looked for.
  struct Shade : Cover {
    Shade(Parent parent, const bool& isLooking) : Cover(parent, colours::clear), isLooking_(isLooking) {
      startHidden();
    }
    bool solid() const override { return blocks && !isLooking_; }

    bool blocks = true;

   private:
    const bool& isLooking_;
  };

  void checkGift();
  void takePress();
  void show(const GuideRules::Shown& shown);
  void clear();
  Way wayTo(const GuideRules::Shown& shown);
  void say(const GuideRules::Shown& shown, const Way& way);
  enum Covers { nothing, light, allPresses };  // `light`: all but the lit box is darker
  void cover(Covers what, Box lit, bool canBePressed = false);
  void answer(const Step& step);
  bool isAsked() const;  // something that comes first
  static std::string words(const DataEngine& i, const GuideRules::Shown& shown);

  WayFinder ways_{u};
  bool isLooking_ = false, isGreeted_ = false;
  bool hasNews_ = false;        // he reads what the game has to say, and nothing else
  const Step* step_ = nullptr;  // that is shown
  bool isSaid_ = false;
  Ref<Node> target_;
  bool isThere_ = false;

  std::array<Shade, 4> shades_{
      Shade{this, isLooking_}, {this, isLooking_}, {this, isLooking_}, {this, isLooking_}};
  Shade glass_{this, isLooking_};  // over what is lit, and can't be pressed now
  TrainingSlider slider_{this};
  AnimTrail light_{this};
  Hint hint_{this};
  PointingHand hand_{this};
  ToBeRead shown_{&light_, ToBeRead::guide}, said_{&hint_, ToBeRead::guide},
      speaker_{&hint_.speaker, ToBeRead::guide};
};
