/*
 * Lets the player pick troops for one city and sends them. about() resets the choice, update()
 * keeps prices, captions and limits current, and deploy() runs as a coroutine that may stop for a
 * question about illusions before it sends.
 */
#include "nation/CtlWWDeployUI.h"

#include "core/Cities.h"
#include "core/Goods.h"
#include "nation/Deployment.h"
#include "nation/IllusionQuestion.h"
#include "ui/Usable.h"

CtlWWDeployUI::CtlWWDeployUI(UIEngine& engine) : Panel(engine, "WorldWar"_t) {
  for (UnitPicker*& row : rows_) row = &units_.make<UnitPicker>(Place(), AmountPicker::nearest);
}

void CtlWWDeployUI::about(const std::string& ucid) {
  ucid_ = ucid;
  for (UnitPicker* row : rows_) row->picker.setAmount(0);
}

void CtlWWDeployUI::update() {
  bool isOurs = isCityDefended(i, ucid_);
  title.set(text(isOurs ? "DeployDefense" : "DeployAttack", i.cities.getCityName(i.lng, ucid_)));
  deploy_.setCaption(isOurs ? "Defense"_t : "BtnAttack"_t);
  setUsable(deploy_, whyNotDeploy(i, ucid_));
  // The window starts at pu2: with 1000000 there, a window of 600000 and a server time of 1200000,
  // 400000 milliseconds remain.
  Value end = i.cities.cityXSON()[ucid_]["pu2"].GetNumber() + getCityAttackWindowMilli(i, ucid_);
  deploy_.setTimeLeft(isCityAtWar(i, ucid_) ? getReadableCountdownText(end - i.d.serverTime, i.lng)
                                            : "--:--:--");
  const Value price = getCityDeployTS(i, ucid_), fullPrice = getCityDeployRawTS(i, ucid_);
  deploy_.setPrice({{good::timeSand, price}});
  fullPrice_.show(fullPrice > price);
  fullPrice_.set(getNumberText(fullPrice, i.lng));
  for (size_t n = 0; n < kUnitTypes.size(); ++n) {
    FieldView unit = i.d.db["units"][kUnitTypes[n]];
    UnitCard::Shown shown = UnitCard::read(kUnitTypes[n], unit);
    rows_[n]->show(shown.phase > 0);
    rows_[n]->set(shown, shown.own > 0);
    // An unknown count becomes 0, so the picker has no room.
    rows_[n]->picker.setRoom(shown.own.value_or(0));
  }
}

PerUnit<Value> CtlWWDeployUI::troops() const {
  PerUnit<Value> troops{};
  for (size_t n = 0; n < kUnitTypes.size(); ++n) troops[n] = rows_[n]->picker.amount();
  return troops;
}

Routine CtlWWDeployUI::deploy() {
  Value price = getWWIllusionPrice(i, troops()), illusions = 0;
  // A price of 0, or too few gems for it, skips the question; the troops then go with 0 illusions.
  if (price > 0 && i.goods.has({&good::gem, "", price})) {
    auto wanted = co_await askForIllusions(price);
    if (!wanted) co_return;
    illusions = *wanted;
  }
  // A refusal leaves the panel open. Otherwise it is closed if it is still the active one, since
  // another may have taken its place during the wait.
  if (!u.refused(i.nation.deploy(ucid_, troops(), illusions)) && u.activePopupUI() == this) u.unsetPopupUI();
}

// How many of them. Nothing: the troops stay at home.
RoutineOf<std::optional<Value>> CtlWWDeployUI::askForIllusions(Value price) {
  // The destructor takes the question away however the routine ends, also when it is dropped while
  // waiting.
  struct Asked {
    Ref<IllusionQuestion> question;
    ~Asked() {
      if (question) question->destroy();
    }
  } asked{u.questions.make<IllusionQuestion>(price)};
  co_await until([&] { return !asked.question || asked.question->answer; });
  // No value stops the deployment; an answer of 0 illusions still sends the troops.
  if (!asked.question || !asked.question->answer->isSent) co_return std::nullopt;
  co_return asked.question->answer->illusions;
}
