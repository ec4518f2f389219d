#include "ui/CtlRewardUI.h"

#include "engine/AnimColorSin.h"
#include "engine/Platform.h"
#include "ui/CtlAudio.h"

namespace {

constexpr int kColumns = 5, kRows = 2;  // that are seen at once
constexpr float kEdge = 24, kTitle = 30, kLeast = 320, kChest = 116;
constexpr float kGlow = 10;                                     // around a rare good
constexpr float kShakes = 0.4f, kComes = 0.22f, kNext = 0.12f;  // seconds

// What is rare glows.
class Reward : public GoodTile {
 public:
  using GoodTile::GoodTile;

 protected:
  void update() override {
    GoodTile::update();
    glow_.show(isRare());
  }
  void arrange() override {
    GoodTile::arrange();
    giveBox(glow_, {0, 0, boxNow().w, boxNow().h});
  }

 private:
  struct Glow : Node {
    using Node::Node;
    void draw(Canvas& canvas) override {
      Box all{0, 0, box().w, box().h};
      for (float out = 0; out < kGlow; out += 2)
        canvas.frame(all.grown(out), look::accent.faded(1 - out / kGlow), 3, look::round + out);
    }
  } glow_{this};
  AnimColorSin beats_{&glow_, {.r = false, .g = false, .b = false, .a = true}};

  void onShown() override { beats_.allowAnim = true; }
};

}  // namespace

CtlRewardUI::CtlRewardUI(Parent parent) : Piece(parent) {
  opens_ = true;
  goods_.make = [](Node& list) -> GoodTile& { return list.makeHidden<Reward>(); };
  goods_.content.margins = {kGlow, kGlow, kGlow, kGlow};
}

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
  const auto& [lots, chest] = waiting_.front();
  layOut(static_cast<int>(lots.size()), !chest.empty());
  goods_.fill(lots, [](GoodTile& tile, const Lot& lot) { tile.set(lot); });
  chest_.show(!chest.empty());
  chest_.set(chest);
  ok_.hide();
  time_ = 0;
  for (int n = 0; n < goods_.count(); ++n) pose(n);
  show();
}

void CtlRewardUI::layOut(int count, bool isChest) {
  auto span = [](int cells, float size) {
    return static_cast<float>(cells) * (size + look::gap) - look::gap + 2 * kGlow;
  };
  float width = span(std::min(count, kColumns), GoodTile::size.w);
  float height = span(std::min((count + kColumns - 1) / kColumns, kRows), GoodTile::size.h);

  // The chest stands on the upper edge.
  const float above = isChest ? kChest / 2 : 0;
  Size size{std::max(kLeast, width + 2 * kEdge),
            above + height + kTitle + look::line + 3 * kEdge - 2 * kGlow};
  Room room(Place::inside({kEdge, kEdge / 2 + above, kEdge, kEdge}), kEdge / 2 - kGlow);
  sheet_.place(Place::inside({0, above, 0, 0}).middle(size));
  chest_.place(Room(Place::inside({0, -kChest / 2, 0, 0})).top({kChest, kChest}));
  title_.place(room.top(kTitle));
  ok_.place(room.bottom({200, look::line}));
  goods_.place(room.rest().middle({width, height}));
}

// --- How they come

float CtlRewardUI::startOf(int number) const {
  return (chest_.on() ? kShakes : 0) + kNext * static_cast<float>(std::min(number, kColumns * kRows));
}

void CtlRewardUI::pose(int number) {
  const float part = std::clamp((time_ - startOf(number)) / kComes, 0.f, 1.f);
  Pose& pose = goods_.row(number).pose;
  pose.tint.a = std::min(1.f, 3 * part);
  pose.scale = part < 1 ? 0.4f + 0.6f * part + 0.35f * std::sin(part * 3.14f) : 1;
}

void CtlRewardUI::onFrame(float dt) {
  if (!isComing()) return;
  if (platform().pointer.pressed && platform().pointer.pressedOn) return comeAll();
  const float before = std::exchange(time_, time_ + dt * platform().clock.scale);
  auto passes = [&](float moment) { return before <= moment && time_ > moment; };
  if (chest_.on()) {
    chest_.pose.turn = time_ < kShakes ? 8 * std::sin(time_ / kShakes * 25) : 0;
    if (passes(kShakes)) openChest();
  }
  for (int n = 0; n < goods_.count(); ++n) {
    pose(n);
    if (n < kColumns * kRows && passes(startOf(n)))
      sparks_.burst(sparks_.toLocal(goods_.row(n).rect().centre()));
  }
  ok_.show(time_ > startOf(goods_.count() - 1) + kComes);
}

void CtlRewardUI::openChest() {
  const std::string& chest = waiting_.front().chest;
  if (chest.empty()) return;
  chest_.set(chest + "Open");
  chest_.pose.turn = 0;
  u.ctlAudio.chestOpen();
  sparks_.burst(sparks_.toLocal(chest_.rect().centre()));
}

void CtlRewardUI::comeAll() {
  if (time_ <= kShakes) openChest();
  time_ = startOf(goods_.count() - 1) + kComes;
  for (int n = 0; n < goods_.count(); ++n) pose(n);
  ok_.show();
}
