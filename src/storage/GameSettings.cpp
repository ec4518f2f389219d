/*
 * Reads constants from the settings in a player's tree and runs the hot fixes listed there.
 * checkHotfix() passes each entry to hotfix(), which follows a dotted key down the tree and has
 * replaceObjValue() set the value. An error in a fix is logged and ends that fix alone, so the
 * next ones still run.
 */
#include "storage/GameSettings.h"

#include "engine/Log.h"

FieldView GameSettings::constant(std::string_view key, std::string_view unknown) const {
  FieldView found = db_["gameSettings"]["constControl"][key];
  if (!found) log_.fail(unknown);
  return found;
}

float GameSettings::getConstPercent(std::string_view key) const {
  return static_cast<float>(constant(key, "unknown key getConstPercent").GetNumber()) / 100;
}

Value GameSettings::getConstInt(std::string_view key) const {
  return constant(key, "unknown key getConstInt").GetNumber();
}

std::string GameSettings::getConstStr(std::string_view key) const {
  return constant(key, "unknown key @getConstStr").text();
}

void GameSettings::checkHotfix() {
  // A copy, as a hot fix can change the list too.
  const XSONObject fixes = db_["gameSettings"]["hotfix"];
  log_.info("checkHotfix 热更新命令 hotfixs.Count " + std::to_string(fixes.Count()));
  for (FieldView fix : fixes) hotfix(fix);
  db_.setAllWritable();
}

// Values stay out of the log: one can be a whole record of the player, with the password in it.
void GameSettings::hotfix(FieldView fix) try {
  std::string cmd = fix.at("cmd").text(), key = fix.at("key").text();
  log_.info("热更新命令 " + cmd + " " + key);
  if (!fix.HasField("value")) throw DataTreeError("a hot fix without a value");
  FieldView value = fix["value"];

  // A player whose palace is at level 10 already gets the new limit in his own record too, which
  // the key itself does not reach.
  if (key == "Buildings.Palace.lv10.maxTimeSand" && value.IsNumber() && db_["buildings"]["palaceLv"] == 10)
    db_["playerInfo"]["timeSand"]["maxPoints"] = value;
  if (cmd != "dbHotfix") return;

  Field target = db_;
  // For "playerInfo.gem" the first dot is at 10, which gives "playerInfo"; the search from 11
  // finds no dot, so "gem" is the last name and the loop ends.
  for (size_t start = 0, dot = 0; dot != std::string::npos; start = dot + 1) {
    dot = key.find('.', start);
    std::string name = key.substr(start, dot - start);
    if (!target.HasField(name)) return log_.fail("key 不存在 " + name + " @getObjByKey");
    target = target[name];
  }
  replaceObjValue(target, value);
  db_.setWritable(key, true);
} catch (const std::exception& error) {
  log_.fail(std::string("ExceptionHandler ") + error.what());
}

// Objects and arrays come as JSON text.
void GameSettings::replaceObjValue(Field target, FieldView value) {
  // The text "[1,2]" is parsed and set as an array, while 5000 or "abc" is set as it is. Text that
  // can't be parsed throws before the target is touched, and hotfix() logs it.
  std::string text = value.text();
  if (value.isContainer()) return log_.fail("对象类型不匹配 @replaceObjValue");
  if (text.starts_with('{') || text.starts_with('['))
    target.Set(XSONObject(text));
  else
    target.Set(value);
  log_.info(" db hotfix 替换完毕" + target.path());
}
