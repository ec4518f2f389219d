/*
 * Shows the two attributes of one advantage on a tab each, with the present level, the next one,
 * its cost and the button that starts the upgrade. The tabs are given the pane's single Advantage,
 * and choose merely changes its id and shows or hides the pane. Each tab extends the common update
 * with a gem button: the main one buys missing goods, the attached one draws a buff.
 */
#include "king/CtlKingAdvantageUpgradeUI.h"

#include "core/Format.h"
#include "core/GemUsage.h"
#include "king/AdvantageTexts.h"
#include "ui/Usable.h"

void KingStars::set(Value level, int quality) {
  constexpr Value kStars = 5;
  // Level 12 shows two stars, as 11 % 5 + 1 is 2; the quality behind them tells the rounds of five
  // apart.
  stars_.set((level - 1) % kStars + 1, kStars);
  quality_ = quality;
}

void KingStars::draw(Canvas& canvas) {
  Size all = box().size();
  Colour ground = look::quality[static_cast<size_t>(quality_)];
  canvas.box({0, 0, all.w, all.h}, ground, all.h / 2);
  canvas.frame({0, 0, all.w, all.h}, ground.towards(look::ink, 0.4f), 2, all.h / 2);
}

// --- What both attributes have

CtlKingAttribute::CtlKingAttribute(Parent parent, const Attribute& theAttribute,
                                   const Advantage& theAdvantage, Button::Action done)
    : Piece(parent, Place::inside()),
      attribute(theAttribute),
      advantage(theAdvantage),
      done_(std::move(done)) {
  arrow.pointsOn = true;
  gems.picture = "iconGem";
}

void CtlKingAttribute::update() {
  const Value level = advantage.level(attribute), higher = advantage.nextLevel(attribute);
  now.set(level, advantage.quality(attribute, level));
  next.set(higher, advantage.quality(attribute, higher));
  time.set(getDurationText(advantage.seconds(attribute), i.lng));
  cost.set(advantage.cost(attribute));

  Refusal why = advantage.whyNotUpgrade(attribute);
  const bool isMaxed = why.reason == Refusal::lastLevel;
  // The present level stays visible at the last one, while all that concerns a next level gives
  // way to the maxed note.
  for (Node* part : std::initializer_list<Node*>{&now, &desc}) part->show(isThere());
  for (Node* part : std::initializer_list<Node*>{&arrow, &next, &time, &cost, &upgrade})
    part->show(isThere() && !isMaxed);
  maxed.show(isThere() && isMaxed);
  setUsable(upgrade, why);
}

void CtlKingAttribute::start() {
  // upgrade changes records and not the object, so a copy serves as well. A refusal counts as
  // true, so done_ runs only once the upgrade has started.
  if (!Advantage(advantage).upgrade(attribute)) done_();
}

// --- The main one

CtlKingMainAttribute::CtlKingMainAttribute(Parent parent, const Advantage& theAdvantage, Button::Action done)
    : CtlKingAttribute(parent, attribute::main, theAdvantage, std::move(done)) {
  gems.action = [this] {
    // The lots are worked out at the press and travel in the request, so they match the goods held
    // at that time.
    i.gemUsage.gemRequest("buyKingMainAttrItems", "GemRequestBuyItem",
                          {{"lots", written(advantage.toBuy())}});
  };
}

void CtlKingMainAttribute::update() {
  CtlKingAttribute::update();
  desc.set(getKingAdvantageMainAttrDesc(i, advantage));
  const Refusal why = advantage.whyNotUpgrade(attribute);
  // Buying is offered only while the upgrade button is shown and something stands in its way.
  gems.show(upgrade.on() && why);
  const Value price = priceOfKingItems(i, advantage.toBuy());
  gems.setCaption(text("BtnBuy") + ' ' + getPriceText(price, i.lng));
  // A price of 0 means that gems can't supply what is missing, so this button gives the upgrade's
  // own reason. With a known price above 0 it can be used.
  setUsable(gems, price == Cost::unknown ? Refusal{Refusal::gone} : price == 0 ? why : Refusal());
}

// --- The attached one

CtlKingAttachedAttribute::CtlKingAttachedAttribute(Parent parent, const Advantage& theAdvantage,
                                                   Button::Action done)
    : CtlKingAttribute(parent, attribute::attached, theAdvantage, std::move(done)) {
  gems.action = [this] { askForDraw(); };
}

// Until a buff is drawn, the common update hides its parts and the notice takes their place.
bool CtlKingAttachedAttribute::isThere() const { return !advantage.buff(attribute).name.empty(); }

void CtlKingAttachedAttribute::update() {
  CtlKingAttribute::update();
  desc.set(getKingAdvantageAttachAttrDesc(i, advantage));
  notice_.show(!isThere());
  Refusal why = advantage.whyNoAttached();
  notice_.set(why ? text(why.key, getQualityText(advantage.qualityForAttached(), why.value))
                  : text("AttachHint"));
  const Value price = advantage.drawPrice();
  // The upgrade button is hidden before the first draw and at the last level; this one then takes
  // the whole width instead of the second half.
  gems.place(upgrade.on() ? act.column(1, 2) : act);
  gems.setCaption(text("BtnRandom") + ' ' + getPriceText(price, i.lng));
  setUsable(gems, price == Cost::unknown ? Refusal{Refusal::gone} : why);
}

void CtlKingAttachedAttribute::askForDraw() {
  // Drawing again replaces the buff at hand, so it asks another question than the first draw.
  i.gemUsage.gemRequest("randomAttr", isThere() ? "RandomConfirm" : "RandomInitConfirm",
                        {{"type", advantage.kind().name}, {"advantageID", advantage.id}});
}

// --- Both

CtlKingAdvantageUpgradeUI::CtlKingAdvantageUpgradeUI(Parent parent, const KingKind& kind, Place place,
                                                     const Button::Action& done)
    : Piece(parent, place), advantage_(i, kind, "") {
  // No advantage is chosen yet, so the pane stays hidden until choose gets an id.
  startHidden();
  tabs_.page(Words::key(attribute::main.text)).make<CtlKingMainAttribute>(advantage_, done);
  tabs_.page(Words::key(attribute::attached.text)).make<CtlKingAttachedAttribute>(advantage_, done);
}

void CtlKingAdvantageUpgradeUI::choose(const std::string& id) {
  advantage_.id = id;
  show(!id.empty());
}
