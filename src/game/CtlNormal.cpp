/*
 * Keeps the main screen in step with the player's data and lets gains rise towards their counters.
 * Gains reach came_ in two ways, from the goods' signal and from amounts compared in update(),
 * which then hands them to rise(). The city behind and the counters above are shown and hidden
 * along with this screen.
 */
#include "game/CtlNormal.h"

#include "city/CtlBackLayer.h"
#include "core/BuffManager.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "core/Level.h"
#include "guide/GuideRules.h"
#include "quests/CtlHonorStageUI.h"
#include "social/CtlAnnouncementUI.h"
#include "storage/Database.h"

class CtlRegisterUI;

CtlNormal::CtlNormal(UIEngine& engine) : Screen(engine) {
  bind_.place(Room(Room(Place::inside({8, 0, 0, 112})).bottom(76)).left(96));
  shieldLeft_.whenOver = "NotActive"_t;
  battle_.make<Landmark>("RunningBattle");
  guide_.lead = [this](std::string_view task) { return i.guide.lead(task); };
  i.goods.came.connect([this](const Lot& lot) {
    // Gains of gems and honour are found in update() instead, by comparing amounts.
    if (lot.good->most) came_.add({*lot.good, lot.id, lot.amount});
  });
  bind_.action = [this] { u.open<CtlRegisterUI>(/*isBind=*/true); };
}

void CtlNormal::onShown() {
  u.panel<CtlBackLayer>().show();
  // The counters hang below u.counters and not below this screen, so they must be shown and hidden
  // by hand.
  counters_.show();
}

void CtlNormal::onHidden() {
  u.panel<CtlBackLayer>().hide();
  counters_.hide();
}

void CtlNormal::onFrame(float) { checkAnnouncement(u); }

void CtlNormal::update() {
  FieldView player = i.d.db["playerInfo"];
  player_.set({.nation = player["nation"].text(), .name = player["username"].text()});
  Level level(player["prestige"].GetNumber());
  level_.set("Lv. " + std::to_string(level.number));
  progress_.set(level.progress);
  plate_.place(8, 8, 236, guide_.hasLine() ? 82 : 34);
  HonorPlace honor = getCurrentHonor(i);
  honor_.gloryMedals.set(medals_.follow(i.goods.held(good::honor), u));
  honor_.stage.set(honor.picture);
  honor_.group.set(honor.title);
  for (auto& [good, before] : before_) {
    // The first time there is no earlier amount and the difference is 0, so what the player
    // already owned does not rise. Later, 100 before and 130 now give 30. Spending gives a
    // negative difference, which is skipped but still remembered as the new start.
    const Value held = i.goods.held(good), more = held - before.value_or(held);
    before = held;
    if (more > 0) came_.add({good, "", more});
  }
  // While rewards are being shown, came_ goes on gathering, and everything rises together
  // afterwards.
  if (!u.isRewarding()) {
    for (const Lot& lot : came_.lots()) rise(lot);
    came_ = {};
  }
  money_.setBoosted(i.bm.isMoneyPolicyBuffValid());
  material_.setBoosted(i.bm.isMaterialPolicyBuffValid());
  // An open bar of a building would leave slivers of the buttons to press.
  bool isFree = !u.panel<CtlBackLayer>().hasOpenBar();
  menu_.show(isFree);
  bind_.show(isFree && player["isAuto"].b());
  updateBattle();
}

// It can be pressed beside an open panel, which is asked first, as by its ×.
void CtlNormal::toShop() {
  Node* open = u.activePopupUI();
  // If the open panel's onBack() returns true, the press ends there and the shop stays closed.
  if (!open || !open->onBack()) u.openAt<CtlShopUI>("Items");
}

void CtlNormal::rise(const Lot& lot) {
  const std::pair<const Good&, const Node&> kCounters[] = {
      {good::money, money_},       {good::material, material_},
      {good::timeSand, timeSand_}, {good::civilizationRes, civilization_},
      {good::gem, gem_},           {good::honor, honor_}};
  for (const auto& [good, counter] : kCounters) {
    // Goods are told apart by address, so a lot must point to the same object as the table. A good
    // without a shown counter does not rise.
    if (&good != lot.good || !counter.shown()) continue;
    Box at = gained_.toLocal(counter.rect());
    gained_.rise(lot, {at.x / gained_.widening(), at.bottom() + 34});
  }
}

void CtlNormal::updateBattle() {
  FieldView battles = i.d.db["battles"];
  shieldLeft_.until(battles["protectUntil"].GetNumber());
  Value until = battles["matchBattlingUntil"].GetNumber();
  // The flag alone is not enough: once the end time has passed, the row goes back to no battle
  // even if the flag is still set.
  bool isMatchBattling = battles["matchBattling"].b() && until > i.d.serverTime;
  notInBattle_.show(!isMatchBattling);
  matchBattle_.show(isMatchBattling);
  battleCountdown_.until(until);
  Value left = until - i.d.serverTime;
  // The bar shows the part that is over: with 150 left of 600 it stands at 0.75. After the end the
  // value would exceed 1, but the row is hidden by then.
  battleProcess_.set(1 - safeDivide(static_cast<double>(left),
                                    static_cast<double>(battles["matchBattlingTime"].GetNumber())));
}
