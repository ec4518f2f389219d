// The named states of a node ("still", "Pressed"): how it moves, grows, turns and fades in each.
//
//   Motion motion{this};
//   motion.add("Pressed", 0.2f, [](float t) { return Pose{.scale = 1 - 0.1f * std::sin(t * 3.14f)}; });
//   motion.play("Pressed");
#pragma once

#include "engine/Node.h"

class Motion : public Node {
 public:
  // What it moves is its parent.
  explicit Motion(Parent parent) : Node(parent) {}

  // `pose` gets 0..1 over the given time and then stays at its end. With `endless` it begins again and again.
  using Course = std::function<Pose(float)>;
  void add(std::string state, float seconds, Course pose, std::function<void()> end = {});
  void addEndless(std::string state, float seconds, Course pose);

  void play(std::string_view state);  // leaves it alone if it is the current one
  void restart(std::string_view state);
  const std::string& current() const { return current_; }  // "" before the first
  bool finished() const { return finished_; }

 protected:
  void onFrame(float dt) override;

 private:
  struct State {
    float seconds;
    Course pose;
    std::function<void()> end;
    bool endless;
  };
  std::map<std::string, State, std::less<>> states_;
  std::string current_;
  float time_ = 0;
  bool finished_ = true;
};
