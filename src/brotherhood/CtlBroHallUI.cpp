/*
 * Runs the hall: a member list and, beside it, either facts about the brotherhood or the pane for
 * a chosen member. choose() switches between the two and marks the row, and manage_ keeps the
 * chosen id. fill() runs on opening and at each change of the brotherhood, and chooses anew since
 * the rows may have changed.
 */
#include "brotherhood/CtlBroHallUI.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "storage/Database.h"
#include "ui/Usable.h"

CtlBroMemberItem::CtlBroMemberItem(Parent parent)
    : Choice(parent, {0, look::touch}), i_(above<UIEngine>().i) {
  Columns columns(ListRow::room());
  title_.place(columns.title);
  name_.place(columns.name);
  name_.setStyle({.size = 19, .colour = look::ink, .bold = true, .wrap = false, .tags = false});
  honor_.place(columns.honor);
  contribution_.place(columns.contribution);
}

void CtlBroMemberItem::update() {
  FieldView member = i_.brotherhood.record()["members"][id()];
  title_.set(Words::key(getBroMemberTitle(i_, id())));
  name_.set(member["memberName"].text());
  honor_.set(getNumberText(member["gloryMedals"].GetNumber(), i_.lng));
  contribution_.set(getNumberText(member["contribution"].GetNumber(), i_.lng));
}

void CtlBroMemberItem::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, chosen ? look::chosen : isDown() ? look::edge : look::row, look::round);
}

CtlBroHallUI::CtlBroHallUI(Parent parent) : Piece(parent, Place::inside()) {
  memberList_.keepsPlace = true;
  memberList_.whenEmpty.set("NoBro"_t);
  announcement_.setStyle({.size = 18, .colour = look::ink, .tags = false});
  announcement_.down = Align::start;
  // The pane closes by asking the hall to choose nobody.
  manage_.closed = [this] { choose(""); };
  i.brotherhood.changed.connect([this] { fill(); });
}

void CtlBroHallUI::onShown() {
  fill();
  choose("");
  memberList_.toStart();
}

void CtlBroHallUI::fill() {
  memberList_.fill(i.brotherhood.members(), [this](CtlBroMemberItem& row, FieldView member) {
    std::string id = member.key();
    // A press on the chosen member lets go of him: with A chosen, A gives an empty id and B gives
    // B. The target is read at the press, not when the row is bound.
    row.bind(id, [this, id] { choose(id == manage_.target() ? "" : id); });
  });
  // A chosen member who has left meanwhile is dropped, and the pane with him.
  bool isThere = i.brotherhood.record()["members"].HasField(manage_.target());
  choose(isThere ? manage_.target() : "");
}

void CtlBroHallUI::choose(const std::string& memberID) {
  manage_.manage(memberID);
  manage_.show(!memberID.empty());
  about_.show(memberID.empty());
  for (int n = 0; n < memberList_.count(); ++n)
    memberList_.row(n).chosen = !memberID.empty() && memberList_.row(n).id() == memberID;
}

void CtlBroHallUI::update() {
  FieldView record = i.brotherhood.record();
  brotherhood_.set(record);
  war_.set(Words::key(i.brotherhood.war.statusText()));
  broCoin_.set(i.goods.held(good::broCoin));
  members_.set(text("BroMemberNr") + ' ' + std::to_string(record["currentMember"].GetNumber()) + '/' +
               std::to_string(record["maxMember"].GetNumber()));
  std::string desc = record["brotherhoodDesc"].text();
  announcement_.set(desc.empty() ? text("BroAnnounceHint") : desc);
  setUsable(announce_, i.brotherhood.whyNot(bro::announce));
}
