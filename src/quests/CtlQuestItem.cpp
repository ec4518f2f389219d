/*
 * Shows one quest with its rewards and a single button place, used by jump_ until the quest is
 * finished and by claim_ after that.
 */
#include "quests/CtlQuestItem.h"

#include "core/Format.h"
#include "ui/Usable.h"

void CtlQuestItem::bind(const Quest& quest) {
  // A copy, so the row does not depend on the caller's quest.
  quest_ = quest;
  title_.set(getQuestTitle(i, quest));
  content_.set(getQuestDesc(i, quest));
  content_.down = Align::start;
  hint_.show(quest.kind->isForUnit && quest.unlockObj != "any");
  if (hint_.on()) hint_.set(text("QuestScrollHint") + getGreenText(text(quest.unlockObj)));
  for (auto [row, amount] :
       {std::pair(&rewardExp_, quest.expGained), std::pair(&rewardTimeSand_, quest.timeSand),
        std::pair(&rewardGem_, quest.gem)}) {
    row->show(amount > 0);
    row->set(amount);
  }
  if (quest.kind->panel) jump_.setCaption(Words::key(quest.kind->way));
  update();
}

void CtlQuestItem::update() {
  if (!quest_.kind) return;
  bool isFinished = i.quests.tasks.isQuestFinished(quest_.key);
  jump_.show(!isFinished && quest_.kind->panel);
  // A quest without a panel has nowhere to jump: claim_ shows from the start, but is unusable
  // until the quest is finished.
  claim_.show(!jump_.on());
  auto whyNot = quest_.kind->whyNot;
  setUsable(jump_, whyNot ? whyNot(i) : Refusal());
  setUsable(claim_, isFinished, "NotDoneYet");
  way_.name = isFinished ? "BtnClaim" : "";
}
