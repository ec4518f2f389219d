/*
 * Walks a queue of text keys. The front one is shown in English and in the player's language,
 * next() uploads what he typed and drops the key, and when the queue runs empty the reward is paid
 * and the panel turns to its thanks. showText() takes its state from the queue alone, so it has to
 * follow each change of the queue.
 */
#include "social/CtlTranslationUI.h"

#include "core/Analytics.h"
#include "core/Goods.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"

namespace {
constexpr Value kExperience = 100, kTimeSand = 1000;
}

CtlTranslationUI::CtlTranslationUI(UIEngine& engine) : Panel(engine, "HelpTranslation"_t) {
  translation_.submits = &next_;
  showText();
}

Value CtlTranslationUI::gems() const { return i.d.db["gameSettings"]["translationGem"].GetNumber(); }

void CtlTranslationUI::about(std::deque<std::string> keys) {
  translationList_ = std::move(keys);
  showText();
}

void CtlTranslationUI::showText() {
  bool isDone = translationList_.empty();
  enContent_.set(isDone ? "" : i.lng.getENText(translationList_.front()));
  targetContent_.set(isDone ? "" : text(translationList_.front()));
  translation_.set("");
  for (Node* part : std::initializer_list<Node*>{&enTitle_, &targetTitle_, &enSheet_, &targetSheet_,
                                                 &translation_, &next_})
    part->show(!isDone);
  for (Node* part : std::initializer_list<Node*>{&thanks_, &ok_}) part->show(isDone);
}

void CtlTranslationUI::next() {
  std::string translation = translation_.value();
  // An empty field sends nothing and keeps the text on show; the second test keeps front() away
  // from an empty queue.
  if (translation.empty() || translationList_.empty()) return;
  i.r.request(service::uploadTranslation,
              {{"lng", i.lng.lngName()}, {"key", translationList_.front()}, {"value", translation}});
  translationList_.pop_front();
  if (translationList_.empty()) reward();
  showText();
}

void CtlTranslationUI::reward() {
  i.goods.gain({{&good::exp, "", kExperience}, {&good::timeSand, "", kTimeSand}, {&good::gem, "", gems()}},
               "translation");
  i.d.syncLocalDB();
  i.analytics.event("gemFromTranslation", "", "", gems());
}
