// A war of brotherhoods, as the record of one of them tells of it. The game and the server ask the same functions.
#pragma once

#include "core/Refusal.h"

namespace broWar {

inline constexpr Value peace = 0, matching = 1, atWar = 2;
inline constexpr Value kLastMinutes = 10 * kMinute;  // before its end nobody can attack any more

Value status(FieldView brotherhood);
Value attacksUntil(FieldView brotherhood);
Value chanceLeft(FieldView brotherhood, std::string_view uuid);  // attacks that the member has left

Refusal whyNotAttack(FieldView brotherhood, std::string_view uuid, Value now);

}  // namespace broWar
