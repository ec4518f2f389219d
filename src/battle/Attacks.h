// The player's attacks, one at a time: the server fights, and the report comes with its answer or, if that was
// lost, with a heartbeat. First the battle is paid and counted; when its time is over, it brings and takes what the
// report says.
#pragma once

#include "battle/Report.h"
#include "battle/Search.h"
#include "core/Notice.h"

class Attacks {
 public:
  Attacks(DataEngine& i, Search& search) : i_(i), search_(search) {}

  // Why the troops at home can't leave it: they are still fighting, and some of them may have fallen.
  Refusal whyNotMarch() const;
  // Why the ways into battle are closed to him. Some of them lead to troops that he has sent away.
  Refusal whyNotEnter() const;
  // Why he can't attack anybody now. Panels and rules ask it.
  Refusal whyNot() const;
  Refusal whyNotNow() const;  // the opponent on show
  Refusal attack();           // him. He is gone from the panel, which closes

  // The player's first battle is fought here and not by the server, and he wins it. False: there is no such
  // opponent.
  bool fightFirst(const std::string& id);

  void start();  // the server hears of what it doesn't know
  void frame();

  Notice<const Report&> credited;

 private:
  Routine fight(const AttackMode& mode, std::string id);
  BSONObject request(const AttackMode& mode, const std::string& id) const;
  void mark(Value until);
  void count(Field report);
  void credit(Field report);
  void take(Field report);
  void trim();
  Routine tell(std::string urid);

  DataEngine& i_;
  Search& search_;
  int fighting_ = 0;  // until the server has answered
};
