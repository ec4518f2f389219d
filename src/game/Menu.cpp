/*
 * Turns a table of destinations into the buttons of the main screen. The constructor makes a
 * hidden button for each row and hangs on it what the row asks for: a dot, a shaking picture, a
 * countdown. From then on a button and its row share an index, by which update() shows and enables
 * the buttons and arrange() places them. A press runs the row's errand if that is due, else it
 * opens the panel.
 */
#include "game/Menu.h"

#include "battle/BattleRules.h"
#include "social/CtlShareUI.h"
#include "social/ReviewOffer.h"
#include "social/TranslationOffer.h"
#include "storage/Database.h"
#include "ui/Badge.h"
#include "ui/Countdown.h"
#include "ui/Landmark.h"
#include "ui/Shaking.h"

// Declarations are enough: panelKey needs only the type's name, so the menu doesn't depend on the
// panels' headers.
class CtlBattleEntranceUI;
class CtlCasinoUI;
class CtlChatUI;
class CtlCouncilUI;
class CtlGuideUI;
class CtlInventoryUI;
class CtlKingAdvantageUI2;
class CtlKingChestUI;
class CtlMessageUI;
class CtlMissionUI;
class CtlRankUI;
class CtlShopUI;

namespace {

// What takes the press of a button while it is due.
struct Errand {
  // Null in a row without an errand, so it is tested before each call.
  bool (*isDue)(const DataEngine&) = nullptr;
  Routine (*run)(UIEngine&) = nullptr;
};

struct Way {
  enum Place { left, right, above, between } place;  // `above` the right corner
  std::string name;                                  // the key of its caption, and its picture
  PanelKey panel;                                    // it can't be used before somebody has added this one
  bool (*hasNews)(const Badges&) = nullptr;          // lights a dot on it
  std::string_view unlock = {};  // the setting that names the palace level from which on it is there
  Refusal (*whyNot)(const DataEngine&) = nullptr;  // answers the press
  Errand first = {};
  std::string_view picture = {};           // of its own, which shakes while there is news
  Value (*until)(FieldView db) = nullptr;  // the moment to which it counts down
};

const std::vector<Way>& ways() {
  using enum Way::Place;
  // Made once and never changed, since the buttons keep references to their rows. The rows marked
  // `between` stand on the screen from left to right in this order.
  static const std::vector<Way> kWays{
      {left,
       "BtnBattle",
       panelKey<CtlBattleEntranceUI>(),
       nullptr,
       "",
       [](const DataEngine& i) { return i.battle.attacks.whyNotEnter(); },
       {isTranslationReady, offerTranslation}},
      {right, "BtnShop", panelKey<CtlShopUI>()},
      {above, "Setting", panelKey<CtlGuideUI>()},
      {.place = between,
       .name = "BtnMission",
       .panel = panelKey<CtlMissionUI>(),
       .hasNews = [](const Badges& b) { return b.newTaskDone; }},
      {.place = between,
       .name = "BtnInventory",
       .panel = panelKey<CtlInventoryUI>(),
       .hasNews = [](const Badges& b) { return b.newInventoryAdded; }},
      {between, "BtnMajesty", panelKey<CtlKingAdvantageUI2>(), nullptr, "kingshipUnlockPalaceLv"},
      {.place = between,
       .name = "BtnChest",
       .panel = panelKey<CtlKingChestUI>(),
       .hasNews = [](const Badges& b) { return b.newChestAdded || b.isChestReadyToOpen; },
       .picture = "TreasureChest"},
      {.place = between,
       .name = "BtnCouncil",
       .panel = panelKey<CtlCouncilUI>(),
       .until = [](FieldView db) { return db["councils"]["nextElection"].GetNumber(); }},
      {between, "BtnCasino", panelKey<CtlCasinoUI>(), nullptr, "casinoUnlockPalaceLv"},
      {.place = between,
       .name = "BtnRank",
       .panel = panelKey<CtlRankUI>(),
       .first = {isReviewDue, askForReview}},
      {between, "BtnMsg", panelKey<CtlMessageUI>(),
       [](const Badges& b) { return b.newMsgReceieved || b.newAttackReport || b.newDefenseReport; }},
      {.place = between,
       .name = "Chat",
       .panel = panelKey<CtlChatUI>(),
       .hasNews = [](const Badges& b) { return b.newBroChatReceived; },
       .first = {isShareDue, offerToShare}},
  };
  return kWays;
}

constexpr float kLarge = 96, kSmall = 76;

Colour colourOf(Way::Place place) {
  return place == Way::left ? look::danger : place == Way::right ? look::yes : look::nightLight;
}

// Lies on the upper edge of its button.
class TimeLeft : public Piece {
 public:
  // On a button 76 wide this is 76 + 28 = 104 wide and starts at -14, so it juts out by 14 on both
  // sides.
  TimeLeft(Parent parent, Value (*until)(FieldView db))
      : Piece(parent, {-14, -12, kSmall + 28, 22}), until_(until) {}

 protected:
  void update() override {
    Value moment = until_(i.d.db);
    // A moment that equals the server's time is over already. draw() asks the same switch, so the
    // plate goes with the digits.
    left_.show(moment > i.d.serverTime);
    left_.until(moment);
  }
  void draw(Canvas& canvas) override {
    if (left_.on()) look::plate(canvas, box().size());
  }

 private:
  Value (*until_)(FieldView db);
  Countdown left_{this, Countdown::readable, Place::inside({2, 0, 2, 0}),
                  look::centred({.size = look::smallest, .colour = look::inkOnDark})};
};

}  // namespace

Menu::Menu(Parent parent, Place place) : Piece(parent, place) {
  for (const Way& way : ways()) {
    auto press = [this, &way] {
      if (way.first.isDue && way.first.isDue(i)) return start(way.first.run(u));
      u.open(way.panel);
    };
    bool isLarge = way.place == Way::left || way.place == Way::right;
    // The corners get 96 x 96, the one above 96 x 76, those between 76 x 76. arrange() may widen
    // them later, but keeps these heights.
    Box size{0, 0, way.place == Way::between ? kSmall : kLarge, isLarge ? kLarge : kSmall};
    // Hidden until update() has compared the palace level, so a locked button doesn't appear for a
    // moment.
    auto& button = makeHidden<MenuButton>(way.name, press, size, colourOf(way.place));
    // Calls the row's function without a test. It is handed on only where the row has a picture or
    // hasNews, so a row with a picture must have hasNews as well.
    auto hasNews = [this, &way] { return way.hasNews(i.badges); };
    if (!way.picture.empty()) {
      button.picture = way.picture;
      button.make<Shaking>(hasNews);
    } else if (way.hasNews) {
      button.make<Badge>(hasNews);
    }
    if (way.until) button.make<TimeLeft>(way.until);
    button.make<Landmark>(way.name);
    buttons_.push_back(&button);
  }
}

void Menu::update() {
  FieldView palaceLv = i.d.db["buildings"]["palaceLv"], unlock = i.d.db["gameSettings"]["pvpControl"];
  for (size_t n = 0; n < buttons_.size(); ++n) {
    const Way& way = ways()[n];
    // What has once been unlocked stays.
    if (way.unlock.empty() || palaceLv.GetNumber() >= unlock[way.unlock].GetNumber()) buttons_[n]->show();
    // A due errand makes the button usable even if the panel hasn't been added, because the press
    // then goes to the errand.
    buttons_[n]->setUsable(u.has(way.panel) || (way.first.isDue && way.first.isDue(i)),
                           way.whyNot ? way.whyNot(i) : Refusal());
  }
}

void Menu::arrange() {
  Size size = boxNow().size();
  auto isBetween = [](const Way& way) { return way.place == Way::between; };
  float count = 0;
  // Locked buttons don't count, so the others close up.
  for (size_t n = 0; n < buttons_.size(); ++n) count += isBetween(ways()[n]) && buttons_[n]->on();
  const float width = kSmall * widening(), large = kLarge * widening();
  // The free width is shared among the gaps, one more than there are buttons, as both ends need
  // one. With a width of 1000, no widening and all nine shown: 1000 - 192 - 684 = 124, and 124 /
  // 10 = 12.4, unless look::gap is smaller. On a narrow screen the gap turns negative and the
  // buttons overlap.
  float free = size.w - 2 * large - count * width, gap = std::min(look::gap, free / (count + 1));
  // Centres the row. The last button has no gap after it, so one is added back: with 12.4 from
  // above, x = (1000 - 795.6 + 12.4) / 2 = 108.4, one gap beside the left corner.
  float x = (size.w - count * (width + gap) + gap) / 2, corner = size.h - kLarge;
  for (size_t n = 0; n < buttons_.size(); ++n) {
    MenuButton& button = *buttons_[n];
    switch (ways()[n].place) {
      case Way::left:
        giveBox(button, {0, corner, large, kLarge});
        break;
      case Way::right:
        giveBox(button, {size.w - large, corner, large, kLarge});
        break;
      case Way::above:
        giveBox(button, {size.w - large, corner - look::gap - kSmall, large, kSmall});
        break;
      case Way::between:
        // A hidden button must not move x, as it wasn't counted above either.
        if (!button.on()) break;
        giveBox(button, {x, size.h - kSmall, width, kSmall});
        x += width + gap;
    }
  }
}
