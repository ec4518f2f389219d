/*
 * Keeps one JSON object in the preferences, with an entry for each account under its uuid, in step
 * with the account files in the folders. No copy of it stays in memory: a change reads the list,
 * alters it and stores the whole. The two sides meet in readAuth(): a good file updates the list
 * through setDefaultAccount(), and for a bad one the list is asked. An empty text from protect()
 * means that there is no key, and then nothing may be stored.
 */
#include "storage/LocalAccounts.h"

#include "engine/Platform.h"
#include "storage/Checksums.h"
#include "storage/SectionFiles.h"

namespace {

constexpr char kAccounts[] = "localAccounts";
constexpr char kBefore[] = "before";    // in a wish
constexpr char kRemoved[] = "removed";  // the mark in the folder of an account that was taken off the list

// What can't be read is empty.
BSONObject objectFrom(std::string_view json) {
  try {
    BSONObject object(json);
    if (object.type() == FieldView::Type::Object) return object;
  } catch (const DataTreeError&) {
  }
  return DataTree::obj();
}

// The way back from folderOf(): the empty path stands for the data folder, whose entry has the
// prefix "keb".
std::string prefixOf(const LocalAccounts::Path& folder) {
  return folder.empty() ? std::string(LocalAccounts::defaultPrefix) : folder.string();
}

}  // namespace

// `passwords` is declared before files_ and log_ and is therefore built first, so it must take its
// references from the platform and not from those members.
LocalAccounts::LocalAccounts(Platform& platform)
    : passwords(platform.files, platform.log),
      files_(platform.files),
      preferences_(platform.preferences),
      log_(platform.log) {
  protectAll();
}

// Earlier versions kept passwords in the clear.
void LocalAccounts::protectAll() {
  BSONObject accounts = list();
  bool changed = false;
  for (auto [uuid, entry] : Field(accounts)) {
    std::string password = entry["password"].str();
    if (Passwords::isProtected(password)) continue;
    std::string hidden = passwords.protect(password);
    // Without a key the stored list stays as it is, and the next start tries again.
    if (hidden.empty()) return;
    entry["password"] = hidden;
    changed = true;
  }
  if (changed) store(accounts);
}

// --- The list

BSONObject LocalAccounts::list() const {
  BSONObject accounts = objectFrom(preferences_.text(kAccounts));
  // From the end, since removing an entry shifts only those that were looked at already.
  for (int i = accounts.Count() - 1; i >= 0; --i)
    if (accounts[i].type() != FieldView::Type::Object) accounts.RemoveAt(i);
  return accounts;
}

bool LocalAccounts::store(const BSONObject& list) { return preferences_.set(kAccounts, list.Print()); }

std::vector<LocalAccounts::Entry> LocalAccounts::entries() const {
  std::vector<Entry> all;
  BSONObject accounts = list();
  for (auto [uuid, entry] : Field(accounts))
    all.push_back({uuid, entry["username"].text(), entry["prefix"].str(), entry["isAuto"].b(true)});
  return all;
}

// A password that can't be opened becomes an empty one. isAuto stays unset where the entry doesn't
// have it, so that setDefaultAccount() can tell "unknown" from "no".
Account LocalAccounts::accountOf(FieldView entry) {
  Account account{entry.key(), entry["username"].str(), passwords.open(entry["password"].str()).value_or("")};
  if (FieldView isAuto = entry["isAuto"]) account.isAuto = isAuto.b();
  return account;
}

// A folder holds one account.
bool LocalAccounts::set(const Account& account, std::string_view prefix) {
  std::string hidden = passwords.protect(account.password);
  if (hidden.empty()) return false;
  BSONObject accounts = list();
  for (int n = accounts.Count() - 1; n >= 0; --n)
    if (accounts[n]["prefix"] == prefix && accounts[n].key() != account.uuid) accounts.RemoveAt(n);
  // The entry is built anew and loses an isAuto that the caller leaves unset; setDefaultAccount()
  // fetches it from the old entry beforehand.
  BSONObject entry{
      {"uuid", account.uuid}, {"username", account.username}, {"password", hidden}, {"prefix", prefix}};
  if (account.isAuto) entry["isAuto"] = *account.isAuto;
  accounts.SetField(account.uuid, entry);
  // Stands apart from the return, so that the list is stored even if the mark can't be removed.
  bool isUnmarked = files_.remove(folderOf(prefix) / kRemoved);
  return store(accounts) && isUnmarked;
}

bool LocalAccounts::remove(std::string_view uuid) {
  BSONObject accounts = list();
  if (!accounts.HasField(uuid)) return true;
  // Must come before RemoveField(), as the prefix goes with the entry.
  Path folder = folderOf(accounts[uuid]["prefix"].str());
  accounts.RemoveField(uuid);
  return store(accounts) && files_.write(folder / kRemoved, "");
}

bool LocalAccounts::setDefaultAccount(Account account, const Path& folder) {
  BSONObject accounts = list();
  std::string prefix = prefixOf(folder);
  FieldView known = accounts[account.uuid];
  Account before = accountOf(known);
  if (!account.isAuto) account.isAuto = before.isAuto;
  // A stored password that can't be opened counts as empty here, so a real one differs from it and
  // goes on to set().
  if (before == account && known["prefix"] == prefix) return store(accounts);  // the disk may have been full
  if (!set(account, prefix)) return false;
  BSONObject entry = list()[account.uuid];
  entry.RemoveField("password");
  log_.info("设置默认uuid " + account.uuid + " 存储 " + entry.Print());
  return true;
}

void LocalAccounts::findAccounts() {
  std::vector<Path> folders{folderOf(defaultPrefix)};
  for (const Path& folder : files_.folders())
    if (isPlainName(folder.string()) && folder != defaultPrefix) folders.push_back(folder);
  for (const Path& folder : folders) {
    SectionFiles(files_, folder).finishSave();  // the account file may be part of it
    if (files_.exists(folder / accountFile) && !files_.exists(folder / kRemoved)) readAuth(folder);
  }
}

// The device's first account lies in the data folder itself.
LocalAccounts::Path LocalAccounts::folderOf(std::string_view prefix) const {
  // "keb" is a folder of that name only if an account file lies in it; otherwise it means the data
  // folder.
  if (prefix == defaultPrefix && !files_.exists(Path(prefix) / accountFile)) return {};
  return prefix;
}

LocalAccounts::Path LocalAccounts::folderFor(std::string_view uuid, const Path& here,
                                             std::string_view whoIsHere) const {
  if (uuid == whoIsHere) return here;
  BSONObject accounts = list();
  if (FieldView entry = accounts[uuid]; isPlainName(entry["prefix"].str()))
    return folderOf(entry["prefix"].str());
  // Somebody unknown takes over the open folder if nobody plays there, and otherwise gets a new
  // one named after his uuid.
  return whoIsHere.empty() ? here : Path(uuid);
}

// --- The account file

bool LocalAccounts::hasAuth(const Path& folder) const {
  return files_.exists(folder / accountFile) ||
         std::ranges::count(entries(), prefixOf(folder), &Entry::prefix) > 0;
}

Account LocalAccounts::readAuth(const Path& folder, std::string_view wanted) {
  std::string text = files_.read(folder / accountFile).value_or("");
  BSONObject file = objectFrom(Checksums(files_, folder).fits(accountFile, text) ? text : "");
  std::string stored = file["password"].str();
  // Only a text counts. open() takes an empty text for a clear password, so a file without this
  // field has to be told apart from one whose password is empty.
  auto password = file["password"].IsString() ? passwords.open(stored) : std::nullopt;
  Account account{file["uuid"].str(), file["username"].str(), password.value_or("")};
  bool isHis = wanted.empty() || wanted == account.uuid;
  if (isHis && !account.uuid.empty() && !account.username.empty() && password) {
    if (!Passwords::isProtected(stored)) writeAuth(account, folder);
    setDefaultAccount(account, folder);
    return account;
  }

  log_.fail("The account file in \"" + folder.string() + "\" is " + (isHis ? "damaged" : "somebody else's"));
  BSONObject accounts = list();
  // Name and password from the file are another's and must not get out; only the wanted uuid is
  // looked up. A damaged file has no uuid and comes here too when somebody is wanted.
  if (!isHis) account = {std::string(wanted)};
  for (auto [uuid, entry] : Field(accounts)) {
    if (entry["prefix"] != prefixOf(folder) || !(account.uuid.empty() || account.uuid == uuid)) continue;
    return accountOf(entry);
  }
  // Not in the list either: a file that gave uuid and name still says who plays here, with an
  // empty password if that was what couldn't be opened.
  return account.uuid.empty() || account.username.empty() ? Account{} : account;
}

std::string LocalAccounts::authText(const Account& account) {
  std::string hidden = passwords.protect(account.password);
  if (hidden.empty()) return hidden;
  return BSONObject{{"uuid", account.uuid}, {"username", account.username}, {"password", hidden}}.Print() +
         '\n';
}

bool LocalAccounts::writeAuth(const Account& account, const Path& folder) {
  std::string text = authText(account);
  if (text.empty()) return false;
  Checksums sums(files_, folder);
  // The old checksum has to be off the disk before the new text is on it. In the other order, a
  // stop between the two would leave a file that doesn't fit its sum, and readAuth() would take it
  // for damaged.
  if (sums.forget(accountFile) && !files_.write(folder / Checksums::file, sums.text())) return false;
  return files_.write(folder / accountFile, text);
}

// --- A new name

bool LocalAccounts::keepWish(BSONObject wish, const Account& before, const Path& folder) {
  std::string hidden = passwords.protect(wish["password"].str()), old = passwords.protect(before.password);
  if (hidden.empty() || old.empty()) return false;
  wish["password"] = hidden;
  wish[kBefore] = BSONObject{{"username", before.username}, {"password", old}};
  return files_.write(folder / wishFile, wish.Print() + '\n');
}

BSONObject LocalAccounts::readWish(std::string_view uuid, const Path& folder) const {
  BSONObject wish = objectFrom(files_.read(folder / wishFile).value_or(""));
  // Another account's wish counts as none.
  return wish["uuid"] == uuid ? wish : BSONObject();
}

std::optional<BSONObject> LocalAccounts::wish(std::string_view uuid, const Path& folder) {
  BSONObject wish = readWish(uuid, folder);
  auto password = wish ? passwords.open(wish["password"].str()) : std::nullopt;
  if (!password) return {};
  wish["password"] = *password;
  wish.RemoveField(kBefore);
  return wish;
}

std::optional<Account> LocalAccounts::otherName(const Account& his, const Path& folder) {
  BSONObject wish = readWish(his.uuid, folder);
  // The new name comes first, then the old one, and the first that differs from what he has now is
  // the answer. With "guest7" before and "Anna" wished for, "guest7" gets "Anna" and "Anna" gets
  // "guest7". A name whose password can't be opened is passed over.
  for (FieldView name : {FieldView(wish), FieldView(wish)[kBefore]}) {
    auto password = name ? passwords.open(name["password"].str()) : std::nullopt;
    if (password && (name["username"] != his.username || *password != his.password))
      return Account{his.uuid, name["username"].str(), *password};
  }
  return {};
}

bool LocalAccounts::forgetWish(const Path& folder) { return files_.remove(folder / wishFile); }
