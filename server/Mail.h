// What reaches a player with his heartbeats: messages, reports of attacks on him, and spendings that his
// device does not know. Each is sent until he has it for good.
#pragma once

#include "datatree/BSONObject.h"

struct Call;
struct Realm;

// What is missing in them is filled in: `umid` and time,
// `urid`. The realm's store holds them when it is saved.
//
// Who isn't there gets nothing. For who is away, as many letters wait as his mailbox holds, and the last reports of the
// arena.
void sendMessage(Realm& realm, std::string_view uuid, BSONObject message);
void sendReport(Realm& realm, std::string_view uuid, BSONObject report);
// Whether he can be attacked: he is there, and no hundred reports wait for him.
bool hearsOfAttacks(Realm& realm, std::string_view uuid);

// His letters are handed over: what he can collect waits from the last time on, on all his devices.
void handOver(Realm& realm, std::string_view uuid);
// Drops what the player's data shows to have arrived, and puts the rest into the answer.
void deliverMail(Call& call, FieldView playerData, Field playerUpdate);
FieldView defenseReport(Call& call,
                        std::string_view urid);  // his own, that his device has or is still to get
BSONObject newAttackReports(Call& call);  // of the player's own attacks: he may have missed the answers
// Another device has the player now: what the last one had confirmed may never have reached the server.
void deliverAgain(Field account);
