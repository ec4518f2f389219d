// The brotherhoods that there are. A record holds what the game knows of one, but for what its players have now:
// their names and their honour are put in when somebody asks.
#pragma once

#include "server/Realm.h"

namespace record {
inline constexpr std::string_view brotherhood = "brotherhoods/*/brotherhood";
// {"names": {"gatekeepers": ID}, "hasExamples": true}: names as they are compared
inline constexpr std::string_view brotherhoods = "brotherhoods";
}  // namespace record

namespace brotherhoods {

std::string of(Realm& realm, std::string_view uuid);  // a player's; empty: he is in none
std::string nameKey(std::string_view name);           // as it is stored and searched for
bool isTaken(Realm& realm, std::string_view name);
std::vector<std::string> all(Realm& realm);  // that can be read

struct Founding {
  std::string name, icon, nation, desc;
};
// A new one without members. An example has its own id.
std::string found(Realm& realm, const Founding& founding, std::string ubid = newGuid());

Field change(Realm& realm, std::string_view ubid);
BSONObject shown(Realm& realm,
                 std::string_view ubid);  // to its members; "stamp" tells one state from the next
BSONObject summary(FieldView shown);      // to everybody
BSONObject nameOf(Realm& realm, std::string_view ubid);  // with its emblem and nation

void apply(Realm& realm, std::string_view ubid, std::string_view uuid);
// The first member is its president.
void join(Realm& realm, std::string_view ubid, std::string_view uuid);
// Somebody follows a president; without members it ends, and its name is free.
void leave(Realm& realm, std::string_view uuid);
void contribute(Realm& realm, std::string_view uuid, Value coins);
// To president, in place of the last, and tells him. A brotherhood is of its president's nation.
void promote(Realm& realm, std::string_view ubid, std::string_view officer);
void setNation(Realm& realm, std::string_view ubid, FieldView nation);

// What happens by itself, and is due: nobody who plays leads the examples, and some players are looking for a
// brotherhood.
void goOn(Realm& realm);
void settleExamples(Realm& realm);  // with the first question for one

}  // namespace brotherhoods
