// Whom the player looks at before an attack. Each function says at once why not; what a search brings is told
// by `found`, and paid in the same step.
//
//   u.refused(i.battle.search.begin(attack::normal));
#pragma once

#include "battle/AttackMode.h"
#include "core/DataEngine.h"
#include "core/Notice.h"

class Search {
 public:
  explicit Search(DataEngine& i) : i_(i) {}

  // --- The opponent on show
  const AttackMode* mode() const { return mode_; }  // none: there is nobody
  const std::string& id() const { return id_; }
  FieldView opponent() const;             // what is known of him; nothing: he is gone
  bool isStillThere() const;              // nobody waits for ever to be attacked
  int number() const { return number_; }  // rises with each: what is estimated for him is asked once

  // --- Finding one
  Refusal whyNot(const AttackMode& mode) const;
  // What he is asked before he pays for one; empty: nothing.
  std::string_view question(const AttackMode& mode) const;
  Refusal begin(const AttackMode& mode);
  Refusal next();                                     // another one of the same kind
  void show(const AttackMode& mode, std::string id);  // one whom the player has chosen himself
  // The attacker of a report. For the player's brotherhood it is one of its wanted list.
  Refusal revenge(std::string target, std::string urid, bool isForBrotherhood = false);
  // The one on show is attacked, and nobody is any more. The others stay until the battle is over.
  std::pair<const AttackMode&, std::string> take();
  void leave();  // the panel was closed
  // A mode's `next` hands over the answer by which it has found nobody: the player reads why.
  void refused(BSONObject answer) { refusal_ = std::move(answer); }

  Notice<bool> found;  // somebody, who is on show now; or nobody, and the player was told so

 private:
  Routine find(const AttackMode& mode, std::string shown);
  Routine findTarget(BSONObject parameters);

  DataEngine& i_;
  const AttackMode* mode_ = nullptr;
  std::string id_;
  int number_ = 0;
  int searching_ = 0;
  BSONObject refusal_;
};
