/*
 * Stores the uploaded sample in a single record, replacing the one before it.
 */
#include "server/Samples.h"

#include "server/Call.h"
#include "server/Features.h"

void addSamples(Realm& realm) {
  realm.services[service::uploadSingularSample.name] = [](Call& call) {
    call.realm.store.change(record::sample).Set(call.body["sample"]);
    return success();
  };
}
