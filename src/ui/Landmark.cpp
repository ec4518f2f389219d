/*
 * Keeps the engine's list of landmarks true: each enters when built and leaves when destroyed, so
 * no dead pointer stays behind.
 */
#include "ui/Landmark.h"

#include "ui/UIEngine.h"

Landmark::Landmark(Parent parent, std::string itsName)
    : Node(parent), name(std::move(itsName)), u_(above<UIEngine>()) {
  startHidden();
  u_.landmarks.push_back(this);
}

Landmark::~Landmark() { std::erase(u_.landmarks, this); }
