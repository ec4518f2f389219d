#include "ui/CtlRewardUI.h"

#include "ui/CtlAudio.h"

namespace {
constexpr int kColumns = 5, kRows = 2;  // that are seen at once
constexpr float kEdge = 24, kTitle = 30, kLeast = 320;
}  // namespace

void CtlRewardUI::add(Shell::Rewards rewards) {
  waiting_.push_back(std::move(rewards));
  if (waiting_.size() == 1) showFirst();
}

void CtlRewardUI::next() {
  if (!waiting_.empty()) waiting_.pop_front();
  hide();
  if (!waiting_.empty()) showFirst();
}

void CtlRewardUI::showFirst() {
  const auto& [lots, isChest] = waiting_.front();
  const int count = static_cast<int>(lots.size());
  auto span = [](int cells, float size) {
    return static_cast<float>(cells) * (size + look::gap) - look::gap;
  };
  float width = span(std::min(count, kColumns), GoodTile::size.w);
  float height = span(std::min((count + kColumns - 1) / kColumns, kRows), GoodTile::size.h);

  Size size{std::max(kLeast, width + 2 * kEdge), height + kTitle + look::line + 3 * kEdge};
  Room room(Place::inside({kEdge, kEdge / 2, kEdge, kEdge}), kEdge / 2);
  sheet_.place(Place::inside().middle(size));
  title_.place(room.top(kTitle));
  ok_.place(room.bottom({200, look::line}));
  goods_.place(room.rest().middle({width, height}));

  goods_.fill(lots, [](GoodTile& tile, const Lot& lot) { tile.set(lot); });
  show();
  if (isChest) u.ctlAudio.chestOpen();
}
