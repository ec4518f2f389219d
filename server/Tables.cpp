/*
 * Keeps each table in memory and reads its file again only when its time or size has changed.
 */
#include "server/Tables.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "server/Json.h"

FieldView Tables::operator[](const std::string& name) {
  const std::string file = name + ".json";
  Table& table = tables_[name];
  try {
    auto path = files_.assetPath(file).value();
    auto changed = std::filesystem::last_write_time(path);
    auto size = std::filesystem::file_size(path);
    if (changed != table.changed || size != table.size) {
      // Noted before reading: a file with a slip is logged once, and not tried again until it
      // changes.
      table.changed = changed;
      table.size = size;
      replaced_.push_back(std::exchange(table.content, readJson(files_.asset(file).value_or(""), file)));
    }
  } catch (const std::exception& error) {
    log_.fail(error.what());
  }
  return table.content;
}
