#include "ui/Question.h"

Question::Question(Parent parent, std::string question, std::string yes, std::string no)
    : Cover(parent),
      question_(&sheet_, std::move(question), {30, 20, 440, 112},
                {.size = 20, .colour = look::ink, .align = Align::centre}) {
  no_.setCaption(std::move(no));
  no_.face = look::plain;
  yes_.setCaption(std::move(yes));
}

void Question::Sheet::draw(Canvas& canvas) { look::sheet(canvas, box().size()); }
