// The layers of the real-time map. They are shown in place of the city's: its
// world, the cards of its buildings, and the main screen. The change takes
// some frames, under a cover; `Shell::enterRTS` and `exitRTS` ask for it.
#pragma once

#include "ui/UIEngine.h"

class RTSLayers : public Node {
 public:
  RTSLayers(Parent parent, UIEngine& u);

  Node rtsBG{this}, rtsMiddle{this}, rtsOverlay{this}, rtsUI{this};  // from below

 protected:
  void onFrame(float dt) override;

 private:
  Routine enterRTSUI(std::string uaid);
  Routine exitRTSUI();
  void closePopups();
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
