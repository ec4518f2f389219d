// The accounts of this device: their list in the preferences, and in the folder of each the file "auth.db",
// which says who plays there. Each stands in for the other. Passwords lie in both under a key of the device.
#pragma once

#include "datatree/BSONObject.h"
#include "storage/Passwords.h"

class Platform;
class Preferences;

// Texts as a tree holds them.
struct Account {
  std::string uuid, username, password;
  std::optional<bool> isAuto = {};  // a guest; only the list tells it
  friend bool operator==(const Account&, const Account&) = default;
};

class LocalAccounts {
 public:
  using Path = std::filesystem::path;
  static constexpr std::string_view defaultPrefix = "keb";  // of the account in the data folder itself
  static constexpr char accountFile[] = "auth.db", wishFile[] = "wish.db";

  explicit LocalAccounts(Platform& platform);

  // --- The list.
  struct Entry {
    std::string uuid, username;
    std::string prefix;  // names the account's folder
    bool isAuto = true;  // a guest, as far as the list knows
  };
  std::vector<Entry> entries() const;  // in the order in which they were added
  bool contains(std::string_view uuid) const { return list().HasField(uuid); }
  // Adds an entry or replaces that account's. Each of these is false if it is not on disk.
  bool set(const Account& account, std::string_view prefix);
  // Its folder stays, with a mark, so that it is found no more until the account is added again.
  bool remove(std::string_view uuid);
  // Brings the entry of the account that plays in a folder up to date. The first one makes the list.
  bool setDefaultAccount(Account account, const Path& folder);
  // Lists every folder that holds an account, whatever has become of the list.
  void findAccounts();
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

  // --- The name that a guest has asked for, with its password and all that belongs to it, and those that he had
  // before. The server may know him by either: it may have given him the new ones although he never heard of it, and
  // whoever restores a copy of its data brings back the old ones.
  bool keepWish(BSONObject wish, const Account& before, const Path& folder);
  std::optional<BSONObject> wish(std::string_view uuid, const Path& folder);
  std::optional<Account> otherName(const Account& his, const Path& folder);
  bool forgetWish(const Path& folder);

  Passwords passwords;

 private:
  BSONObject list() const;
  bool store(const BSONObject& list);
  Account accountOf(FieldView entry);
  BSONObject readWish(std::string_view uuid, const Path& folder) const;
  void protectAll();

  Files& files_;
  Preferences& preferences_;
  Log& log_;
};
