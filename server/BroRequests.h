// How the server answers what members ask for their brotherhood. A feature adds a request with its right:
//
//   answerMembers(realm, service::brotherhoodTrain, bro::train, "", [](Call& call, const std::string& ubid, auto&) {
//     Field record = brotherhoods::change(call.realm, ubid);
//     if (!payFromTreasury(record, price)) return failed("BroNotAllowed");
//     ...
//     return success();
//   });
//
// By then the asker is known to be allowed to do it, and he asks for the first time. Each answer brings the record
// as it is afterwards.
#pragma once

#include "core/BroRights.h"
#include "core/Cost.h"
#include "server/Call.h"

using BroWork = std::function<BSONObject(Call&, const std::string& ubid, const std::string& target)>;

// `target` names the parameter that tells whom it concerns; empty: nobody.
void answerMembers(Realm& realm, const Service& service, const BroRight& right, std::string_view target,
                   BroWork work);

// Puts the asker's brotherhood into an answer, as it is now, if he is in one.
void tellBrotherhood(Call& call, Field answer);

// False: the treasury doesn't hold it, or the brotherhood's level is too low, and nothing is taken.
bool payFromTreasury(Field brotherhood, const Cost& cost);
BSONObject tablesOf(Realm& realm);  // as a player has them, for rules that take tables
