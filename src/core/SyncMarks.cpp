/*
 * Collects what has changed in the player's data, so that a heartbeat can tell just that. Changes
 * are marked by kind, by tree path or by entry index, and gifts to the brotherhood are added up as
 * counts. Sync takes the marks when it sends a heartbeat, and hands them to putBack if the server
 * refuses it.
 */
#include "core/SyncMarks.h"

// Marking the units also resets militaryReduce, so setPath comes through here for "Units" instead
// of adding the key itself.
void SyncMarks::setUnits() {
  addRefreshKey("Units");
  db_["playerInfo"]["militaryReduce"] = 0;
}

void SyncMarks::setPath(std::string_view path) {
  // One lies in the other, or they are the same.
  auto meets = [path](std::string_view place) {
    auto [shorter, longer] = std::minmax(path, place, [](auto a, auto b) { return a.size() < b.size(); });
    // The dot check keeps "items.item1" from meeting "items.item12", though it does meet
    // "items.item1.count".
    return longer.starts_with(shorter) && (longer.size() == shorter.size() || longer[shorter.size()] == '.');
  };
  for (const SyncMark& mark : kSyncMarks)
    for (const SyncMark::Copy& copy : mark.copies)
      if (!copy.path.empty() && meets(copy.path))
        mark.refreshKey == "Units" ? setUnits() : addRefreshKey(mark.refreshKey);
  // A path to a whole section marks each of its entries, a path inside an entry only that one.
  for (const SyncEntries& entries : kSyncEntries)
    for (auto [index, entry] : FieldView(db_)[entries.section])
      if (meets(entry.path())) change().entries[entries.section].insert(index);
}

// Sends nothing itself: it only sets marks.
void SyncMarks::fullHeartbeat() {
  setBuilding();
  setUnits();
  setIntel();
  setStrategy();
  setBuff();
  setMission();
  setBet();
  setCivilizations();
  for (const SyncEntries& entries : kSyncEntries)
    for (auto [index, entry] : FieldView(db_)[entries.section])
      change().entries[entries.section].insert(index);
}

void SyncMarks::markAll() {
  fullHeartbeat();
  // Adds the keys that fullHeartbeat leaves out; those already set do no harm.
  for (const SyncMark& mark : kSyncMarks) addRefreshKey(mark.refreshKey);
  for (auto [id, time] : FieldView(db_)["playerInfo"]["handledMessages"]) setDefenseReport(id);
}

// --- The brotherhood

void SyncMarks::setBrotherhoodScroll(int scrollID, int lv, Value number) {
  // Scroll 18 at level 3 is counted under scrolls, scroll18, lv3Count.
  count("scrolls", "scroll" + std::to_string(scrollID), "lv" + std::to_string(lv) + "Count", number);
}

void SyncMarks::setBrotherhoodCompoundScroll(int compoundScrollID, int lv, Value number) {
  count("compoundScrolls", "compoundScroll" + std::to_string(compoundScrollID),
        "lv" + std::to_string(lv) + "Count", number);
}

void SyncMarks::setBrotherhoodItem(int itemID, Value number) {
  count("items", "item" + std::to_string(itemID), "count", number);
}

void SyncMarks::count(std::string_view section, std::string_view entry, std::string_view number,
                      Value count) {
  Field counts = change().brotherhoodCounts;
  for (std::string_view name : {section, entry}) {
    counts.AddField(name, DataTree::obj());
    counts = counts[name];
  }
  // Counts are increments: gifts of 2 and then 3 are told as 5.
  counts[number] = safeAdd(counts[number].GetNumber(), count);
}

// Merges into what was marked since the heartbeat left, instead of replacing it. Counts are added,
// so a refused 2 and a new 3 go out as 5.
void SyncMarks::putBack(Marks marks) {
  marks_.refreshKeys.merge(marks.refreshKeys);
  marks_.brotherhoodKeys.merge(marks.brotherhoodKeys);
  marks_.defenseReports.merge(marks.defenseReports);
  for (auto& [section, indexes] : marks.entries) marks_.entries[section].merge(indexes);
  for (auto [section, entries] : FieldView(marks.brotherhoodCounts))
    for (auto [entry, numbers] : entries)
      for (auto [number, amount] : numbers) count(section, entry, number, amount.GetNumber());
}
