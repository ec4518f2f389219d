// Ours tells the game more than other servers of its protocol do. What the game needs for its life must not be among
// that: `server.speakPlainly()` leaves it out.
#pragma once

struct Realm;

void answerPlainly(Realm& realm);
