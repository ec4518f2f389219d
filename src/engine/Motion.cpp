/*
 * Drives the parent's pose from one named state at a time. Add a state before playing it;
 * restarting sets its first pose, and the frames carry it on.
 */
#include "engine/Motion.h"

#include "engine/Platform.h"

void Motion::add(std::string state, float seconds, Course pose, std::function<void()> end) {
  states_[std::move(state)] = {seconds, std::move(pose), std::move(end), false};
}

void Motion::addEndless(std::string state, float seconds, Course pose) {
  states_[std::move(state)] = {seconds, std::move(pose), {}, true};
}

void Motion::play(std::string_view state) {
  if (state != current_) restart(state);
}

void Motion::restart(std::string_view state) {
  auto found = states_.find(state);
  if (found == states_.end()) throw std::invalid_argument("No such state: " + std::string(state));
  current_ = state;
  time_ = 0;
  finished_ = false;
  parent()->pose = found->second.pose(0);
}

void Motion::onFrame(float dt) {
  if (finished_) return;
  const State& state = states_.find(current_)->second;
  time_ += dt * platform().clock.scale;
  // Halfway through 0.2 s this is 0.5; a state without duration goes to its end pose on the first
  // frame.
  float part = state.seconds > 0 ? time_ / state.seconds : 1;
  if (state.endless) {
    parent()->pose = state.pose(std::fmod(part, 1.f));
  } else {
    parent()->pose = state.pose(std::min(part, 1.f));
    if (part < 1) return;
    // Set before the call, so that a state which `end` starts keeps running.
    finished_ = true;
    if (auto end = state.end) end();  // a copy: it may change the states
  }
}
