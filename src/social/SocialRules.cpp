#include "social/SocialRules.h"

#include "core/Ranks.h"

// The honour chest pays for the player's place.
void SocialRules::start() { i_.ranks.ask(); }
