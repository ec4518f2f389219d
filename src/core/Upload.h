// What a heartbeat tells the server of the player. The server takes it in by the same tables, so that a
// device on which he signs in later finds all of it.
#pragma once

#include "core/SyncMarks.h"

class DataEngine;

BSONObject playerUpload(const DataEngine& i, const SyncMarks::Marks& marked);
BSONObject brotherhoodUpload(const DataEngine& i, const SyncMarks::Marks& marked);

// What is of another kind than in a new player's data is left out.
void storeUpload(Field player, FieldView playerData, FieldView newPlayer);

// The field of "playerInfo" that says that he has seen what is new in a version, or that nothing is to him.
std::string upgradeNoticed(std::string_view clientVersion);
