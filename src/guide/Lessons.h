// What a player is taught, a row for each step: where the hand points, and what is said about it.
//
// The state decides which step of a lesson is shown, not the past: the last one whose place can be seen. Who has
// closed the shop is shown the ground again, and who opens it by himself is already there.
#pragma once

#include "core/DataEngine.h"

struct BuildingKind;
struct Good;

// What a step looks at: the player, and what he has before him.
struct Moment {
  DataEngine& i;
  std::function<bool(std::string_view landmark)> sees;
};

struct Step {
  std::string_view index;                 // with "Finished" its flag in the player's data
  std::string place = {};                 // the landmark to which it leads; none: it only says something
  std::string_view words = {};            // a text; none: there is only the hand
  std::string_view onFirstDay = {};       // one that follows it then
  std::string_view answer = {};           // that of its button; none: the player goes on by himself
  bool presses = false;                   // the button does what its place does
  bool drags = false;                     // the place is to be dragged to a free one
  bool waits = false;                     // and there is nothing to press
  bool (*when)(const Moment&) = nullptr;  // besides that its place is there
  std::string (*find)(const DataEngine&) = nullptr;  // the landmark, where it depends on the player
  void (*act)(DataEngine&) = nullptr;                // what its button does besides
  std::array<std::string, 2> (*names)(const DataEngine&) = nullptr;  // for "[1]" and "[2]" in its words

  std::string landmark(const DataEngine& i) const { return find ? find(i) : place; }
  // It is there to be read: once, and before what follows it.
  bool explains() const { return !answer.empty() && !presses; }
};

// What a lesson can't go on without.
struct Need {
  std::string_view lesson = {};  // this one comes first
  const Good* good = nullptr;    // time brings it
  std::string_view work = {};    // the landmark of what is under way
};

struct Lesson {
  std::string_view name;  // that of the task for which the guide line begins it, if there is one
  std::vector<Step> steps;
  bool (*reached)(const DataEngine&) = nullptr;  // its aim, however that came about
  std::vector<Step> after = {};                  // what is shown then, if he was in it
  std::string_view next = {};                    // and what follows at once
  Need (*need)(const Moment&) = nullptr;
  void (*begins)(DataEngine&) = nullptr;
  bool isForAll = false;               // it comes after the first day, too
  const BuildingKind* kind = nullptr;  // it has to fit where the ground is shown

  const Step* at(const Moment& moment) const;     // none: there is nothing to show
  const Step* outro(const Moment& moment) const;  // the same once the aim is reached
};

bool hasScroll(const DataEngine& i);  // for his units

const std::vector<Lesson>& allLessons();
const Lesson* findLesson(std::string_view name);  // none: nobody knows it

// Those that no task begins.
inline constexpr std::string_view kPages = "pages", kFirstBuilding = "firstBuilding", kLoot = "loot",
                                  kKing = "king", kWorldWar = "worldWar";
inline constexpr std::string_view kLastLesson = "task12";
