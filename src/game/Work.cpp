/*
 * Runs due rows in list order; a switched-off one is skipped before its interval is asked.
 */
#include "game/Work.h"

#include "engine/Platform.h"

void WorkList::run(double dt) {
  for (Row& row : rows_) {
    if (row.needs && !(i_.*row.needs)) continue;
    if (row.every.period > 0 && !row.every.due(dt)) continue;
    i_.platform.guard(row.name, [&] { row.work(dt); });
  }
}
