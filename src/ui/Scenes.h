// The city and the real-time map, each in layers of which one set is shown. The change from one to the other
// takes some frames, under a cover; `Shell::enterRTS` and `exitRTS` ask for it.
#pragma once

#include "ui/UIEngine.h"

class Scenes : public Node {
 public:
  Scenes(Parent parent, UIEngine& u);

  // --- From below. What is written over the city is the layer of the screens.
  Node backUICanvas{this}, buildingUICanvas{this};
  Node rtsBG{this}, rtsMiddle{this}, rtsOverlay{this}, rtsUI{this};

 protected:
  void onFrame(float dt) override;

 private:
  Routine enterRTSUI(std::string uaid);
  Routine exitRTSUI();
  bool rtsPollFinished() const { return poll_.expired(); }

  struct Step {
    Node& layer;
    bool on;
  };
  RoutineOf<void> change(std::vector<Step> steps);

  UIEngine& u_;
  std::weak_ptr<void> change_;  // the one that is going on
  std::weak_ptr<void> poll_;    // the last question for an arena, until it is answered
};
