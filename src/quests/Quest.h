// A quest as the server's table "Tasks" defines it. Its key is also that of the player's record of it in his
// section "tasks": whether it is assigned to him, done, and rewarded.
#pragma once

#include "core/DataEngine.h"
#include "core/Refusal.h"
#include "quests/Condition.h"

struct QuestKind;

struct Quest {
  std::string key;  // "task41"
  const QuestKind* kind = nullptr;
  std::string unlockObj, targetObj;  // what they name is for its kind to say
  Value unlockLv = 0, targetLv = 0;
  Value expGained = 0, timeSand = 0, gem = 0;

  std::vector<Condition> opens;      // all of them have to hold
  std::optional<Condition> reached;  // none: only a deed that `targetObj` names finishes it
  std::string_view text;             // see below
};

// The categories of quests, a row for each: when one opens and when it is reached, how it is told, and where the
// player gets on with it.
struct QuestKind {
  std::string_view category;
  // Sets the conditions. Throws if the quest names something that isn't there.
  void (*read)(Quest& quest, FieldView tables);
  size_t most = 2;          // open ones that the player sees
  bool inOneCheck = false;  // it can open and be reached at once, and so can the next one
  bool isTold = true;       // analytics hear when one opens

  // With "Name" and "Desc" the texts of a quest that has none of its own. They have places for what `names` gives.
  std::string_view text = {};
  using Names = std::vector<std::string>;
  Names (*names)(const DataEngine& i, const Quest& quest) = nullptr;
  Names (*ownNames)(const DataEngine& i, const Quest& quest) = names;  // for a text of its own
  bool isNumberRed = false;  // the first of them, in the description; all others are green
  bool isForUnit = false;    // `unlockObj` is a unit that it makes stronger

  std::string_view way = {};  // the text of the button that leads to the panel; none: there is none
  PanelKey panel = nullptr;
  Refusal (*whyNot)(const DataEngine& i) = nullptr;  // why the panel can't be opened now
};

// The quests of the table in the order of their numbers. One that names something unknown is left out, with a line
// in the log.
std::vector<Quest> readQuests(const DataEngine& i);

std::string getQuestTitle(const DataEngine& i, const Quest& quest);
std::string getQuestDesc(const DataEngine& i, const Quest& quest);
