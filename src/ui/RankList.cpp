/*
 * Lays out a ranking and fills its rows. The titles and each row cut their width by the same rule,
 * which keeps headings above their columns. Rows are made hidden, with the columns settled once;
 * after that each record only changes what they show.
 */
#include "ui/RankList.h"

#include "core/Format.h"
#include "core/Goods.h"

namespace {

// Takes the columns off the room one after the other, and the name gets what is left. A column
// without a heading takes no width. Number and count take 100 each but use 88, which leaves a gap
// of 12.
struct Cut {
  Cut(Room room, const RankList::Columns& columns)
      : place(room.left(60)),
        opens(columns.opens.empty() ? Place() : room.right({170, look::touch})),
        pays(columns.pays.empty() ? Place() : room.right(170)),
        number(columns.number.empty() ? Place() : Room(room.right(100)).left(88)),
        count(columns.count.empty() ? Place() : Room(room.right(100)).left(88)),
        who(room.rest()) {}

  // The order matters: members are set up as declared here, and each takes its part of what the
  // former ones left.
  Place place, opens, pays, number, count, who;
};

}  // namespace

RankList::RankList(Parent parent, Place place, Columns columns)
    : Piece(parent, place), columns_(std::move(columns)) {
  placeTitle_.setStyle(look::centred(look::small));
  for (Text* title : {&countTitle_, &numberTitle_}) title->setStyle(look::inColumn(look::small));
  for (Text* title : {&whoTitle_, &paysTitle_}) title->setStyle(look::small);
  Cut cut(ListRow::room(), columns_);
  placeTitle_.place(cut.place);
  whoTitle_.place(cut.who);
  countTitle_.place(cut.count);
  numberTitle_.place(cut.number);
  paysTitle_.place(cut.pays);
  rows_.whenEmpty.set("DownloadingData"_t);
  rows_.make = [this](Node& list) -> Row& { return list.makeHidden<Row>(columns_); };
}

RankList::Row::Row(Parent parent, const Columns& columns) : ListRow(parent) {
  Cut cut(row, columns);
  place_.place(cut.place);
  player_.place(cut.who);
  player_.dashes = columns.dashes;
  group_.place(cut.who);
  count_.place(cut.count);
  count_.show(!columns.count.empty());
  number_.place(cut.number);
  number_.show(!columns.number.empty());
  pays_.place(cut.pays);
  pays_.show(!columns.pays.empty());
  open_.place(cut.opens);
  open_.setCaption(columns.opens);
}

// Sets both sides of each choice, so that nothing stays from the entry the row showed before.
void RankList::Row::set(const Entry& entry) {
  chosen = entry.isOwn;
  place_.set(std::to_string(entry.place));
  count_.set(getNumberText(entry.count, i.lng));
  number_.set(getNumberText(entry.number, i.lng));
  open_.action = entry.open;
  open_.show(static_cast<bool>(entry.open));

  auto* player = std::get_if<PlayerLine::Player>(&entry.who);
  player_.show(player);
  group_.show(!player);
  if (player) {
    player_.set(*player);
  } else {
    const auto& group = std::get<GroupLine::Brotherhood>(entry.who);
    // A group without a name is shown by its nation.
    group.name.empty() ? group_.setNation(group.nation) : group_.set(group);
  }

  nothing_.show(entry.pays.empty());
  // Lots beyond the second are left out: of three, the first two are shown.
  int count = static_cast<int>(std::min(entry.pays.size(), goods_.size()));
  for (int n = 0; n < static_cast<int>(goods_.size()); ++n) {
    IconAmount& good = goods_[static_cast<size_t>(n)];
    good.show(n < count);
    if (n >= count) continue;
    const Lot& lot = entry.pays[static_cast<size_t>(n)];
    // The columns are shared among the lots there are, so a single one has the whole width.
    good.place(Place::inside({0, 16, 0, 16}).column(n, count));
    good.icon.set(i.goods.getPicture(lot));
    good.set(lot.amount);
  }
}
