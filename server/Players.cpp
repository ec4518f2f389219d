#include "server/Players.h"

#include "engine/Random.h"
#include "server/Password.h"
#include "server/Store.h"
#include "server/Tables.h"

Players::Players(Store& store, Tables& tables) : store_(store), tables_(tables), pepper_(newGuid()) {}

std::string Players::make(const NewPlayer& account) {
  Field names = store_.change(record::names);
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
  return uuid;
}

bool Players::rename(std::string_view uuid, const std::string& name, const std::string& password) {
  Field names = store_.change(record::names), account = store_.change(record::account, uuid);
  if (names.HasField(name) && names[name] != uuid) return false;
  names.RemoveField(account["name"].text());
  names[name] = uuid;
  std::string salt = newGuid();
  account["name"] = name;
  account["salt"] = salt;
  account["password"] = hashPassword(password, salt);
  if (auto known = known_.find(uuid); known != known_.end()) known_.erase(known);
  return true;
}

std::string Players::find(std::string_view name) { return store_.read(record::names)[name].text(); }

std::string Players::name(std::string_view uuid) { return store_.read(record::account, uuid)["name"].text(); }

bool Players::hasPassword(std::string_view uuid, const std::string& password) {
  FieldView account = store_.read(record::account, uuid);
  if (!account) return false;
  std::string quick = quickHash(pepper_ + password);
  auto known = known_.find(uuid);
  if (known != known_.end() && sameSecret(known->second, quick)) return true;
  if (!sameSecret(hashPassword(password, account["salt"].text()), account["password"].text())) return false;
  known_.insert_or_assign(std::string(uuid), quick);
  return true;
}
