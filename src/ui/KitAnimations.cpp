// What moves by itself or is heard, on the sheet of the kit.
#include "engine/AnimColorSin.h"
#include "engine/AnimFadeOut.h"
#include "engine/AnimFlipEffect.h"
#include "engine/AnimFootprints.h"
#include "engine/AnimRandomTree.h"
#include "engine/AnimTouchPoint.h"
#include "engine/AnimTrail.h"
#include "engine/AnimWait.h"
#include "engine/Button.h"
#include "ui/AnimGemBubble.h"
#include "ui/AnimWelcome.h"
#include "ui/CtlAudio.h"
#include "ui/CtlProtraitMask.h"
#include "ui/Every.h"
#include "ui/Hint.h"
#include "ui/ImageVeticalAnim.h"
#include "ui/KEBParticleSpark.h"
#include "ui/KitSheet.h"
#include "ui/PointingHand.h"
#include "ui/ScrollRectAutoPlay.h"
#include "ui/Strike.h"
#include "ui/TextAutoPlay.h"
#include "ui/Ticker.h"

namespace {

class Ground : public Layer {
 public:
  explicit Ground(Parent parent) : Layer(parent, view) {}
  Camera view{480};

 protected:
  void draw(Canvas& canvas) override { canvas.picture("ground", {0, 0, box().w, box().h}); }
};

// What leads a new player: a light around a button, words about it, and a hand that presses or drags.
class Led : public Node {
 public:
  Led(Parent parent, bool drags) : Node(parent), drags_(drags) {
    hint_.set("LocationHint"_t, "NextBtn"_t, {});
    hint_.show();
  }

 protected:
  void onFrame(float) override {
    // Asked for again on each frame, so the hint and the hand stay with the button if the layout
    // moves it.
    Box there = button_.rect();
    hint_.standBeside(there);
    // A drag runs from the button's centre one button width to the right: with a width of 200 it
    // ends 100 beyond the right edge. Without drags_ the hand gets a single point and this goes
    // unused.
    Point way{there.w, 0};
    drags_ ? hand_.point(there.centre(), there.centre() + way) : hand_.point(there.centre());
  }

 private:
  const bool drags_;
  // Has to be declared ahead of light_, which takes it as parent, because members are built in the
  // order of their declaration.
  Button button_{this, "BtnLogin"_t, {}, Place::inside().middle({200, 80})};
  AnimTrail light_{&button_};
  Hint hint_{this};
  PointingHand hand_{this};
};

}  // namespace

void KitSheet::showAnimations() {
  Node& on = add("AnimColorSin, AnimFadeOut, AnimGemBubble", 76, true);
  auto& strip = on.make<Node>(Box{0, 20, 136, 40});
  strip.make<Text>("ForeignMinistry"_t, Box{0, 0, 136, 40}, look::onDark);
  strip.make<AnimColorSin>(AnimColorSin::Parts{.r = false}).allowAnim = true;

  auto& vip = on.make<Node>(Box{152, 20, 136, 40});
  vip.make<Image>("medal", Box{0, 0, 40, 40});
  vip.make<Text>("VIP Lv. 7", Box{44, 0, 92, 40}, look::onDark);
  vip.make<AnimFadeOut>();
  // The callback keeps a reference to vip and shows that same node again, so vip must live as long
  // as the timer; both hang from on.
  on.make<Every>(4, [&vip] { vip.show(); });

  auto& gems = on.make<AnimGemBubble>(Box{330, 44, 84, 36});
  on.make<Every>(1.2, [&gems] { gems.rise(); });

  Node& more = add("AnimFlipEffect, AnimTouchPoint, AnimTrail, AnimWait", 96, true);
  auto& card = more.make<Node>(Box{0, 0, 96, 96});
  auto& front = card.make<Image>("TreasureChest", Box{0, 0, 96, 96});
  auto& back = card.make<Image>("ChestGem", Box{0, 0, 96, 96});
  auto& flip = card.make<AnimFlipEffect>(front, back);
  more.make<Every>(1.9, [&flip, isBack = true]() mutable {
    // Turned before it is used, so the starting value of true gives flipToFront() on the first run
    // and flipToBack() on the second. The flag lives inside the lambda, which must be mutable to
    // change it.
    isBack = !isBack;
    isBack ? flip.flipToBack() : flip.flipToFront();
  });
  more.make<AnimTouchPoint>(Box{132, 32, 32, 32});
  more.make<Button>("Sure"_t, Button::Action(), Box{196, 20, 88, look::touch}, look::yes).make<AnimTrail>();
  more.make<AnimWait>(Box{300, 18, 60, 60});
  more.make<AnimWait>(Box{364, 18, 60, 60}).isSpotMove = true;
}

void KitSheet::showGround() {
  Node& on = add("AnimFootprints, AnimRandomTree, AnimWelcome, Strike", 286);
  auto& city = screen(on, 0, 0).make<Ground>();
  city.make<AnimRandomTree>(Size{1440, 960}, std::vector<std::string>{"tree1", "tree2", "tree3"});
  auto& walked = screen(on, 1, 0).make<Ground>();
  walked.view.halfHeight = 100;
  auto& walks = walked.make<AnimFootprints>(Size{300, 200}, "footprint");
  walks.minInterval = walks.randomInterval = 1;

  auto& greeted = screen(on, 0, 1).make<Ground>();
  greeted.make<Every>(7, [&greeted] { greeted.make<AnimWelcome>(Box{224, 192, 512, 256}); });
  auto& struck = screen(on, 1, 1).make<Ground>();
  struck.make<Every>(5, [&struck, isAura = true]() mutable {
    // As with the card in showAnimations(), the flag turns before its use: the first strike is
    // redBlast, the second greenAura.
    isAura = !isAura;
    struck.make<Strike>(std::vector{&struck.view}, Point{120, 60},
                        Strike::Arms{.explosion = isAura ? "greenAura" : "redBlast"});
  });
}

void KitSheet::showGuide() {
  Node& on = add("Hint, PointingHand", 140);
  screen(on, 0, 0).make<Led>(false);
  screen(on, 1, 0).make<Led>(true);
}

void KitSheet::showMoving() {
  Node& on = add("TextAutoPlay, Ticker, ScrollRectAutoPlay", 196, true);
  on.make<TextAutoPlay>("Quote20"_t, Box{0, 0, kWidth, 30}).speed = 60;
  auto& ticker = on.make<Ticker>(Box{0, 46, kWidth, 34}, Ticker::Rules{.canBeSwitchedOff = true});
  ticker.toast(text("Quote2"), "Quote2", TextAutoPlay::endless);
  auto& carousel = on.make<ScrollRectAutoPlay>(Box{0, 100, kWidth, 96});
  carousel.cycleTime = 2;
  // The texts are exactly as large as the carousel, so without spacing they start at whole
  // multiples of its size and one fills the view at a time.
  carousel.content.spacing = 0;
  for (const char* key : {"Quote1", "Quote3", "Quote5"})
    carousel.content.make<Text>(Words::key(key), Box{0, 0, kWidth, 96}, look::centred(look::onDark));
}

void KitSheet::showSound() {
  Node& on = add("BtnMute, BtnMusic, CtlAudio", 2 * look::line + look::gap);
  on.make<BtnMute>(Box{0, 0, look::line, look::line});
  on.make<BtnMusic>(Box{0, look::line + look::gap, 240, look::line});
  float x = look::line + look::gap;
  // std::function calls a member function pointer with the CtlAudio as its object, so the first
  // three need no lambda; select() does, since it takes an argument as well.
  for (auto [picture, play] : std::vector<std::pair<const char*, std::function<void(CtlAudio&)>>>{
           {"ChestGold", &CtlAudio::chestOpen},
           {"BtnCouncil", &CtlAudio::councilOpen},
           {"BtnBattle", &CtlAudio::battleChoiceUI},
           {"barrack2", [](CtlAudio& audio) { audio.select("sel_barracks"); }}}) {
    // play is copied into the callback because the loop's variable is gone by the time the button
    // is pressed.
    on.make<Button>(
          "", [this, play = play] { play(u.ctlAudio); }, Box{x, 0, look::line, look::line})
        .picture = picture;
    x += look::line + look::gap;
  }
}

void KitSheet::showEffects() {
  Node& on = add("ImageVeticalAnim, KEBParticleSpark, CtlProtraitMask", 128, true);
  on.make<ImageVeticalAnim>("BtnBattle", Box{0, 16, 96, 96});
  auto& sparks = on.make<KEBParticleSpark>(Box{110, 0, 200, 128});
  sparks.start([&sparks]() -> Routine {
    while (true) {
      // Set again in each round because onShown() clears it and solid() answers with it, so
      // presses are taken again from the next round on. The burst goes to the middle of the 200 by
      // 128 box.
      sparks.allowClick = true;
      sparks.burst({100, 64});
      co_await seconds(0.7f);
    }
  });
  // Made under u.guidance, not under the sheet, so its life isn't tied to the node on; the button
  // here merely calls share() on it.
  auto& mask = u.guidance.make<CtlProtraitMask>();
  on.make<Button>(
        "", [&mask] { mask.share(); }, Box{340, 32, look::line, look::line})
      .picture = "arrow";
}
