// What a client asks before it can play: whether the session works, and for the keys of its account.
#include "server/Call.h"
#include "server/Features.h"

void addAccounts(Realm& realm) {
  // That it can be read is all that a client wants to know.
  realm.services[service::secureTunnelTest.name] = [](Call&) { return success(); };

  realm.services[service::getKeys.name] = [](Call& call) {
    FieldView account = call.realm.store.read(record::account, call.uuid);
    BSONObject answer = success();
    answer["permKey"] = account["permKey"];
    answer["memKey"] = account["memKey"];
    return answer;
  };
}
