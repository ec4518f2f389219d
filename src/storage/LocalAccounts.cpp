#include "storage/LocalAccounts.h"

#include "engine/Platform.h"
#include "storage/Checksums.h"

namespace {

constexpr char kAccounts[] = "localAccounts";

// What can't be read is empty.
BSONObject objectFrom(std::string_view json) {
  try {
    BSONObject object(json);
    if (object.type() == FieldView::Type::Object) return object;
  } catch (const DataTreeError&) {
  }
  return DataTree::obj();
}

std::string prefixOf(const LocalAccounts::Path& folder) {
  return folder.empty() ? std::string(LocalAccounts::defaultPrefix) : folder.string();
}

}  // namespace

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
    if (hidden.empty()) return;
    entry["password"] = hidden;
    changed = true;
  }
  if (changed) store(accounts);
}

// --- The list

BSONObject LocalAccounts::list() const {
  BSONObject accounts = objectFrom(preferences_.text(kAccounts));
  for (int i = accounts.Count() - 1; i >= 0; --i)
    if (accounts[i].type() != FieldView::Type::Object) accounts.RemoveAt(i);
  return accounts;
}

bool LocalAccounts::store(const BSONObject& list) { return preferences_.set(kAccounts, list.Print()); }

std::vector<LocalAccounts::Entry> LocalAccounts::entries() const {
  std::vector<Entry> all;
  BSONObject accounts = list();
  for (auto [uuid, entry] : Field(accounts))
    all.push_back({uuid, entry["username"].text(), entry["prefix"].str()});
  return all;
}

std::optional<BSONObject> LocalAccounts::entryOf(const Account& account, std::string_view prefix) {
  std::string hidden = passwords.protect(account.password);
  if (hidden.empty()) return {};
  return BSONObject{
      {"uuid", account.uuid}, {"username", account.username}, {"password", hidden}, {"prefix", prefix}};
}

bool LocalAccounts::set(const Account& account, std::string_view prefix) {
  BSONObject accounts = list();
  auto entry = entryOf(account, prefix);
  if (!entry) return false;
  accounts.SetField(account.uuid, *entry);
  return store(accounts);
}

bool LocalAccounts::remove(std::string_view uuid) {
  BSONObject accounts = list();
  accounts.RemoveField(uuid);
  return store(accounts);
}

void LocalAccounts::setDefaultAccount(const Account& account, const Path& folder) {
  BSONObject accounts = list();
  std::string prefix = prefixOf(folder);
  if (FieldView known = accounts[account.uuid]; known["prefix"] == prefix &&
                                                known["username"].str() == account.username &&
                                                passwords.open(known["password"].str()) == account.password)
    return;
  for (int n = accounts.Count() - 1; n >= 0; --n)
    if (accounts[n]["prefix"] == prefix && accounts[n].key() != account.uuid) accounts.RemoveAt(n);
  auto entry = entryOf(account, prefix);
  if (!entry) return;
  accounts.SetField(account.uuid, *entry);
  store(accounts);
  entry->RemoveField("password");
  log_.info("设置默认uuid " + account.uuid + " 存储 " + entry->Print());
}

// The device's first account lies in the data folder itself.
LocalAccounts::Path LocalAccounts::folderOf(std::string_view prefix) const {
  if (prefix == defaultPrefix && !files_.exists(Path(prefix) / accountFile)) return {};
  return prefix;
}

LocalAccounts::Path LocalAccounts::folderFor(std::string_view uuid, const Path& here,
                                             std::string_view whoIsHere) const {
  if (uuid == whoIsHere) return here;
  BSONObject accounts = list();
  if (FieldView entry = accounts[uuid]; isPlainName(entry["prefix"].str()))
    return folderOf(entry["prefix"].str());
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
  if (!isHis) account = {std::string(wanted)};
  for (auto [uuid, entry] : Field(accounts)) {
    if (entry["prefix"] != prefixOf(folder) || !(account.uuid.empty() || account.uuid == uuid)) continue;
    return {uuid, entry["username"].str(), passwords.open(entry["password"].str()).value_or("")};
  }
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
  if (sums.forget(accountFile) && !files_.write(folder / Checksums::file, sums.text())) return false;
  return files_.write(folder / accountFile, text);
}
