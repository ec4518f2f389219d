/*
 * Offers the actions that the player may take on the target member, or on himself, and carries
 * them out. update() asks whyNot() for each action and shows its button accordingly. A press goes
 * through confirm(), which waits for the player's yes, acts on the member and then calls closed().
 */
#include "brotherhood/CtlBroManageUI.h"

#include "core/Format.h"
#include "core/Membership.h"
#include "engine/Fonts.h"
#include "storage/Database.h"
#include "ui/Usable.h"

CtlBroManageUI::CtlBroManageUI(Parent parent, Place place) : Piece(parent, place) {
  startHidden();
  close_.picture = "close";
  close_.margin = 4;
  name_.setStyle({.size = 20, .colour = look::ink, .bold = true, .wrap = false, .tags = false});
}

std::string CtlBroManageUI::name() const {
  return getGreenText(plain(i.brotherhood.record()["members"][targetUUID_]["memberName"].text()));
}

void CtlBroManageUI::update() {
  name_.set(i.brotherhood.record()["members"][targetUUID_]["memberName"].text());
  title_.set(Words::key(getBroMemberTitle(i, targetUUID_)));
  offer(promote_, bro::promote);
  offer(demote_, bro::demote);
  offer(kick_, bro::kick);
  offer(quit_, bro::quit);
  // Has to follow the offers above, since it looks at which buttons they left on.
  nothing_.show(!promote_.on() && !demote_.on() && !kick_.on() && !quit_.on());
}

// What his rank doesn't allow isn't offered; what has to wait answers why.
void CtlBroManageUI::offer(Button& button, const BroRight& right) {
  Refusal why = i.brotherhood.whyNot(right, targetUUID_);
  button.show(!why || why.key == "BroManageWait");
  setUsable(button, why);
}

void CtlBroManageUI::promote() {
  bool isOfficerNow = isOfficer(i, targetUUID_);
  std::string rank = getGreenText(text(isOfficerNow ? "BroLeader" : "BroOfficer"));
  std::string question = text(isOfficerNow ? "PromoteLeaderConfirm" : "PromoteConfirm", rank, name());
  start(confirm(bro::promote, std::move(question),
                [this](auto& member) { return i.brotherhood.promote(member); }));
}

// question and act are taken by value because they have to last over the wait; right is held by
// reference and must outlive it.
Routine CtlBroManageUI::confirm(const BroRight& right, std::string question, Act act) {
  // A copy, as the pane may be given another target while the question is open.
  std::string target = targetUUID_, rank(getBroMemberTitle(i, target));
  // It asks about the rank that he has now, and tells what comes of it.
  auto holds = [this, &right, target, rank, wasAlone = isAlone()] {
    // If the target's rank changes, or a second member joins someone who was alone, the question
    // no longer fits and this gives false.
    return !i.brotherhood.whyNot(right, target) && getBroMemberTitle(i, target) == rank &&
           isAlone() == wasAlone;
  };
  UIEngine::Asking asking{
      .question = std::move(question), .yes = "Yes"_t, .no = "No"_t, .holds = std::move(holds)};
  bool isSure = co_await u.confirm(std::move(asking));
  if (!isSure) co_return;
  u.refused(act(target));
  // Reached after a refusal too, so the pane closes either way.
  closed();
}

void CtlBroManageUI::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, look::rowLight, look::round);
}
