// What the game adds to each kind of battle: where its opponents come from, what it costs, what follows. Those
// against players stand here; a later folder has rows of its own:
//
//   i.battle.add(attack::broWar);  // once, in the constructor of its rules
//   u.refused(i.battle.search.begin(attack::broWar));
#pragma once

#include "combat/BattleMode.h"
#include "core/Cost.h"
#include "core/Deeds.h"
#include "core/Refusal.h"
#include "engine/Routine.h"

struct AttackMode {
  enum Head { player, story };  // what stands at the head of the panel

  const BattleMode& battle;
  std::string_view title;        // a text
  bool isRevenge = false;        // the title is red
  bool leadsBack = false;        // to the panel from which the player has come
  std::string_view notice = {};  // a text: what is at stake
  Head head = player;
  std::string_view sentences = {};  // of reports: "Normal" is in "NormalAtkWon" and "NormalDefenseDefeated"
  bool tellsCouncil = false;        // they tell what the council adds to the attack

  std::string_view gone = "TimeoutRematch";  // a text: the opponent on show has waited too long

  // --- Whom to attack
  // Brings the opponent who follows the one on show, and tells his id. Empty: there is nobody. No function: the
  // player chooses from a list, and the panel has no other one.
  RoutineOf<std::string> (*next)(DataEngine& i, std::string shown) = nullptr;
  Cost (*searchPrice)(const DataEngine& i) = nullptr;  // paid when he is there
  void (*leave)(DataEngine& i) = nullptr;              // the player has gone, or the battle is over
  std::array<std::string_view, 3> searched = {};       // what analytics hear: category, action and label
  bool isOneSearch = false;                            // they hear only of the first opponent

  // --- The attack
  Refusal (*whyNot)(const DataEngine& i) = nullptr;  // besides what holds for all
  Cost (*price)(const DataEngine& i) = nullptr;      // paid with the report

  // --- What a battle counts for, in the step that pays it
  std::array<std::string_view, 2> counters = {};  // paths in the player's data
  std::optional<Deed> fought = {}, asked = {};    // `asked`: the server has fought it
  void (*follow)(DataEngine& i, FieldView report) = nullptr;
  void (*answered)(DataEngine& i, FieldView answer) = nullptr;  // only if the answer has come

  // --- And when its report is credited
  std::string_view chest = {};  // of the king
  bool isMatch = false;         // it counts for win rate and streak
};

namespace attack {
extern const AttackMode normal, target;
}  // namespace attack
