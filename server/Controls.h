// Console lines that move the server's clock and make the server misbehave.
#pragma once

struct Realm;

void addControls(Realm& realm);
