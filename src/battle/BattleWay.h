// A card of the battle entrance. All seven have their places there, and are grey until somebody brings the row:
//
//   i.battle.add(way::broWar);  // once, in the constructor of its rules
#pragma once

#include "core/Refusal.h"

struct BattleWay {
  std::string_view name;  // the key of its title, and its picture
  // The setting that tells which level of the palace opens it. None: it is there from the start.
  std::string_view palaceLv = {};
  std::string (*line)(const DataEngine& i) = nullptr;           // below the title: "0 / 5"
  Refusal (*whyNot)(const DataEngine& i) = nullptr;             // then it is grey, and answers with that
  std::string_view (*question)(const DataEngine& i) = nullptr;  // what a press asks first; empty: nothing
  Refusal (*enter)(DataEngine& i) = nullptr;                    // a press
  // What it needs is asked for whenever the entrance opens, and every half a minute from then on.
  void (*load)(DataEngine& i) = nullptr;

  // Until then a cover lies over it, which gems take away while there is such a purchase.
  struct Closed {
    std::string_view title = {};  // a text
    Value (*until)(const DataEngine& i) = nullptr;
    std::string_view purchase = {}, question = {};
  };
  Closed closed = {};
};

namespace way {
extern const BattleWay match;
}
