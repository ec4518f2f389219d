#include "ui/Question.h"

#include "engine/Platform.h"

namespace {
constexpr float kWidth = 560, kEdge = 24, kTallest = 360;
}

Question::Question(Parent parent, Words question, Words yes, Words no)
    : Cover(parent, look::veil),
      question_(&page_.content, std::move(question), {}, look::centred(look::body)),
      no_(&sheet_, no, [this] { answer = false; }),
      yes_(
          &sheet_, std::move(yes), [this] { answer = true; }, {}, look::yes) {
  float inside = kWidth - 2 * kEdge;
  float words = std::clamp(question_.wish(inside).h, 64.f, kTallest), height = words + look::line + 3 * kEdge;
  page_.place(kEdge, kEdge, inside, words);
  question_.place(0, 0, inside, std::max(question_.wish(inside).h, words));
  sheet_.place((Platform::stage.w - kWidth) / 2, (Platform::stage.h - height) / 2, kWidth, height);

  bool hasNo = !no.empty();
  float width = (inside - kEdge) / 2, top = height - kEdge - look::line;
  no_.show(hasNo);
  no_.place(kEdge, top, width, look::line);
  yes_.place(hasNo ? kWidth - kEdge - width : (kWidth - width) / 2, top, width, look::line);
}
