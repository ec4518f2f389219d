#include "ui/ToastMsgFast.h"

namespace {
constexpr float kStays = 1.5f, kFades = 0.5f;
constexpr std::ptrdiff_t kMostLines = 8;
}  // namespace

class ToastMsgFast::Line : public Node {
 public:
  Line(Parent parent, std::string msg)
      : Node(parent, {0, 0, 0, 34}),
        text_(this, std::move(msg), {}, look::centred(look::in(look::gained, look::onDark))) {}

 protected:
  void onFrame(float dt) override {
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

void ToastMsgFast::makeLines() {
  while (!waiting_.empty() && std::ranges::count_if(children(), &Node::on) < kMostLines) {
    make<Line>(std::move(waiting_.front()));
    waiting_.pop_front();
  }
}
