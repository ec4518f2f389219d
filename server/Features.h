// What the server can do. Each function lies in the file of its name, and adds services and console lines.
#pragma once

struct Realm;

void addControls(Realm& realm);
void addAccounts(Realm& realm);
void addHeartbeats(Realm& realm);
void addMail(Realm& realm);
void addRanks(Realm& realm);
void addSamples(Realm& realm);
void addTranslations(Realm& realm);

// --- What the game's features need, in the order of the house.
void addArmy(Realm& realm);
void addInventory(Realm& realm);
void addKing(Realm& realm);
void addBattle(Realm& realm);
void addMatches(Realm& realm);
void addAttacks(Realm& realm);
void addLadder(Realm& realm);
void addExpedition(Realm& realm);
void addQuests(Realm& realm);
void addSocial(Realm& realm);
void addBrotherhood(Realm& realm);
void addBrotherhoodArmy(Realm& realm);
void addBrotherhoodWar(Realm& realm);
void addNation(Realm& realm);
void addCouncil(Realm& realm);
void addWorldMap(Realm& realm);
void addSignIn(Realm& realm);
