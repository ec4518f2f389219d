// The arenas that this server plays, and who looks on.
//
// An arena is played on when somebody asks for it, each second while somebody looks on, and with the heartbeats of
// those who have troops there. What happens to real players' troops is stored; all else follows again from that.
// Where nobody has troops, and nobody has asked for an hour, it begins anew.
#pragma once

#include "server/ArenaGame.h"
#include "server/ArenaView.h"

struct Realm;

class Arenas {
 public:
  explicit Arenas(Realm& realm) : realm_(realm) {}

  // An arena, played on to now.
  struct Visit {
    RTSArena& arena;
    const ArenaRules rules;
    ArenaGame game{arena, rules};

    Visit(RTSArena& itsArena, ArenaRules itsRules) : arena(itsArena), rules(std::move(itsRules)) {}
    Visit(const Visit&) = delete;
  };
  Visit visit(const std::string& id);
  void keep(RTSArena& arena);  // after a player has done something there

  std::vector<std::string> allFor(FieldView player);  // open or not
  BSONObject row(const std::string& id);  // of the table "arenas"; nothing: there is no such arena

  void enter(RTSArena& arena, const std::string& player);             // from now on he is known as he is now
  BSONObject show(const std::string& id, const std::string& player);  // and he hears of all changes
  // His game moves the troops when the answer comes, before or after the next message about changes. So that message
  // tells all that he has in both places.
  void deployed(const std::string& id, const ArenaGame::Deploy& order);
  // Tells a few of those who look on, so that requests are answered in between. True: others still wait for it.
  bool tellChanges();

  // Plays on where he has troops, and brings what his places have paid.
  void settle(const std::string& player);

 private:
  struct Played {
    RTSArena arena;
    int64_t asked = 0;
    Value told = 0;                  // the version that all who look on have
    std::optional<ArenaSheet> news;  // that those who wait hear of
    // What they know, by player. Nothing: he is to fetch the arena again.
    std::map<std::string, std::optional<Written>> views;
  };

  ArenaRules rulesOf(const std::string& id);
  Played& load(const std::string& id);
  void bringHome(RTSArena& arena);
  void payOut(RTSArena& arena, const std::string& player);
  void writeNews();
  void tell(Played& played, const std::string& player);

  Realm& realm_;
  std::map<std::string, Played> played_;
  // Who still has to hear the news, after the id of the arena.
  std::deque<std::pair<std::string, std::string>> waiting_;
};
