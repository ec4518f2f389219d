#include "ui/ToastMsgFast.h"

#include "ui/UIEngine.h"

namespace {
constexpr float kStays = 1.5f, kFades = 0.5f;
constexpr std::ptrdiff_t kMostLines = 8;
constexpr float kLine = 34;
}  // namespace

class ToastMsgFast::Line : public Node {
 public:
  Line(Parent parent, std::string msg)
      : Node(parent, {0, 0, 0, kLine}),
        text_(this, std::move(msg), {}, look::centred(look::in(look::gained, look::onDark))) {}

 protected:
  void onFrame(float dt) override {
    if (parent()->pose.tint.a == 0) return;
    left_ -= dt;
    pose.tint.a = std::clamp(0.5f + 0.5f * (left_ + kFades) / kFades, 0.f, 1.f);
    if (left_ <= -kFades) destroy();
  }
  void arrange() override { giveBox(text_, {20, 0, boxNow().w - 40, boxNow().h}); }
  void draw(Canvas& canvas) override {
    Size size = box().size();
    float width = std::min(size.w, text_.measured().w + 40);
    canvas.box({(size.w - width) / 2, 0, width, size.h}, look::toast, size.h / 2);
  }

 private:
  float left_ = kStays;
  Text text_;
};

void ToastMsgFast::toast(std::string msg) {
  if (msg.empty()) return;
  waiting_.push_back(std::move(msg));
  makeLines();
}

std::optional<float> ToastMsgFast::topFor(std::ptrdiff_t lines, ToBeRead::Order order) const {
  Box wanted = box();
  wanted.h = static_cast<float>(lines) * (kLine + spacing);
  return ToBeRead::freeTop(above<UIEngine>(), wanted, order);
}

std::optional<float> ToastMsgFast::topFor(std::ptrdiff_t lines) const {
  return topFor(lines, topFor(1, ToBeRead::toast) ? ToBeRead::gains : ToBeRead::opened);
}

// While a message has taken the last free place, the lines wait unseen.
void ToastMsgFast::onFrame(float) {
  makeLines();
  auto lines = std::ranges::count_if(children(), &Node::on);
  if (!lines) return;
  auto top = topFor(lines);
  pose.tint.a = top || !topFor(1, ToBeRead::toast) ? 1 : 0;
  pose.move.y = top.value_or(box().y) - box().y;
}

void ToastMsgFast::makeLines() {
  if (above<UIEngine>().isRewarding()) return;
  while (!waiting_.empty()) {
    auto lines = std::ranges::count_if(children(), &Node::on);
    if (lines >= kMostLines || (lines > 0 && !topFor(lines + 1))) return;
    make<Line>(std::move(waiting_.front()));
    waiting_.pop_front();
  }
}
