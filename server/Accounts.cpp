#include "server/Accounts.h"

#include "server/Call.h"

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
