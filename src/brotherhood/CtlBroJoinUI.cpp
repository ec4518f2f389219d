/*
 * Lists brotherhoods and sends the player's wish to join one. The full list and a search both end
 * in fill(), which marks the list as arrived; until then the timer in the header keeps asking for
 * it. Requests are coroutines that wait for an answer.
 */
#include "brotherhood/CtlBroJoinUI.h"

#include "ui/Usable.h"

CtlBroJoinItem::CtlBroJoinItem(Parent parent) : ListRow(parent, 70) {
  join_.action = [this] { u.refused(i.brotherhood.apply(ubid_)); };
  Columns columns(row);
  join_.place(columns.join);
  members_.place(columns.members);
  leader_.place(columns.leader);
  leader_.setStyle({.size = 19, .colour = look::ink, .wrap = false, .tags = false});
  brotherhood_.place(columns.name);
}

void CtlBroJoinItem::bind(FieldView brotherhood) {
  ubid_ = brotherhood["ubid"].str();
  brotherhood_.set(brotherhood);
  leader_.set(brotherhood["president"].text());
  members_.set(std::to_string(brotherhood["currentMember"].GetNumber()) + '/' +
               std::to_string(brotherhood["maxMember"].GetNumber()));
  update();
}

void CtlBroJoinItem::update() { setUsable(join_, !i.brotherhood.hasApplied(ubid_), "BroApplied"); }

CtlBroJoinUI::CtlBroJoinUI(Parent parent) : Piece(parent, Place::inside()) {
  name_.submits = &search_;
  brotherhoods_.whenEmpty.set("DownloadingData"_t);
}

Routine CtlBroJoinUI::brotherhoodGetList() {
  Answer answer = co_await i.brotherhood.getList();
  // After a failure isListed_ stays as it was, so a list that hasn't arrived is asked for again by
  // again_.
  answer ? fill(*answer) : brotherhoods_.whenEmpty.set("TryLater"_t);
}

// Without a name all are listed again.
Routine CtlBroJoinUI::doSearch() {
  std::string name = name_.value();
  if (name.empty()) {
    start(brotherhoodGetList());
    co_return;
  }
  Answer answer = co_await i.brotherhood.search(name);
  // A failed search leaves the rows as they are.
  if (!answer) co_return;
  fill(*answer);
  if (brotherhoods_.count() == 0) u.toast(text("BroNotFound"), "red");
}

void CtlBroJoinUI::fill(FieldView answer) {
  isListed_ = true;
  // From here an empty list means there is none, no longer that the data is on its way.
  brotherhoods_.whenEmpty.set("BroJoinNoData"_t);
  brotherhoods_.fill(answer["brotherhoodData"],
                     [](CtlBroJoinItem& row, FieldView brotherhood) { row.bind(brotherhood); });
}
