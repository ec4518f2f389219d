/*
 * Shows one city and what can be done with it now. set() writes what is fixed for the city, and
 * redraw(), run by set() and by the timer, writes what changes: distance, owner, favourite, bonus
 * and the button. showAct() puts the button into one of three states: attack or defend during a
 * war, loot, or wait for the next attack time.
 */
#include "nation/CtlWorldWarCityItem.h"

#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/Format.h"
#include "nation/CityLists.h"
#include "nation/CityLoot.h"
#include "nation/Deployment.h"
#include "storage/Database.h"
#include "ui/Usable.h"

class CtlWWBattlePreUI;

namespace {
constexpr Colour kSpecial = Colour::rgb(0x6f2aa8), kFaint{1, 1, 1, 0.35f};
}

CtlWorldWarCityItem::CtlWorldWarCityItem(Parent parent)
    : CtlWorldWarCityItem(parent, panelKey<CtlWWBattlePreUI>()) {}

CtlWorldWarCityItem::CtlWorldWarCityItem(Parent parent, PanelKey leadsTo)
    : ListRow(parent, height), leadsTo_(leadsTo) {
  favourite_.picture = "star";
  favourite_.margin = 12;
}

void CtlWorldWarCityItem::set(const std::string& ucid) {
  ucid_ = ucid;
  FieldView city = i.cities.cityData[ucid];
  isSpecial_ = i.d.db["gameSettings"]["worldWarSettings"]["specialCityList"].HasField(ucid);
  nation_.set(city["co"].str());
  name_.set(i.cities.getCityName(i.lng, ucid));
  name_.setColour(isSpecial_ ? kSpecial : look::plain);
  // A new Room for each call, so that the split starts from the full strip again. The stars take
  // 16 apiece, 48 for three, and the name gets the rest.
  Room first(first_);
  stars_.set(city["st"].GetNumber());
  stars_.place(first.right({16 * static_cast<float>(stars_.count()), 19}));
  name_.place(first.rest());
  redraw();
}

// How far it is, and beside the price by how much an item cheapens it now.
std::string CtlWorldWarCityItem::way() const {
  auto distance = getCityDeployDistance(i, ucid_);
  if (!distance) return {};
  std::string way = text("DistanceKm", getNumberText(*distance, i.lng));
  // The percentage appears when the price is below the raw one: a buff of 0.85 gives (1 - 0.85) *
  // 100 = 15, passed on as -15.
  if (getCityDeployTS(i, ucid_) < getCityDeployRawTS(i, ucid_))
    way += "  " + getGreenText(getPercentText(-roundEven((1 - i.bm.getWWTSBuff()) * 100), i.lng));
  return way;
}

void CtlWorldWarCityItem::redraw() {
  // The timer can tick before set() has named a city.
  if (ucid_.empty()) return;
  FieldView record = i.cities.cityXSON()[ucid_];
  chosen = isCityOwner(i, ucid_);
  favourite_.grey = !isCityFavoriate(i, ucid_);
  favourite_.tint = favourite_.grey ? kFaint : colours::white;
  distance_.set(way());
  place_.set(standing(record));
  bonus_.set(i.bm.getCityBuffDesc(ucid_, i.cities.cityData, i.cities.cityXSON()));
  showOwner(record);
  showAct(record);
}

// "Switzerland, Lv. 2", and while the player fights for it, his place there.
std::string CtlWorldWarCityItem::standing(FieldView record) const {
  const std::string comma(i.lng.language().signs.comma);
  std::string words = text(i.cities.cityData[ucid_]["co"].str());
  if (record) words += comma + "Lv. " + std::to_string(record["lv"].GetNumber());
  // Outside a war this is 0, which leaves the rank out.
  int rank = isCityAtWar(i, ucid_) ? getCityDeployRank(i, ucid_) : 0;
  return rank > 0 ? words + comma + text("Rank") + " #" + std::to_string(rank) : words;
}

void CtlWorldWarCityItem::showOwner(FieldView record) {
  bool isHeld = record["ownerList3"].Count() > 0;
  owner_.show(isHeld);
  nobody_.show(!isHeld);
  if (!isHeld) return;
  // Several can hold it together. To each of them it is his.
  PlayerLine::Player owner =
      isCityOwner(i, ucid_) ? PlayerLine::own(i) : PlayerLine::read(record["ownerInfo3"]);
  if (owner.nation == nation_.name()) owner.nation.clear();  // a flag tells that it is in foreign hands
  owner_.set(owner);
}

void CtlWorldWarCityItem::showAct(FieldView record) {
  act_.show(static_cast<bool>(record));
  atWar_.name = isCityAtWar(i, ucid_) ? "CityAtWar" : "";
  // The button is reused from state to state, so face, action and picture are reset before a state
  // is chosen. Otherwise the chest or the loot action could outlast the looting.
  act_.face = look::plain;
  act_.action = nullptr;
  act_.picture.clear();
  act_.setPrice({{good::timeSand, getCityDeployTS(i, ucid_)}});
  Value begin = record["pu2"].GetNumber();
  if (isCityAtWar(i, ucid_)) {
    bool isOurs = isCityDefended(i, ucid_);
    act_.face = isOurs ? look::yes : look::danger;
    act_.action = [this] {
      if (leaving) leaving();
      u.openOver(leadsTo_, ucid_);
    };
    Value end = begin + getCityAttackWindowMilli(i, ucid_);
    // end is captured by value, and the callback works out the time left from the server time
    // whenever it is called.
    say(isOurs ? "Defense" : "BtnAttack",
        [this, end] { return getReadableCountdownText(end - i.d.serverTime, i.lng); });
    return setUsable(act_, whyNotDeploy(i, ucid_));
  }
  // Loot is offered while some is left and the next attack time still lies ahead.
  if (Value left = getOccupiedCityLootLeft(i, ucid_); left > 0 && begin > i.d.serverTime)
    return offerLoot(left);
  act_.face = colours::clear;
  say("Waiting", [this, begin] {
    Value left = begin - i.d.serverTime;
    return left > 0 ? getReadableCountdownText(left, i.lng) : "--:--:--";
  });
  setUsable(act_, {.reason = Refusal::locked, .key = "AttackTimeMissed"});
  // Comes after setUsable() so that this value stands.
  act_.grey = false;  // words, which still say why when they are pressed
}

void CtlWorldWarCityItem::offerLoot(Value left) {
  act_.face = look::yes;
  act_.picture = "TreasureChest";
  act_.setPrice({});
  act_.action = [this] {
    occupiedCityLoot(i, ucid_);
    // The row changes at once and does not wait for the next tick.
    redraw();
  };
  auto rest = [this, left] {
    // A pause above 0 is shown as a countdown; otherwise the number left is shown, such as x3.
    Value pause = getOccupiedCityLootCountdown(i, ucid_);
    return pause > 0 ? getReadableCountdownText(pause, i.lng) : "x" + std::to_string(left);
  };
  say("LootItemTitle", rest);
  setUsable(act_, whyNotLoot(i, ucid_));
}

void CtlWorldWarCityItem::say(std::string_view key, Words left) {
  // The ink follows the face, so act_.face must be set before say() is called. The clear face of
  // the waiting state gets look::ink, the others look::inkOnDark.
  act_.setStyle(look::in(act_.face.a > 0 ? look::inkOnDark : look::ink, actStyle));
  act_.setCaption(Words::key(key));
  act_.setTimeLeft(std::move(left));
}

void CtlWorldWarCityItem::changeFavStatus() {
  if (isCityFavoriate(i, ucid_)) {
    deleteCityFromFavoriate(i, ucid_);
  } else if (!addCityToFavoriate(i, ucid_)) {
    // Nothing was added, so neither redraw() nor favouriteChanged runs.
    return u.toast(text("FavHint", kMostFavourites), "red");
  }
  redraw();
  if (favouriteChanged) favouriteChanged();
}

void CtlWorldWarCityItem::draw(Canvas& canvas) {
  ListRow::draw(canvas);
  // The stripe is drawn after the base row, so it lies on top of it.
  if (isSpecial_) canvas.box({0, 0, 6, box().h}, kSpecial, 3);
}
