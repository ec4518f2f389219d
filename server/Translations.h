#pragma once

struct Realm;

// What players would say better in their languages: kept for a person to read.
void addTranslations(Realm& realm);
