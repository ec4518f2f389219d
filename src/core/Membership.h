// Whether the player is in a brotherhood, and what he may do there. Only `interact.ubid` tells it: the record
// of a brotherhood that he has left can still be there.
#pragma once

#include "core/DataEngine.h"

bool isPlayerInBrotherhood(const DataEngine& i);
bool isBrotherhoodInWar(const DataEngine& i);
std::string getUBID(const DataEngine& i);

bool isCandidate(const DataEngine& i);  // for president,
bool canVote(const DataEngine& i);      // while there is a vote

// Whether something there waits for him.
bool hasBrotherhoodNews(const DataEngine& i);

// He gets them, and reads it.
void earnBroCoins(DataEngine& i, Value coins);

// Of the player himself, or of the member with that uuid.
bool isPresident(const DataEngine& i);
bool isPresident(const DataEngine& i, std::string_view targetID);
bool isOfficer(const DataEngine& i);
bool isOfficer(const DataEngine& i, std::string_view targetID);

// The key of what that member is called; who has left counts as a plain one.
std::string_view getBroMemberTitle(const DataEngine& i, std::string_view memberID);
