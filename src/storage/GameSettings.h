// What the server tunes without a new version of the game: constants, and hot fixes that change values
// anywhere in a player's tree. It works on the tree of any player, also on the server or in a job.
#pragma once

#include "datatree/XSONObject.h"

class Log;

class GameSettings {
 public:
  GameSettings(XSONObject& db, Log& log) : db_(db), log_(log) {}

  // An unknown constant is logged, and gives 0 or "".
  float getConstPercent(std::string_view key) const;  // 150 gives 1.5
  Value getConstInt(std::string_view key) const;
  std::string getConstStr(std::string_view key) const;

  // Runs the hot fixes of the settings, each time that new
  // settings have come. All sections are then to be saved.
  void checkHotfix();
  // Runs one: {"cmd": "dbHotfix", "key": "Buildings.Palace.lv10.maxTimeSand", "value": 5000}. One that does
  // not fit is logged and changes nothing.
  void hotfix(FieldView fix);

 private:
  FieldView constant(std::string_view key, std::string_view unknown) const;
  void replaceObjValue(Field target, FieldView value);

  XSONObject& db_;
  Log& log_;
};
