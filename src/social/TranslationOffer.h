// Once, the game asks players of some languages to better a few of its texts.
#pragma once

#include "core/DataEngine.h"
#include "engine/Routine.h"

class UIEngine;

bool isTranslationReady(const DataEngine& i);
// Brings the texts and opens the panel for them. The player is not asked again, whatever comes of it.
Routine offerTranslation(UIEngine& u);
