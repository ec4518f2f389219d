// A question over everything else, with a yes and a no. `UIEngine::confirm` asks it.
#pragma once

#include "engine/Button.h"
#include "engine/Cover.h"

class Question : public Cover {
 public:
  Question(Parent parent, std::string question, std::string yes, std::string no);

  std::optional<bool> answer;

  bool onBack() override {
    answer = false;
    return true;
  }

 private:
  struct Sheet : Node {
    using Node::Node;
    void draw(Canvas& canvas) override;
  };
  Sheet sheet_{this, {230, 200, 500, 220}};
  Text question_;
  Button no_{&sheet_, "", [this] { answer = false; }, {40, 144, 190, 52}};
  Button yes_{&sheet_, "", [this] { answer = true; }, {270, 144, 190, 52}};
};
