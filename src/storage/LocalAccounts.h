// The accounts of this device: their list in the preferences, and in the folder of each the file "auth.db",
// which says who plays there. Passwords lie in both under a key of the device.
#pragma once

#include "datatree/BSONObject.h"
#include "storage/Passwords.h"

class Platform;
class Preferences;

// Texts as a tree holds them.
struct Account {
  std::string uuid, username, password;
  friend bool operator==(const Account&, const Account&) = default;
};

class LocalAccounts {
 public:
  using Path = std::filesystem::path;
  static constexpr std::string_view defaultPrefix = "keb";  // of the account in the data folder itself
  static constexpr char accountFile[] = "auth.db";

  explicit LocalAccounts(Platform& platform);

  // --- The list.
  struct Entry {
    std::string uuid, username;
    std::string prefix;  // names the account's folder
  };
  std::vector<Entry> entries() const;  // in the order in which they were added
  bool contains(std::string_view uuid) const { return list().HasField(uuid); }
  // Adds an entry or replaces that account's. False: not on disk.
  bool set(const Account& account, std::string_view prefix);
  bool remove(std::string_view uuid);
  // Brings the entry of the account that plays in a folder up to date. The first one makes the list.
  void setDefaultAccount(const Account& account, const Path& folder);
  Path folderOf(std::string_view prefix) const;
  // Where somebody plays who signs in while `here` is open, the folder of `whoIsHere`: each account has one of
  // its own, and nobody's password is written over.
  Path folderFor(std::string_view uuid, const Path& here, std::string_view whoIsHere) const;

  // --- "auth.db". If it can't be read, or is not that of the account that is wanted, the list says who plays in
  // that folder, or else nobody does.
  bool hasAuth(const Path& folder) const;
  Account readAuth(const Path& folder, std::string_view wanted = {});
  bool writeAuth(const Account& account, const Path& folder);
  std::string authText(const Account& account);  // what the file holds; none if the password can't be hidden

  Passwords passwords;

 private:
  BSONObject list() const;
  bool store(const BSONObject& list);
  // Nothing if the password can't be protected.
  std::optional<BSONObject> entryOf(const Account& account, std::string_view prefix);
  void protectAll();

  Files& files_;
  Preferences& preferences_;
  Log& log_;
};
