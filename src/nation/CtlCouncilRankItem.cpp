/*
 * Fills one row in one of three ways: a held seat, a vacancy or the leader of a past term.
 * bindSeat() and bindTerm() both go through bind() and then write their own columns.
 */
#include "nation/CtlCouncilRankItem.h"

#include "core/Format.h"
#include "ui/GuardName.h"

CtlCouncilRankItem::CtlCouncilRankItem(Parent parent) : ListRow(parent, 48) {
  president_.setStyle({.size = 19, .colour = look::ink, .wrap = false, .tags = false});
}

void CtlCouncilRankItem::bind(FieldView seat) {
  FieldView info = seat["brotherhoodInfo"];
  rank_.set("SC" + std::to_string(seat["rank"].GetNumber()));
  // brotherhood_ and name_ share a column, so both are switched here and, the other way round, in
  // bindVacancy().
  brotherhood_.show();
  brotherhood_.set(GroupLine::read(info));
  name_.hide();
  president_.set(guardName(*this, "GovernorOf", info["governorOf"].text(), info["president"].text()));
}

void CtlCouncilRankItem::bindSeat(FieldView seat, Value civPointsOfAll) {
  bind(seat);
  auto number = [](Value value) { return static_cast<double>(value); };
  // As doubles, 250 points of 1000 give 0.25 and so 25 percent; whole numbers would give 0.
  double share = safeDivide(number(seat["civPoints"].GetNumber()), number(civPointsOfAll));
  share_.set(getPercentText(100 * share, 1, i.lng));
  buff_.set(getPercentText(number(seat["buff"].GetNumber()) / 100, 1, i.lng));
}

void CtlCouncilRankItem::bindVacancy(Value rank) {
  rank_.set("SC" + std::to_string(rank));
  brotherhood_.hide();
  name_.show();
  name_.set("Vacancy"_t);
  for (Text* text : {&president_, &share_, &buff_}) text->set("- -");
}

void CtlCouncilRankItem::bindTerm(FieldView seat, Value term) {
  bind(seat);
  term_.set("#" + std::to_string(term) + ' ' + text("SupremeCouncil"));
}
