/*
 * Holds a fixed table of targets by unit type and phase, and finds the row for a unit.
 */
#include "combat/Targets.h"

namespace {

// Places in kUnitTypes, so the order here has to follow that list; the assertion compares both
// ends.
enum : size_t { light, heavy, cavalry, longRange, air, navy };
static_assert(kUnitTypes[light] == "lightInfantry" && kUnitTypes[navy] == "navy");

// The rows of a type stand in rising order of phase, which the search relies on. The weights of a
// row add up to 10, so 4 means 40%.
constexpr Targets kTargets[] = {
    {light, 5, {{{heavy, 5}, {cavalry, 4}, {light, 1}}}},
    {light, 7, {{{heavy, 4}, {cavalry, 3}, {light, 3}}}},
    {heavy, 2, {{{heavy, 6}, {cavalry, 4}}}},
    {heavy, 4, {{{heavy, 6}, {cavalry, 4, 1.6f}}}},
    {heavy, 6, {{{heavy, 4}, {cavalry, 3}, {light, 3}}}},
    {cavalry, 3, {{{heavy, 5}, {cavalry, 4}, {light, 1}}}},
    {longRange, 2, {{{heavy, 3}, {cavalry, 1}, {light, 3}, {longRange, 3}}}},
    {longRange, 3, {{{heavy, 2}, {cavalry, 3, 1.5f}, {light, 2}, {longRange, 3}}}},
    {longRange, 4, {{{heavy, 1}, {cavalry, 3, 1.5f}, {air, 3, 1.5f}, {longRange, 3}}}},
    {air, 1, {{{heavy, 2}, {cavalry, 2, 1.3f}, {light, 2}, {longRange, 2}, {air, 1}, {navy, 1}}}},
    {air, 2, {{{heavy, 2}, {cavalry, 2, 1.3f}, {light, 2}, {longRange, 2}, {air, 1, 1.3f}, {navy, 1}}}},
    {navy, 1, {{{heavy, 2}, {cavalry, 2}, {light, 2}, {longRange, 1}, {navy, 3}}}},
    {navy,
     2,
     {{{heavy, 2}, {cavalry, 2, 1.3f}, {light, 2}, {longRange, 2}, {air, 1, 1.3f}, {navy, 1, 1.3f}}}},
};

}  // namespace

const Targets& targetsOf(size_t type, Value phase) {
  const Targets* found = kTargets;
  for (const Targets& row : kTargets) {
    if (row.type != type) continue;
    // Kept before the phase is compared, so the last row stays if none reaches far enough: light
    // phase 6 takes the row up to 7, and so does phase 9.
    found = &row;
    if (phase <= row.upToPhase) break;
  }
  return *found;
}
