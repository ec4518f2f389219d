// The arenas of the real-time map, as the table "arenas" describes them.
#include "server/Call.h"
#include "server/Features.h"

void addWorldMap(Realm& realm) {
  realm.services[service::getRTSArenaStandardData.name] = [](Call& call) {
    FieldView arena = call.realm.tables["arenas"][call.body["uaid"].text()];
    if (!arena) return failed("noSuchArena");
    BSONObject answer = success();
    answer["activeArenaData"] = arena;
    return answer;
  };
}
