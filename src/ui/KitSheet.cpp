/*
 * Builds one long scrolling page of interface samples in two columns and can save it as a single
 * picture. The constructor runs the show methods in a fixed order; they ask add() for a titled
 * sheet and hang their pieces on the node it returns, while screen() gives a scaled-down full-size
 * area to pieces that fill the screen. columns_ remembers how far both columns are filled, so the
 * order of the calls decides where a sheet lands, and the board gets its height after the last of
 * them. savePng() then scrolls the finished page and joins what it sees.
 */
#include "ui/KitSheet.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "engine/Platform.h"
#include "engine/Png.h"
#include "engine/RowList.h"
#include "engine/Slider.h"
#include "storage/Database.h"
#include "ui/Badge.h"
#include "ui/Bar.h"
#include "ui/BrotherhoodView.h"
#include "ui/CensoredField.h"
#include "ui/Countdown.h"
#include "ui/CtlWaitUI.h"
#include "ui/EndScreen.h"
#include "ui/GroupLine.h"
#include "ui/IconAmount.h"
#include "ui/ListRow.h"
#include "ui/Lock.h"
#include "ui/LongText.h"
#include "ui/Panel.h"
#include "ui/PlayerLine.h"
#include "ui/PriceButton.h"
#include "ui/Question.h"
#include "ui/RankList.h"
#include "ui/Requirement.h"
#include "ui/Shaking.h"
#include "ui/TabView.h"
#include "ui/ToastMsg.h"
#include "ui/ToastMsgFast.h"
#include "ui/Usable.h"
#include "ui/WorkLeft.h"

namespace {

constexpr float kPadding = 16, kTitle = 40, kBetweenPieces = 16;

// Three cases for whatever shows a player: one with all that the samples use, one without an
// emblem whose name holds a colour tag and a bracketed number, and one with nothing but a name.
const PlayerLine::Player kPlayers[] = {
    {.nation = "FR", .name = "Ysabeau", .brotherhood = "Compagnons du Mur", .emblem = "medal", .vip = 7},
    {.nation = "JP", .name = "<color=#ff0000>Kenji[2]", .brotherhood = "城壁", .vip = 3},
    {.nation = "", .name = "Guest 4711"},
};

// The ground and title of one sample. dark chooses both the title's style and the ground that
// draw() paints, so the two must change together to keep the title readable.
class Sheet : public Node {
 public:
  Sheet(Parent parent, Box place, const char* title, bool dark)
      : Node(parent, place),
        dark_(dark),
        title_(this, title, {kPadding, 8, place.w - 2 * kPadding, 28},
               dark ? look::in(look::accent, look::heading) : look::heading) {}

 protected:
  void draw(Canvas& canvas) override {
    Size size = box().size();
    dark_ ? look::plate(canvas, size) : look::sheet(canvas, size);
  }

 private:
  bool dark_;
  Text title_;
};

// The edge of a small screen. It clips because the nodes put inside are laid out for the full
// screen, and what they paint beyond it would run into the neighbour 8 away.
class Frame : public Node {
 public:
  using Node::Node;
  bool clips() const override { return true; }

 protected:
  void draw(Canvas& canvas) override { canvas.box({0, 0, box().w, box().h}, look::nightLight); }
  void drawOver(Canvas& canvas) override { canvas.frame({0, 0, box().w, box().h}, look::edge, 1); }
};

class MemberRow : public ListRow {
 public:
  using ListRow::ListRow;
  // Content comes in here rather than at construction, so a list can give a row that it already
  // has another player; showLists() also passes an empty Player.
  void bind(const PlayerLine::Player& player) { player_.set(player); }

 private:
  PlayerLine player_{this, {12, 6, 270, 52}};
  Button invite_{this, "Exit"_t, {}, {292, 4, 124, look::touch}};
};

class Cell : public Button {
 public:
  using Button::Button;
  void bind(const char* name) { picture = name; }
};

class SamplePanel : public Panel {
 public:
  explicit SamplePanel(UIEngine& u) : Panel(u, "UpgradeNoticeTitle"_t) {}

 private:
  Text notice_{this, "UpgradeNotice"_t, {24, 76, 852, 70}};
  RowList<MemberRow> members_{this, {24, 160, 430, 350}};
  // Declared after members_, which its callback fills, so the list exists before the timer can
  // run.
  Every tick_{this, 10, [this] {
                members_.fill(kPlayers, [](MemberRow& row, const auto& player) { row.bind(player); });
              }};
};

}  // namespace

// add() puts a sheet in whichever column is shorter at that moment, so a method inserted or moved
// in this list can shift the sheets after it to the other column. The board is sized after the
// loop because columns_ has its final values only then: columns filled to 5000 and 5200 give a
// height of 5216, with the usual gap below the longer one.
KitSheet::KitSheet(UIEngine& engine) : Screen(engine) {
  // clang-format off
  for (auto show : {
           &KitSheet::showTexts,
           &KitSheet::showButtons,
           &KitSheet::showUsable,
           &KitSheet::showFields,
           &KitSheet::showTabs,
           &KitSheet::showLists,
           &KitSheet::showBars,
           &KitSheet::showPlayers,
           &KitSheet::showRanks,
           &KitSheet::showCosts,
           &KitSheet::showUnits,
           &KitSheet::showGoods,
           &KitSheet::showCards,
           &KitSheet::showPickers,
           &KitSheet::showSheets,
           &KitSheet::showTimes,
           &KitSheet::showNumbers,
           &KitSheet::showBadges,
           &KitSheet::showLocks,
           &KitSheet::showMoving,
           &KitSheet::showSound,
           &KitSheet::showMessages,
           &KitSheet::showEffects,
           &KitSheet::showAnimations,
           &KitSheet::showGround,
           &KitSheet::showGuide,
           &KitSheet::showScreens,
       })
    (this->*show)();
  // clang-format on
  board_.place(0, 0, Canvas::least.w, std::max(columns_[0], columns_[1]) + kBetweenPieces);
}

Node& KitSheet::add(const char* title, float height, bool dark) {
  // The comparison gives 0 or 1, and a tie goes to the left. The first sheet, 390 high inside,
  // starts at 16 and fills column 0 to 462; the second, with 352, goes right and fills column 1 to
  // 424. As 424 is less than 462, the third goes right as well, from 440 on.
  size_t column = columns_[1] < columns_[0];
  float& top = columns_[column];
  // A sheet is 424 + 2 * 16 = 456 wide, so the columns begin at 16 and 488 and the right one ends
  // at 944. The title and the lower padding are added to the height here, so callers count just
  // their own content.
  Box place{kBetweenPieces + static_cast<float>(column) * (kWidth + 2 * kPadding + kBetweenPieces),
            top + kBetweenPieces, kWidth + 2 * kPadding, kTitle + height + kPadding};
  // top refers into columns_, so this moves the column on for the next call. It must come after
  // place, which still needs the old value.
  top = place.bottom();
  auto& sheet = board_.make<Sheet>(place, title, dark);
  // The caller gets a node below the title and inside the padding, so its pieces count from (0, 0)
  // and have kWidth to fill.
  return sheet.make<Node>(Box{kPadding, kTitle, kWidth, height});
}

Node& KitSheet::screen(Node& on, int column, int row) {
  constexpr float kSmall = 208, kScale = kSmall / Canvas::least.w, kHigh = kScale * Canvas::least.h;
  // Two columns fit exactly: the second starts at 208 + 8 = 216 and ends at 424, which is kWidth.
  // A third would leave the sheet.
  auto& frame = on.make<Frame>(
      Box{static_cast<float>(column) * (kSmall + 8), static_cast<float>(row) * (kHigh + 8), kSmall, kHigh});
  // Keeps the full size and shrinks by its pose, so pieces inside use the coordinates of a real
  // screen. The offset puts its centre on the frame's centre, which the scaling leaves in place: a
  // width of 960 would start at -376, have its centre at 104 and, once scaled to 208, reach from 0
  // to 208.
  auto& small = frame.make<Node>(
      Box{(kSmall - Canvas::least.w) / 2, (kHigh - Canvas::least.h) / 2, Canvas::least.w, Canvas::least.h});
  small.pose.scale = kScale;
  return small;
}

void KitSheet::draw(Canvas& canvas) { canvas.box({0, 0, box().w, box().h}, look::nightLight); }

// --- The pieces

void KitSheet::showTexts() {
  // The height has to reach the lowest piece, since add() starts the next sheet from it: the
  // LongTexts begin at 306 and are 84 high, which makes 390.
  Node& on = add("Text, LongText", 390);
  on.make<Text>("BtnLogin"_t, Box{0, 0, 200, 28});
  on.make<Text>("BtnLogin"_t, Box{210, 0, 200, 28}, look::small);
  on.make<Text>(getRedText("-1,500") + "  " + getGreenText("+1,500"), Box{0, 32, 200, 28});
  // Given a function instead of a finished string, so the number can follow serverTime.
  on.make<Text>([this] { return getNumberText(i.d.serverTime, i.lng); }, Box{210, 32, 200, 28}, look::small);
  on.make<Text>("LocationHint"_t, Box{0, 66, 200, 84});                 // its lines fit
  on.make<Text>("LocationHint"_t, Box{210, 66, 200, 64}, look::small);  // its letters get smaller
  on.make<Text>("ClientVersionError"_t, Box{0, 156, 130, 22});          // its end is missing
  on.make<Text>("UpgradeNotice"_t, Box{0, 184, kWidth, 84}, look::centred(look::body));
  on.make<Text>(plain("<color=#ff0000>as typed</color> [1]"), Box{0, 272, kWidth, 28}, look::small);
  on.make<LongText>(Box{0, 306, 200, 84}, "LocationHint"_t);
  on.make<LongText>(Box{210, 306, 200, 84}, "BtnLogin"_t);
}

void KitSheet::showButtons() {
  Node& on = add("Button, PriceButton", 352);
  on.make<Button>("BtnRegister"_t, Button::Action(), Box{0, 0, 208, look::line}, look::yes);
  on.make<Button>("BtnLogin"_t, Button::Action(), Box{216, 0, 208, look::line});
  on.make<Button>("Logout"_t, Button::Action(), Box{0, 72, 208, look::line}, look::danger);
  on.make<Button>("SwitchAccount"_t, Button::Action(), Box{216, 72, 208, look::line}).picture = "BtnRegister";
  float x = 0;
  for (const char* picture : {"BtnMsg", "BtnShop", "Setting"}) {
    on.make<Button>("", Button::Action(), Box{x, 144, look::line, look::line}).picture = picture;
    x += look::line + look::gap;
  }
  // x still points behind the three buttons of the loop, so this one becomes the fourth in their
  // row.
  auto& bare = on.make<Button>("", Button::Action(), Box{x, 144, look::line, look::line}, colours::clear);
  bare.picture = "BtnMajesty";
  on.make<PriceButton>("BtnMatch"_t, Button::Action(), Box{0, 216, 208, look::line})
      .setPrice({{good::timeSand, 750}});
  auto& tooMuch = on.make<PriceButton>("Create"_t, Button::Action(), Box{216, 216, 208, look::line});
  tooMuch.setPrice({{good::money, 10'000}});
  tooMuch.setInteractable(false);
  auto& inTime =
      on.make<PriceButton>("BtnAttack"_t, Button::Action(), Box{0, 288, 208, look::line}, look::danger);
  inTime.setPrice({{good::timeSand, 435}});
  // A finished string, so it stays at 58 minutes; Countdown is the piece that takes a moment in
  // time.
  inTime.setTimeLeft(getReadableCountdownText(58 * kMinute, i.lng));
}

void KitSheet::showUsable() {
  Node& on = add("setUsable", 208);
  on.make<Button>("BtnLogin"_t, Button::Action(), Box{0, 0, 208, look::line}).setInteractable(false);
  auto& answers = on.make<Button>("BtnRegister"_t, Button::Action(), Box{216, 0, 208, look::line}, look::yes);
  setUsable(answers, Refusal{.reason = Refusal::locked, .key = "EnableLocationHint"});
  for (bool usable : {true, false}) {
    float x = usable ? 0 : 216;
    auto& tile = on.make<Button>("", Button::Action(), Box{x, 72, 136, 136}, look::row);
    tile.make<Image>("palace3", Box{18, 10, 100, 100});
    tile.make<Text>("12,000", Box{8, 104, 120, 24}, look::centred(look::small));
    // The cast has the tile treated as a plain Node with a yes or no, like the Image after it, and
    // not as a Button that takes a Refusal, like the one above.
    setUsable(static_cast<Node&>(tile), usable);
    setUsable(on.make<Image>("ChestGem", Box{x + 144, 72, 64, 64}), usable);
  }
}

void KitSheet::showFields() {
  Node& on = add("CensoredField, Slider", 184);
  on.make<CensoredField>("NameHint"_t, Box{0, 0, 208, look::touch}, size_t{18}, "MaxUsername"_t);
  on.make<CensoredField>("NameHint"_t, Box{216, 0, 208, look::touch}).set("Ysabeau");
  auto& secret = on.make<CensoredField>("PwdHint"_t, Box{0, 64, 208, look::touch});
  secret.hiddenLetters = true;
  secret.set("secret");
  auto& off = on.make<CensoredField>("PwdHint"_t, Box{216, 64, 208, look::touch});
  off.setInteractable(false);
  off.set("Ysabeau");
  on.make<Slider>([](float) {}, Box{0, 128, 208, look::touch}).set(0.4f);
  auto& still = on.make<Slider>([](float) {}, Box{216, 128, 208, look::touch});
  still.set(0.8f);
  still.setInteractable(false);
}

void KitSheet::showTabs() {
  Node& on = add("TabView", 170);
  auto& tabs = on.make<TabView>(Box{0, 0, kWidth, 170});
  tabs.page("LanguageSetting"_t).make<Text>("LocationHint"_t, Box{0, 0, kWidth, 90});
  tabs.page("NameTitle"_t).make<Text>("UpgradeNotice"_t, Box{0, 0, kWidth, 90});
  // Left without content because its tab is locked below. The page has to be made first, as tab()
  // looks it up by the same key.
  tabs.page("BtnLogin"_t);
  tabs.action("Exit"_t, [this] { u.toast(text("GotLocationHint"), "green"); });
  setUsable(tabs.tab("BtnLogin"), Refusal{.reason = Refusal::locked, .key = "EnableLocationHint"});
}

void KitSheet::showLists() {
  Node& on = add("RowList", 420);
  auto& members = on.make<RowList<MemberRow>>(Box{0, 0, kWidth, 208});
  // The three players come first, then upTo() gives the remaining rows, up to 12, an empty player,
  // so the list is longer than its 208 can show at once.
  members.fill([](auto& rows) {
    rows.each(kPlayers, [](MemberRow& row, const auto& player) { row.bind(player); });
    rows.upTo(12, [](MemberRow& row) { row.bind({}); });
  });
  auto& empty = on.make<RowList<MemberRow>>(Box{0, 216, 208, 60});
  empty.whenEmpty.set("NationTitle"_t);
  // With a count of 0 there is no row to bind, so the function can stay empty and the text in
  // whenEmpty has its use.
  empty.fill(0, [](MemberRow&, int) {});
  constexpr std::array goods{"icon_money", "IconMaterial", "Hourglass", "iconCiv",
                             "iconGem",    "medal",        "Honor",     "stamina"};
  auto bind = [](Cell& cell, const char* name) { cell.bind(name); };
  auto& across = on.make<RowList<Cell>>(Box{216, 216, 208, look::line}, Stack::across);
  // Replaces how the list makes a cell, so it has to be set before fill() asks for the first one.
  across.make = [](Node& list) -> Cell& {
    return list.makeHidden<Cell>("", Button::Action(), Box{0, 0, look::line, 0});
  };
  across.fill(goods, bind);
  on.make<RowList<Cell>>(Box{0, 284, kWidth, 136}, Size{look::line, look::line}).fill(goods, bind);
}

void KitSheet::showBars() {
  Node& on = add("Bar", 96);
  float y = 0;
  // The edge cases of a share: 0 of 0, where a plain division would fail, 400 of 1000, and 1700 of
  // 1000, which is more than full. The first pair names the type for the whole list.
  for (auto [amount, most] : {std::pair<Value, Value>{0, 0}, {400, 1000}, {1700, 1000}}) {
    on.make<Bar>(Box{0, y, 200, 24}).set(amount, most);
    auto& named = on.make<Bar>(Box{216, y, 208, 24}, look::yes.towards(colours::white, 0.35f));
    named.set(amount, most);
    // The label is written from the raw amounts, so the overfull bar still tells 1700 of 1000.
    named.label.set(getNumberText(amount, i.lng) + " / " + getNumberText(most, i.lng));
    y += 34;
  }
}

void KitSheet::showPlayers() {
  Node& whole = add("BrotherhoodView", 72);
  whole.make<BrotherhoodView>(Box{0, 0, kWidth, 72})
      .set(BSONObject{{"brotherhoodName", "Gatekeepers"},
                      {"brotherhoodIcon", "bro1"},
                      {"brotherhoodNation", "FR"},
                      {"lv", 3},
                      {"gloryMedals", 12'400}});
  Node& groups = add("GroupLine, IconAmount", 138);
  groups.make<GroupLine>(Box{0, 0, kWidth, 36}).setNation("FR");
  groups.make<GroupLine>(Box{0, 42, kWidth, 36}).set({"JP", "城壁", "medal"});
  groups.make<IconAmount>("iconGem", Box{0, 94, 120, 32}, look::heading).set(1240);
  groups.make<IconAmount>("iconHouse", Box{132, 94, 140, 32}).set("10/100");
  groups.make<IconAmount>("IconDamage", Box{290, 98, 130, 24}, look::small).set("320" + getRedText(" +9"));
  for (bool dark : {false, true}) {
    // The light sheet is higher because it alone gets the single line at the end: three lines of
    // 58 bring y to 174, and 78 more make 252. The dark one needs 2 * 58 + 36 = 152 of its 168.
    Node& on = add("PlayerLine", dark ? 168 : 252, dark);
    float y = 0;
    for (auto& player : kPlayers) {
      auto& line =
          on.make<PlayerLine>(Box{0, y, kWidth, dark ? 36.f : 52.f}, dark ? look::inkOnDark : look::ink);
      line.dashes = !dark;
      line.set(player);
      y += 58;
    }
    if (dark) continue;
    auto& single = on.make<PlayerLine>(Box{0, y, kWidth, 78});
    single.tellsNation = true;
    single.set(kPlayers[0]);
  }
}

void KitSheet::showRanks() {
  Node& on = add("RankList", 348);
  // fill() wants a function that turns an item into an Entry; the items here are entries already,
  // so it hands them back as they are.
  auto copy = [](const RankList::Entry& entry) { return entry; };
  const RankList::Entry players[] = {{.place = 1, .who = kPlayers[0], .number = 12'400},
                                     {.place = 2, .who = kPlayers[1], .number = 960, .isOwn = true}};
  on.make<RankList>(Box{0, 0, kWidth, 170}, RankList::Columns{.who = "PlayerName"_t, .number = "Honor"_t})
      .fill(players, copy);
  const RankList::Entry nations[] = {
      {.place = 99, .who = GroupLine::Brotherhood{.nation = "FR"}, .pays = {{&good::gem, "", 16}}},
      {.place = 100,
       .who = GroupLine::Brotherhood{.nation = "JP"},
       .pays = {{&good::arenaCoin, "", 75}, {&good::gem, "", 15}}}};
  on.make<RankList>(Box{0, 178, kWidth, 170}, RankList::Columns{.who = "Brotherhood"_t, .pays = "Rewards"_t})
      .fill(nations, copy);
}

void KitSheet::showCosts() {
  Node& on = add("Requirement, CostView", 392);
  // Mixes plain amounts with the odd ones: a level of 0, a cost that is unknown, and costs that
  // carry an id besides their number, such as Swordsman with 3.
  on.make<CostView>(Stack::down, Box{0, 0, 296, 288})
      .set({{good::material, 1200},
            {good::palaceLevel, 0},
            {good::playerLevel, 7},
            {good::civilization, "2", 1},
            {good::unitStar, "Swordsman", 3},
            {good::gem, Cost::unknown}},
           {{good::material, 1500}});
  on.make<CostView>(Stack::down, Box{312, 0, 112, 288}).set({{good::money, 0}, {good::timeSand, 250}});
  auto& training = on.make<CostView>(Stack::across, Box{0, 300, kWidth, 44});
  training.set({{good::money, 5500}, {good::timeSand, 0}, {good::population, 50}}, {{good::timeSand, 1550}});
  on.make<CostView>(Stack::down, Box{0, 348, 296, 44}).set({{good::buildingLevel, "Intelligence", 3}});
}

void KitSheet::showTimes() {
  Node& on = add("Countdown, WorkLeft", 192);
  // Read once, so the twelve countdowns are all measured from the same moment.
  Value now = i.d.serverTime;
  float y = 0;
  for (auto format : {Countdown::clock, Countdown::readable, Countdown::length, Countdown::ago}) {
    float x = 0;
    // One span each of minutes, hours and days, so the four formats can be compared across sizes.
    // Three columns 142 apart end at 284 + 136 = 420, just inside kWidth.
    for (Value span : {kMinute + 35'250, 3 * kHour + 25 * kMinute + 7000, 2 * kDay + 5 * kHour}) {
      auto& left = on.make<Countdown>(format, Box{x, y, 136, 28});
      // ago looks back, so its moment lies one span before now; the other three run towards a
      // moment one span ahead.
      format == Countdown::ago ? left.since(now - span) : left.until(now + span);
      x += 142;
    }
    y += 34;
  }
  // Goes into the database itself, ahead of WorkLeft, and is still there after this method has
  // returned.
  i.d.db.Merge(
      BSONObject(R"({"gameSettings": {"constControl": {"GEM_TIME_EXPONENT": 50, "GEM_TIME__TIMES": 200}}})"));
  on.make<WorkLeft>(Box{0, y, kWidth, look::line}, Button::Action()).until(now + 4 * kMinute);
}

void KitSheet::showNumbers() {
  Node& on = add("Format", 62);
  on.make<Text>(getNumberText(1'234'567, i.lng) + "   " + getAmbiguousNumberText(234'567'890, i.lng),
                Box{0, 0, kWidth, 28});
  on.make<Text>(
      getGreenNumberText(12'000, i.lng) + "   " + getRedText("12,000") + "   " + getReadableTime(5400, i.lng),
      Box{0, 30, kWidth, 30}, look::small);
}

void KitSheet::showLocks() {
  Node& on = add("Lock, Shaking", 260);
  // Makes a bound row and hangs the lock on it as a child made after the row's own parts. The lock
  // is returned so that the caller can say what opens it, a level or a price.
  auto row = [&on](float y) -> Lock& {
    auto& under = on.make<MemberRow>();
    under.place(0, y, kWidth, look::line);
    under.bind(kPlayers[0]);
    return under.make<Lock>();
  };
  row(0).opensAt(text("Palace"), 7);
  row(look::line + look::gap).costs(200, {});
  // Starts below the two locked rows, each a line and a gap high.
  float y = 2 * (look::line + look::gap);
  on.make<Button>("", Button::Action(), Box{0, y, 120, 112}).make<Lock>().opensAt("VIP", 4);
  on.make<Button>("", Button::Action(), Box{128, y, 120, 112}).make<Lock>().costs(200, {});
  auto& chest = on.make<Image>("ChestGem", Box{272, y + 8, 96, 96});
  chest.make<Shaking>([] { return true; });
}

void KitSheet::showBadges() {
  Node& on = add("Badge", look::line);
  float x = 0;
  for (bool isNew : {true, false}) {
    auto& mail = on.make<Button>("", Button::Action(), Box{x, 0, look::line, look::line});
    mail.picture = "BtnMsg";
    // The badge gets a question to ask, not a fixed answer. isNew is captured by value because the
    // loop's variable is gone when the question is asked later.
    mail.make<Badge>([isNew] { return isNew; });
    x += look::line + look::gap;
  }
}

void KitSheet::showMessages() {
  Node& on = add("toast, fastToast, confirm, popInfo", 136);
  struct Way {
    const char* picture;
    std::function<void()> show;
  };
  float x = 0, y = 0;
  // The callbacks capture nothing but this, so they can run long after the method and its list are
  // gone.
  for (auto& [picture, show] :
       std::vector<Way>{{"button-ok", [this] { u.toast(text("GotLocationHint"), "green"); }},
                        {"button-no", [this] { u.toast(text("UnableLocationHint"), "red"); }},
                        {"iconGem", [this] { i.shell.fastToast("+ 50"); }},
                        {"BtnMission", [this] { u.popInfo(text("UpgradeNotice")); }},
                        {"lock", [this] { u.quitAsked(); }},
                        {"ChestGem", [this] { start(askForGems()); }},
                        {"Chat", [this] { i.shell.broadcast(text("Quote6"), "Quote6"); }},
                        {"BtnCouncil", [this] { i.shell.help(text("Quote7"), "Quote7"); }}}) {
    on.make<Button>("", show, Box{x, y, look::line, look::line}).picture = picture;
    x += look::line + look::gap;
    // Tests the right edge of the next button, not its left, so that none crosses kWidth. The
    // comma keeps both assignments under the if; as two statements, y would grow after each
    // button.
    if (x + look::line > kWidth) x = 0, y += look::line + look::gap;
  }
}

// A coroutine, because confirm() is awaited; the button's callback merely starts it and returns.
// The answer is dropped, so nothing is bought here whichever way the player decides.
Routine KitSheet::askForGems() {
  UIEngine::Asking asking{.question = text("RefillConfirm"), .price = {&good::gem, "", 10}};
  co_await u.confirm(std::move(asking));
}

void KitSheet::showScreens() {
  Node& on = add("Panel, Question", 286);
  // Made on the engine and not on the sheet, so it has to be moved into its small screen before
  // show(), or it would still belong to u.
  auto& panel = u.make<SamplePanel>(u);
  panel.moveTo(screen(on, 0, 0), false);
  panel.show();
  // The three questions differ in their answers: both, just the first, and just the second
  // together with a price. An empty Words() takes the place of the answer left out.
  screen(on, 1, 0).make<Question>("QuitGamePromo"_t, "Sure"_t, "No"_t);
  screen(on, 0, 1).make<Question>("UpgradeNotice"_t, "Sure"_t, Words());
  screen(on, 1, 1).make<Question>("GemRequestBuilding"_t, Words(), "No"_t, Lot{&good::gem, "", 10});

  Node& more = add("EndScreen, CtlWaitUI, ToastMsg, ToastMsgFast", 286);
  auto& end = screen(more, 0, 0).make<EndScreen>();
  end.setMessage("MaintenanceHint"_t);
  end.setProgress(0.6);
  // The timer is a child of the very piece it refers to, so it can't outlive it; the one for the
  // toasts is tied in the same way.
  end.make<Every>(10, [&end] { end.setTime(20); });
  screen(more, 1, 0).make<CtlWaitUI>();
  auto& toasts = screen(more, 0, 1).make<ToastMsg>();
  toasts.make<Every>(8, [this, &toasts] {
    toasts.pushToast({text("GotLocationHint"), "green"});
    // item3 is the id for which showGoods() merges an entry into the database. This toast carries
    // stars and goods and stands between two plain ones.
    toasts.pushToast({.text = text("WIN"),
                      .colour = "gold",
                      .stars = 2,
                      .brought = {{&good::money, "", 21'990}, {&good::item, "item3", 1}}});
    toasts.pushToast({text("UnableLocationHint"), "red"});
  });
  Node& last = screen(more, 1, 1);
  // Measured on the full-size screen, not on the thumbnail, because last is the node that screen()
  // scales down.
  auto& fast = last.make<ToastMsgFast>(Box{230, 200, 500, 330});
  last.make<Every>(0.5, [&fast] { fast.toast("+ 50"); });
}

// --- The picture

// Of each screenful what doesn't fade at its edges.
bool KitSheet::savePng(const std::filesystem::path& file) {
  // Must be above 0, so the board has to be taller than the screen: this is both the upper limit
  // of the clamp and the divisor below.
  const float last = board_.place().h - box().h;  // how far it can scroll
  float from = 0, done = 0, faded = 0;
  Bitmap all;
  do {
    // Steps back by the faded strip so that the first row still missing lies clear of the fade at
    // the upper edge. With a screen of 640, a board of 1500 and 40 faded, the views start at 0,
    // 560 and, cut off at last, 860; they add the rows 0 to 600, 600 to 1160 and 1160 to 1500.
    from = std::clamp(done - faded, 0.f, last);
    // The position runs from 1 at the top to 0 at the bottom, against the direction of from. It
    // has to be set before the picture is taken and before unfaded() is asked, as both depend on
    // where the page stands.
    page_.setPosition(1 - from / last);
    const Bitmap part = platform().picture();
    // Picture rows for one unit of layout: 1280 rows for a height of 640 give 2.
    const float density = static_cast<float>(part.height) / box().h, end = page_.unfaded().bottom();
    // Finds the first byte of the picture row at height y, with four bytes to a pixel. Rounding
    // comes before the multiplication, so a cut falls between whole rows: at density 2 and a width
    // of 1920, y = 40 is row 80, byte 614400.
    auto row = [&](float y) {
      return part.rgba.begin() + std::lround(y * density) * static_cast<std::ptrdiff_t>(part.width) * 4;
    };
    all.width = part.width;
    // done and from count on the board, row() counts within the view, hence the difference: in the
    // second view above, 600 - 560 starts the copy at 40. The iterators point into part, so the
    // bytes are copied before it goes at the end of the round.
    all.rgba.insert(all.rgba.end(), row(done - from), row(end));
    // Back from the view to the board, so the next round knows where to continue.
    done = from + end;
    faded = box().h - end;
  } while (from < last);
  // Counted from the bytes gathered, not worked out from the board's height, so it agrees with the
  // data even where the cuts were rounded.
  all.height = static_cast<int>(all.rgba.size() / 4) / all.width;
  return writePng(file, all);
}
