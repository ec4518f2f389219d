// Whether the server's announcement is for this player and new to him.
#pragma once

#include "core/DataEngine.h"

// Its text, once for each version. Nothing, or no text: there is nothing to show.
std::string takeAnnouncement(DataEngine& i);
