// The players. Each has a folder that only the owner of the server can read, with three records: his data, as the game
// knows it; apart from it his account, which never leaves the server; and whom he may attack (Offers.h).
#pragma once

#include "datatree/BSONObject.h"
#include "server/Guesses.h"

class Log;
class Store;
class Tables;

namespace record {
inline constexpr std::string_view player = "players/*/player", account = "players/*/account", names = "names";
}

struct NewPlayer {
  std::string name, password;
  std::string permKey;  // of the player's files on his device
  int64_t memKey = 0;
};

// Under this name the server itself speaks.
inline constexpr std::string_view kServerSpeaks = "Palisade";

// Whether one of these records bears the name, or one that differs in capitals, width and blanks only.
bool hasName(FieldView records, std::string_view name);

class Players {
 public:
  enum class Proof { wrong, right, notNow };  // not now: there were too many wrong ones before

  Players(Store& store, Tables& tables, GameTime& time, Log& log);

  // For a new player, or for this one. The names of the table "players" are taken from the beginning.
  bool isTaken(std::string_view name, std::string_view uuid = {});
  // A new player from the template "newPlayer"; his uuid. Empty: somebody has exactly this name.
  std::string make(const NewPlayer& account);
  // False: somebody else has it.
  bool rename(std::string_view uuid, const std::string& name, const std::string& password);
  std::string find(std::string_view name);  // his uuid; empty: there is no such player
  // Whom somebody means who types this: the player of this name or else the only one whose name is like it, also if
  // he goes on where a new name is cut.
  std::string meant(const std::string& typed);
  std::string name(std::string_view uuid);
  bool hasPassword(std::string_view uuid, const std::string& password);

  // Whether he who sends this password from this address is the player.
  Proof prove(std::string_view uuid, const std::string& password, const std::string& address);
  // The same for a password that was typed by hand. It may differ from his in what nobody sees, or go on where a new
  // one is cut: then it becomes his.
  Proof proveTyped(std::string_view uuid, std::string& password, const std::string& address);
  // Whether the player has proved at this address who he is.
  bool isAt(std::string_view uuid, std::string_view address);
  void settleAt(std::string_view uuid, const std::string& address);

  // Whether others can meet him. Somebody may have deleted his folder, or made a slip in it: then he is nobody, until
  // it is mended.
  bool isThere(std::string_view uuid);
  std::vector<std::string> all();  // who are there, by their uuids

 private:
  Proof prove(std::string_view uuid, std::span<const std::string> passwords, const std::string& address);
  void know(std::string_view uuid, const std::string& password);
  bool isKnown(std::string_view uuid, const std::string& password) const;
  void listNames();

  Store& store_;
  Tables& tables_;
  Guesses guesses_;
  Log& log_;
  std::set<std::string> missed_;  // the log has told of them
  // The hash of a password takes long on purpose. A player who sent the right one is known by a quick hash,
  // which exists only in memory.
  std::map<std::string, std::string, std::less<>> known_;
  const std::string pepper_;
};
