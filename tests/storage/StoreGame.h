// A game that has only its store: the program's own objects,
// and a key in place of the link that would bring it.
#pragma once

#include "datatree/Sections.h"
#include "storage/Database.h"
#include "tests/shared/TestPlatform.h"

inline constexpr char kPermKey[] = "PERMKEYPERMKEYAB";

class StoreGame : public Root {
 public:
  explicit StoreGame(Platform& platform, const std::filesystem::path& folder = {})
      : Root(platform), accounts(platform), d(*this, nucleus, accounts, folder) {}

  Nucleus nucleus;
  LocalAccounts accounts;
  Database d;

  // Runs a routine to its end and gives its result.
  template <class T>
  T wait(RoutineOf<T> routine) {
    std::optional<T> result;
    start([&]() -> Routine { result = co_await std::move(routine); });
    Hand(platform()).waitUntil([&] { return result.has_value(); });
    return result.value();
  }

 private:
  void onStep() override { nucleus.update(); }
};

// One run of such a game, from its start to its end.
class StoreRun : public Platform {
 public:
  explicit StoreRun(const std::filesystem::path& data, const std::filesystem::path& folder = {})
      : Platform(testOptions(data)), game(play<StoreGame>(folder)), d(game.d) {}

  bool save() { return game.wait(d.save()); }
  // The start with an account file, to the point at which the player's data is there.
  Database::Loaded load(std::string_view key = kPermKey) {
    d.readAuthFromFile();
    d.setPermKey(std::string(key));
    return game.wait(d.continueInitFromEncryptedFile());
  }

  StoreGame& game;
  Database& d;
};

// A player with something in each section.
inline XSONObject smallPlayer() {
  XSONObject player;
  for (const Section& section : kSections)
    player[section.name] = BSONObject{{"of", section.name}, {"amount", 0}};
  player["playerInfo"] =
      BSONObject{{"uuid", "4d0c-77"},   {"username", "ann@example.com"}, {"password", "ann's own"},
                 {"permKey", kPermKey}, {"memKey", 8127364510293},       {"serverTime", 1'767'225'600'000},
                 {"amount", 0}};
  return player;
}
