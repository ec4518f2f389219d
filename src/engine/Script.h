// Commands that play the game from the command line, separated by ";":
//   press WORDS      waits until it is shown       hold SECONDS WORDS
//   type TEXT        into the field just pressed    key enter|escape|tab|backspace
//   wait SECONDS     of the game's time             scroll STEPS WORDS   (up is positive)
//   drag X Y WORDS   by so many units               tap X Y          of the stage
//   show             prints what is on the screen   png FILE
//   size W H         of the window, in pixels
#pragma once

#include "std.h"

class Platform;

// True if all of them could be done; what could not is said on `errors`.
bool runScript(Platform& platform, std::string_view commands, std::ostream& out = std::cout,
               std::ostream& errors = std::cerr);
