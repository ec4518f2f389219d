// What can be found: scrolls, items, and what else battles, chests and boxes draw from. A draw takes a player's
// tree, a time and a generator, so that the server and the battles draw as the game does.
#pragma once

class Loot {};
