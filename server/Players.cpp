/*
 * Creates, names, finds and recognises players. The accounts are the source of truth, and the
 * "names" record is an index over them that can be rebuilt. A proof of identity first tries the
 * quick hashes in memory, then the limit on wrong guesses, and only then the slow stored hash;
 * success is remembered and the address is added to the account. Whoever changes a name or
 * password has to keep the index and the remembered hashes in step, as make and rename do.
 */
#include "server/Players.h"

#include "core/Censor.h"
#include "datatree/Escapes.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Utf8.h"
#include "server/Password.h"
#include "server/Store.h"
#include "server/Tables.h"

bool hasName(FieldView records, std::string_view name) {
  // The name sought is folded once, in the capture; the keys are stored escaped and have to be
  // unescaped before they are folded.
  return std::ranges::any_of(records, [name = foldName(name)](FieldView record) {
    return foldName(datatree::unescaped(record.key())) == name;
  });
}

Players::Players(Store& store, Tables& tables, GameTime& time, Log& log)
    : store_(store), tables_(tables), guesses_(time), log_(log), pepper_(newGuid()) {
  // A missing index or one from an older copy could lack players, so it is made again from the
  // accounts.
  if (!store_.read(record::names) || store_.isOlderCopy(record::names)) listNames();
}

// The list of names only repeats what the accounts say.
void Players::listNames() {
  Field names = store_.change(record::names);
  names.Clear();
  for (const std::string& uuid : store_.ids(record::account))
    if (std::string his = name(uuid); !his.empty()) names[his] = uuid;
}

bool Players::isTaken(std::string_view name, std::string_view uuid) {
  // A player's own exact name is free to him, so rename can keep it and change just the password.
  if (!uuid.empty() && find(name) == uuid) return false;
  return foldName(name) == foldName(kServerSpeaks) || hasName(store_.read(record::names), name) ||
         hasName(tables_["players"], name);
}

std::string Players::make(const NewPlayer& account) {
  Field names = store_.change(record::names);
  // Refuses only exactly the same name, which would overwrite another player's entry. Whether a
  // similar one exists is for isTaken to say.
  if (names.HasField(account.name)) return {};
  std::string uuid = newGuid(), salt = newGuid();
  names[account.name] = uuid;
  store_.change(record::player, uuid).Set(tables_["newPlayer"]);
  store_.change(record::account, uuid)
      .Set(BSONObject{{"name", account.name},
                      {"salt", salt},
                      {"password", hashPassword(account.password, salt)},
                      {"permKey", account.permKey},
                      {"memKey", account.memKey}});
  // Spares the slow hash when he first proves who he is.
  know(uuid, account.password);
  return uuid;
}

bool Players::rename(std::string_view uuid, const std::string& name, const std::string& password) {
  Field names = store_.change(record::names), account = store_.change(record::account, uuid);
  if (isTaken(name, uuid)) return false;
  // The old name goes before the new one is entered; the other way round, a rename to the same
  // name would delete its entry.
  names.RemoveField(account["name"].text());
  names[name] = uuid;
  std::string salt = newGuid();
  account["name"] = name;
  account["salt"] = salt;
  account["password"] = hashPassword(password, salt);
  // Otherwise the old password would still be accepted by its quick hash.
  if (auto known = known_.find(uuid); known != known_.end()) known_.erase(known);
  return true;
}

std::string Players::find(std::string_view name) { return store_.read(record::names)[name].text(); }

std::string Players::meant(const std::string& typed) {
  const std::array all{store_.read(record::names), tables_["players"]};
  std::set<std::string> tried;
  // What was typed comes first, then its cut form; for a short name both are the same and the
  // second is skipped. An exact match wins over similar ones.
  for (const std::string& name : {typed, cutName(typed, kLongestName)}) {
    if (!tried.insert(name).second) continue;
    if (std::ranges::any_of(all, [&](FieldView names) { return names.HasField(name); })) return name;
    std::set<std::string> alike;
    std::string folded = foldName(name);
    for (FieldView names : all)
      for (FieldView known : names)
        if (!folded.empty() && foldName(known.key()) == folded) alike.insert(known.key());
    // Only a single similar name is an answer. If "Anna" and "ANNA" both exist, "anna" could mean
    // either and comes back as typed. A name that stands in both lists counts once, as this is a
    // set.
    if (alike.size() == 1) return *alike.begin();
  }
  return typed;
}

std::string Players::name(std::string_view uuid) { return store_.read(record::account, uuid)["name"].text(); }

bool Players::isKnown(std::string_view uuid, const std::string& password) const {
  auto known = known_.find(uuid);
  return known != known_.end() && sameSecret(known->second, quickHash(pepper_ + password));
}

bool Players::hasPassword(std::string_view uuid, const std::string& password) {
  FieldView account = store_.read(record::account, uuid);
  if (!account) return false;
  // The quick way; the slow hash below runs only for a password not yet known, and know then
  // remembers it.
  if (isKnown(uuid, password)) return true;
  if (!sameSecret(hashPassword(password, account["salt"].text()), account["password"].text())) return false;
  know(uuid, password);
  return true;
}

void Players::know(std::string_view uuid, const std::string& password) {
  known_.insert_or_assign(std::string(uuid), quickHash(pepper_ + password));
}

Players::Proof Players::prove(std::string_view uuid, const std::string& password,
                              const std::string& address) {
  return prove(uuid, {&password, 1}, address);
}

Players::Proof Players::proveTyped(std::string_view uuid, std::string& password, const std::string& address) {
  // Holds up to four readings: as typed, cut, as seen and then cut, and that once more as seen,
  // since cutting can leave an end that asSeen would change.
  std::vector<std::string> passwords{password};
  const std::string cut = cutName(asSeen(password), kLongestName);
  for (const std::string& like : {cutName(password, kLongestName), cut, asSeen(cut)})
    if (std::ranges::find(passwords, like) == passwords.end()) passwords.push_back(like);
  Proof proof = prove(uuid, passwords, address);
  // The right one is known now.
  if (proof == Proof::right)
    password = *std::ranges::find_if(passwords, [&](const std::string& one) { return isKnown(uuid, one); });
  return proof;
}

// A stranger's guesses count for the account and for his address. Where the player himself has been, they count
// apart: nobody elsewhere can lock him out. Passwords that come together are one guess.
Players::Proof Players::prove(std::string_view uuid, std::span<const std::string> passwords,
                              const std::string& address) {
  if (!store_.read(record::account, uuid)) return Proof::wrong;
  // A password that is already known skips the count of guesses, so strangers' wrong ones don't
  // stop a player whom the server remembers.
  if (std::ranges::none_of(passwords, [&](auto& one) { return isKnown(uuid, one); })) {
    std::string account(uuid);
    std::vector<std::string> counted{account, address};
    if (isAt(uuid, address)) counted = {account + '@' + address};
    // Asked before any slow hash is calculated, so that those who must wait cost little.
    if (std::ranges::any_of(counted, [&](auto& who) { return guesses_.mustWait(who); })) return Proof::notNow;
    if (std::ranges::none_of(passwords, [&](auto& one) { return hasPassword(uuid, one); })) {
      for (const std::string& who : counted) guesses_.wrong(who);
      return Proof::wrong;
    }
    // Reported for the account, or for the account at this address, but not for the address alone:
    // one right password doesn't settle its guesses at other accounts.
    guesses_.right(counted.front());
  }
  settleAt(uuid, address);
  return Proof::right;
}

bool Players::isAt(std::string_view uuid, std::string_view address) {
  return store_.read(record::account, uuid)["addresses"].HasField(address);
}

void Players::settleAt(std::string_view uuid, const std::string& address) {
  constexpr int kMost = 10;
  if (isAt(uuid, address)) return;
  Field account = store_.change(record::account, uuid);
  account.AddField("addresses", DataTree::obj());
  Field addresses = account["addresses"];
  // An eleventh address pushes out the first in the list. A known one returned above already, so
  // using it again doesn't move it back.
  if (addresses.Count() == kMost) addresses.RemoveAt(0);
  addresses[address] = true;
}

// Both records have to be readable; one without the other makes nobody.
bool Players::isThere(std::string_view uuid) {
  return store_.read(record::player, uuid) && store_.read(record::account, uuid);
}

std::vector<std::string> Players::all() {
  std::vector<std::string> uuids;
  for (auto [name, listed] : store_.read(record::names)) {
    std::string uuid = listed.text();
    // A damaged record is passed over without a word here. Otherwise the log tells of each missing
    // player once while the server runs, because missed_ remembers him.
    if (isThere(uuid))
      uuids.push_back(std::move(uuid));
    else if (!store_.isDamaged(record::player, uuid) && !store_.isDamaged(record::account, uuid) &&
             missed_.insert(uuid).second)
      log_.fail("Nobody meets " + name + " any more: of players/" + uuid + " something is missing");
  }
  return uuids;
}
