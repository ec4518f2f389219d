// The player's data: one tree in memory, and on the device an encrypted file for each of its sections. A save
// runs in the background and is whole or not there at all, so the files always show one moment of the game.
//
//   i.d.db["playerInfo"]["gem"].IncNumber(-price);
//   i.d.syncLocalDB();                              // what was changed is saved soon
//   if (!co_await i.d.save()) return;               // or: and now it is on disk
#pragma once

#include <future>

#include "datatree/XSONObject.h"
#include "storage/LocalAccounts.h"
#include "storage/Nucleus.h"

struct SectionTexts;

class Database {
 public:
  using Path = std::filesystem::path;

  // A member of the game object, whose routines do the saving.
  Database(const Node& game, Nucleus& nucleus, LocalAccounts& accounts, Path folder = {});
  ~Database();  // waits for what still runs on its files

  XSONObject db;
  std::string uuid, username, password;  // of the account, as a tree holds them
  Value serverTime = 0;                  // the server's clock, in milliseconds since 1970
  float timer = 0;                       // seconds since the last heartbeat

  bool allowLocalSync = true;
  bool allowDebugDB = false;  // plain copies of the sections, for developers, are written and loaded too
  Path folder;                // the account's; chosen before anything is read or saved

  // --- The start, in this order.
  bool hasAuthFile();
  // Who plays here: `uuid`, if that is set. False: nobody knows.
  bool readAuthFromFile();
  // The permanent key of the account. Nothing is saved before it is known.
  void setPermKey(std::string key);
  enum class Loaded { complete, needReLogin, localDBBroken };
  RoutineOf<Loaded> continueInitFromEncryptedFile();

  // --- A whole player from the server, at registration or login, takes the place of all that was here.
  // False: he has no identity, and is refused.
  bool setPlayer(XSONObject player, std::string permKey);
  // Takes the identity from `playerInfo`. The account file follows with the next save, and with each one after
  // it until it is on disk.
  void takeIdentity();

  // --- Saving. Everything that is marked when the save begins goes into it.
  void syncLocalDB();
  std::function<void()> beforeSave;  // last changes that go into it
  std::function<void()> afterSave;   // they are on disk
  std::function<void()> saveFailed;  // the first one after a good one
  RoutineOf<bool> save();            // false: not saved, and still marked
  // Saves what has changed until now. True once it is on disk, or can't be brought there.
  std::function<bool()> savedSoFar();

 private:
  void startSaving();
  Routine saveAsked();
  SectionTexts takeMarked();
  std::string textOf(const Account& account);
  std::promise<void> working();

  const Node& game_;
  Nucleus& nucleus_;
  LocalAccounts& accounts_;
  std::string permKey_;
  std::optional<Account> savedAccount_;  // in the account file and the list, by this run of the game

  bool asked_ = false;                    // for a save that has not begun
  int saving_ = 0;                        // whether one waits or runs
  int begun_ = 0, ended_ = 0, good_ = 0;  // the number of the last save that did so
  std::string text_;                      // of the last save, kept for its memory
  std::future<void> working_;
};
