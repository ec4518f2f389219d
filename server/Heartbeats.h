// Keeps the clients' data and clocks in step.
#pragma once

struct Realm;

void addHeartbeats(Realm& realm);
