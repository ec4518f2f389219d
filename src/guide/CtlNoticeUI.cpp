/*
 * Turns what the guide says comes next into a finger, a light, a hint and shades. A frame first
 * judges the press against target_, isThere_ and step_ as an earlier frame left them, then asks
 * the guide for the present step, finds the way to it and stores those three again. Judged after
 * show, a press would be measured against a target that the player had not seen yet. With news on
 * the screen or no lesson, all is cleared and the welcome gift gets its chance.
 */
#include "guide/CtlNoticeUI.h"

#include "city/CtlBackLayer.h"
#include "core/Good.h"
#include "guide/WelcomeGift.h"
#include "ui/UnitPicker.h"

bool CtlNoticeUI::isAsked() const {
  return i.shell.waiting() ||
         std::ranges::any_of(u.questions.children(), [](Node* one) { return one->shown(); });
}

// Nobody closes with the back key what a page needs.
bool CtlNoticeUI::onBack() {
  if (!i.guide.hasPages() || isAsked()) return false;
  u.quitAsked();
  return true;
}

void CtlNoticeUI::onFrame(float) {
  // The press that closes the news says nothing of the lesson.
  if (!std::exchange(hasNews_, ways_.sees("News"))) takePress();
  if (hasNews_ || !i.guide.lesson()) {
    clear();
    return checkGift();
  }
  // The branches below must all run on to the reset at the end: a return in between would leave
  // the shades letting presses through.
  isLooking_ = true;
  Moment moment{i, [this](std::string_view landmark) { return ways_.sees(landmark); }};
  GuideRules::Shown shown = i.guide.now(moment);
  isGreeted_ = ways_.sees("Welcome");
  // A question clears the pages away and blocks nothing, so that it can be answered. The welcome
  // blocks the whole screen, and draw leaves out the veil meanwhile.
  if (i.guide.hasPages() && (isAsked() || isGreeted_)) {
    clear();
    cover(isAsked() ? nothing : allPresses, {});
  } else if (!shown.lesson || i.shell.waiting()) {
    clear();
  } else {
    show(shown);
  }
  isLooking_ = false;
}

// He is to see it in his city, with nothing over it, and with nothing else in hand.
void CtlNoticeUI::checkGift() {
  if (isWelcomeGiftDue(i) && ways_.reaches("Ground") && !ways_.sees("Welcome") &&
      !u.panel<CtlBackLayer>().hasOpenBar())
    getZevozeRewards(i);
}

// --- The finger

void CtlNoticeUI::takePress() {
  const Node* pressed = platform().pointer.pressedOn.get();
  if (!platform().pointer.pressed || !pressed || !i.guide.lesson() || i.guide.hasPages()) return;
  // The hint and its button belong to this panel; without this line, pressing the button would
  // count as a press elsewhere and hide the lesson.
  if (WayFinder::isIn(*this, pressed)) return;
  // A building stands on the ground, and is something else.
  bool isGround = dynamic_cast<const Layer*>(target_.get());
  bool isMeant = target_ && (isGround ? target_ == pressed : WayFinder::isIn(*target_, pressed));
  if (!isMeant) return i.guide.hide();
  // With isThere_ false the press was on what the finger showed, but not yet on the step's own
  // place, so the lesson stays and nothing is finished.
  if (isThere_ && step_) i.guide.pressed(*step_);
}

void CtlNoticeUI::answer(const Step& step) {
  Node* place = target_.get();
  // The finger may be on something that only leads to the place, so the landmark with the step's
  // own name is preferred. If there is none, target_ stays.
  if (step.presses)
    for (const Landmark* mark : u.landmarks)
      if (mark->name == step.place) place = &mark->widget();
  i.guide.answered(step);
  if (auto* button = dynamic_cast<Button*>(place); button && step.presses) button->press();
}

// --- What is seen

void CtlNoticeUI::clear() {
  for (Node* part : std::initializer_list<Node*>{&slider_, &light_, &hint_, &hand_}) part->hide();
  cover(nothing, {});
  step_ = nullptr;
  isSaid_ = false;
  target_ = {};
}

Way CtlNoticeUI::wayTo(const GuideRules::Shown& shown) {
  const BuildingKind* kind = shown.lesson->kind;
  if (!shown.step) return shown.need.work.empty() ? Way() : ways_.to(shown.need.work, kind, true);
  std::string place = shown.step->landmark(i);
  if (place.empty()) return {};
  Way way = ways_.to(place, kind, shown.step->drags);
  auto* row = dynamic_cast<UnitPicker*>(way.widget);
  // A unit picker that has been reached is not itself the target: the slider is laid over it and
  // the hand drags from its knob to its end. Once it is at the end, the way goes on to "Train".
  slider_.show(row && way.isThere);
  if (!slider_.on()) return way;
  slider_.follow(row->picker);
  if (slider_.isAtEnd()) return ways_.to("Train", kind, false);
  return {.widget = &slider_, .box = slider_.rect(), .isThere = true, .to = slider_.end()};
}

void CtlNoticeUI::show(const GuideRules::Shown& shown) {
  if (shown.step && shown.step != step_) i.guide.tellShown(*shown.step);
  // A new step needs its hint set again; for the same step, say leaves the hint's words as they
  // are.
  if (shown.step != step_) isSaid_ = false;
  step_ = shown.step;
  Way way = wayTo(shown);
  target_ = way.widget;
  isThere_ = way.isThere;

  light_.show(way.widget);
  Box lit = toLocal(way.box);
  light_.place(lit.x, lit.y, lit.w, lit.h);
  // A step that explains gets the hand only while the player is still on the way to its place.
  // Once there, it is lit and not pointed at.
  bool isToPress = way.widget && step_ && !step_->waits && !(way.isThere && step_->explains());
  hand_.show(isToPress);
  if (isToPress) hand_.point(way.widget == &slider_ ? slider_.knob() : way.box.centre(), way.to);
  say(shown, way);
  const bool isExplained = way.isThere && step_ && step_->explains();
  cover(i.guide.hasPages() ? allPresses
        : isExplained      ? light
                           : nothing,
        isToPress || isExplained ? way.box : Box(), isToPress);
}

std::string CtlNoticeUI::words(const DataEngine& i, const GuideRules::Shown& shown) {
  if (shown.need.good) return i.lng.getText("ComesByItself", {i.lng.getText(shown.need.good->text)});
  if (!shown.step || shown.step->words.empty()) return {};
  if (shown.step->names) {
    auto names = shown.step->names(i);
    return i.lng.getText(shown.step->words, {names[0], names[1]});
  }
  std::string said = i.lng.getText(shown.step->words);
  if (!shown.step->onFirstDay.empty() && i.guide.isFirstDay())
    said += '\n' + i.lng.getText(shown.step->onFirstDay);
  return said;
}

void CtlNoticeUI::say(const GuideRules::Shown& shown, const Way& way) {
  std::string said = isAsked() ? "" : words(i, shown);  // or they would seem to be about the question
  hint_.show(!said.empty());
  if (said.empty()) return;
  // Without a step, as when a good is waited for, the hint is set in every frame, because no
  // change of step would announce new words. The button keeps its own copy of the step, as step_
  // may have moved on when it is pressed.
  if (!std::exchange(isSaid_, true) || !step_) {
    Words answerWords = step_ && !step_->answer.empty() ? Words::key(step_->answer) : Words();
    hint_.set(said, answerWords, [this, step = step_] {
      if (step) answer(*step);
    });
  }
  // What he is placing is to be seen whole, if nothing lies over it.
  Box placing = u.activePopupUI() || isAsked() ? Box() : u.panel<CtlBackLayer>().placing();
  hint_.standBeside(!way.widget ? Box() : placing.empty() ? way.box : placing);
}

void CtlNoticeUI::draw(Canvas& canvas) {
  for (const Shade& shade : shades_)
    if (shade.on() && !isGreeted_) canvas.box(shade.box(), look::veil);
}

// All around what is meant.
void CtlNoticeUI::cover(Covers what, Box lit, bool canBePressed) {
  Size all = box().size();
  // With nothing lit, the free box has no height and the second part covers everything. In an area
  // of 400 by 800 with {100, 200, 50, 60} lit, the parts are {0, 0, 400, 200}, {0, 260, 400, 540},
  // {0, 200, 100, 60} and {150, 200, 250, 60}.
  Box free = lit.empty() ? Box{0, 0, all.w, 0} : toLocal(lit);
  const std::array<Box, 4> parts{{{0, 0, all.w, free.y},
                                  {0, free.bottom(), all.w, all.h - free.bottom()},
                                  {0, free.y, free.x, free.h},
                                  {free.right(), free.y, all.w - free.right(), free.h}}};
  for (size_t n = 0; n < parts.size(); ++n) {
    shades_[n].blocks = what == allPresses;
    shades_[n].place(parts[n]);
    shades_[n].show(what != nothing && !parts[n].empty());
  }
  glass_.place(free);
  glass_.show(what == allPresses && !canBePressed && !lit.empty());
}
