/*
 * Searches for the first record with the given name; an empty name matches nothing, so a record
 * without the field is not taken for it.
 */
#include "core/ScrollKind.h"

namespace {

std::string idOf(FieldView records, std::string_view field, const std::string& name) {
  for (auto [id, record] : records)
    if (!name.empty() && record[field] == name) return id;
  return "";
}

}  // namespace

std::string scrollNamed(FieldView tables, FieldView name) {
  return idOf(tables["Scrolls"], "scrollName", name.str());
}
std::string itemNamed(FieldView player, FieldView name) {
  return idOf(player["items"], "itemName", name.str());
}
