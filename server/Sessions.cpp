#include "server/Sessions.h"

#include "datatree/Value.h"
#include "engine/Random.h"
#include "server/GameTime.h"
#include "server/ServerKey.h"
#include "server/Store.h"

namespace {
constexpr std::string_view kRecord = "sessions/*";
constexpr size_t kKeyLength = 16;
}  // namespace

// Each start of a game leaves a session.
std::string Sessions::begin() {
  if (Value now = time_.now(); now >= nextClearing_) {
    store_.removeUnused(kRecord, std::chrono::days(30));
    used_.clear();
    opened_.clear();
    nextClearing_ = now + kDay;
  }
  std::string id = newGuid();
  store_.change(kRecord, id);
  return id;
}

std::optional<Session> Sessions::find(std::string_view id) {
  FieldView record = store_.read(kRecord, id);
  if (!record) return {};
  if (used_.emplace(id).second) store_.touch(kRecord, id);
  Session session{.id = std::string(id), .uuid = record["uuid"].text()};
  if (FieldView wrapped = record["r"]) session.key = open(wrapped.text());
  return session;
}

const std::string& Sessions::open(const std::string& wrapped) {
  auto known = opened_.find(wrapped);
  if (known == opened_.end()) known = opened_.emplace(wrapped, serverKey_.unwrap(wrapped).value_or("")).first;
  return known->second;
}

bool Sessions::setKey(std::string_view id, const std::string& wrapped) {
  auto session = find(id);
  auto key = serverKey_.unwrap(wrapped);
  if (!session || !key || key->size() != kKeyLength) return false;
  // The same key again: the client did not get the answer. Another one would let a stranger take over, also while
  // the server, with a new key of its own, can't read the first one.
  if (store_.read(kRecord, id)["r"]) return session->key == *key;
  store_.change(kRecord, id)["r"] = wrapped;
  return true;
}

void Sessions::prove(Session& session, const std::string& uuid) {
  if (session.uuid == uuid) return;
  session.uuid = uuid;
  store_.change(kRecord, session.id)["uuid"] = uuid;
}
