// What a client asks before it can play: whether the session works, and for the keys of its account.
#pragma once

struct Realm;

void addAccounts(Realm& realm);
