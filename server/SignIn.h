// How players come: registration, guest play, login, and a name for a guest.
#pragma once

struct Realm;

void addSignIn(Realm& realm);
