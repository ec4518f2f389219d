// Shows a widget for each of some things. The widgets stay for the next time; those left over are hidden.
//
//   showEach(loot_, tiles_, lots, [](GoodTile& tile, const Lot& lot) { tile.set(lot); });
#pragma once

#include "engine/Node.h"

// They are made in `list`, with the rest of the arguments.
template <class Widget, class Things, class Show, class... Args>
void showEach(Node& list, std::vector<Widget*>& widgets, const Things& things, Show show,
              const Args&... args) {
  while (widgets.size() < things.size()) widgets.push_back(&list.make<Widget>(args...));
  for (size_t n = 0; n < widgets.size(); ++n) {
    widgets[n]->show(n < things.size());
    if (n < things.size()) show(*widgets[n], things[n]);
  }
}
