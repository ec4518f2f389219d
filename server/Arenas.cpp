#include "server/Arenas.h"

#include "server/Call.h"

void addArenas(Realm& realm) {
  realm.services[service::getRTSArenaStandardData.name] = [](Call& call) {
    FieldView arena = call.realm.tables["arenas"][call.body["uaid"].text()];
    if (!arena) return failed("noSuchArena");
    BSONObject answer = success();
    answer["activeArenaData"] = arena;
    return answer;
  };
}
