// A question over everything else, with one answer or two. `UIEngine::confirm` asks it.
#pragma once

#include "engine/Button.h"
#include "engine/Cover.h"
#include "engine/ScrollView.h"
#include "ui/PopIn.h"

class Question : public Cover {
 public:
  // Without a `no` there is only one answer.
  Question(Parent parent, Words question, Words yes, Words no);

  std::optional<bool> answer;

  bool onBack() override {
    answer = false;
    return true;
  }

 private:
  struct Sheet : Node {
    using Node::Node;
    bool solid() const override { return true; }
    void draw(Canvas& canvas) override { look::sheet(canvas, box().size()); }
  };
  Sheet sheet_{this};
  PopIn opening_{&sheet_};
  ScrollView page_{&sheet_};  // the question can be long
  Text question_;
  Button no_, yes_;
};
