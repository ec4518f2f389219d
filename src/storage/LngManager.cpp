/*
 * Looks up texts in two tables, one for English and one for the language in force. init() rebuilds
 * both: shipped texts first, then the updates from the account's folder over them. It therefore
 * runs again when the language or the folder changes, or when an update for one of the two tables
 * arrives. A key that is missed is logged once.
 */
#include "storage/LngManager.h"

#include "datatree/BSONObject.h"
#include "datatree/Escapes.h"
#include "engine/Files.h"
#include "engine/Log.h"

namespace {

void lay(auto& over, FieldView texts) {
  // An update replaces the shipped text of the same key. Values that are not strings are passed
  // over.
  for (auto [key, text] : texts)
    if (text.IsString()) over.insert_or_assign(key, text.text());
}

}  // namespace

LngManager::LngManager(Files& files, Log& log, std::string_view language) : files_(files), log_(log) {
  // An unknown code leaves the default, English, so language_ is never null.
  if (auto* known = findLanguage(language)) language_ = known;
  init();
}

void LngManager::init() {
  enMgr_.clear();
  mgr_.clear();
  std::error_code none;
  // With the error code, a folder that can't be opened gives an empty loop instead of an
  // exception.
  for (auto& file : std::filesystem::directory_iterator(files_.assetPath("Texts").value(), none))
    readShipped(files_.asset("Texts" / file.path().filename()).value_or(""));
  if (enMgr_.empty()) log_.fail("No texts came with the game");
  // Updates must come after the shipped texts, since readShipped() does not replace a key that is
  // already there.
  readUpdate("EN", enMgr_);
  if (lngName() != "EN") readUpdate(lngName(), mgr_);
}

// A line holds a key, as in `"Gold": {`, or its text in a language, as in `  "DE": "Gold",`. Nine languages lie
// there, and two are needed: nothing else is taken apart.
void LngManager::readShipped(std::string_view texts) {
  std::string_view key;
  // Only lines that end in a line break are read. Each pass cuts off the line it has handled.
  for (size_t end; (end = texts.find('\n')) != texts.npos; texts.remove_prefix(end + 1)) {
    std::string_view line = texts.substr(0, end);
    if (line.starts_with('"')) {
      key = line.substr(1, line.rfind('"') - 1);
    } else if (constexpr size_t start = 9; end > start) {
      // The columns are fixed: in `  "DE": "Gold",` the code is at 3 and 4 and the text starts at
      // 9. The last quote ends it, so quotes inside the text do no harm. Shorter lines, such as a
      // closing brace, are skipped.
      std::string_view language = line.substr(3, 2);
      Table* table = language == "EN" ? &enMgr_ : language == lngName() ? &mgr_ : nullptr;
      std::string_view text = line.substr(start, line.rfind('"') - start);
      if (table) table->emplace(key, datatree::unescaped(text));
    }
  }
}

void LngManager::readUpdate(std::string_view language, Table& table) {
  try {
    // The file is parsed as a whole before a text is laid over, so a damaged one leaves the
    // shipped texts in force.
    if (auto json = files_.read(updateFile(language))) lay(table, BSONObject(*json));
  } catch (const DataTreeError& error) {
    log_.fail("Damaged texts in " + std::string(language) + ": " + error.what());
  }
}

std::string LngManager::getText(std::string_view key) const {
  if (lngName() == "EN") return getENText(key);
  if (auto found = mgr_.find(key); found != mgr_.end()) return found->second;
  // Logged only if English has the key. Otherwise getENText() reports the key as unknown.
  if (enMgr_.contains(key)) miss("No text in " + std::string(lngName()) + ": ", key);
  return getENText(key);
}

std::string LngManager::getText(std::string_view key, std::initializer_list<std::string_view> values) const {
  std::string text = getText(key), filled;
  for (size_t at = 0; at < text.size(); ++at) {
    // "[2]" gives '2' - '1' = 1, the second value. "[0]" wraps round to a huge number, and "[2]"
    // with a single value gives 1, which is out of range too; both stay in the text as they are.
    size_t place = at + 2 < text.size() && text[at] == '[' && text[at + 2] == ']'
                       ? static_cast<size_t>(text[at + 1] - '1')
                       : values.size();
    if (place < values.size()) {
      filled += values.begin()[place];
      // Together with the loop's own step this passes the three characters of the place. The value
      // is not searched for places again.
      at += 2;
    } else {
      filled += text[at];
    }
  }
  return filled;
}

std::string LngManager::getENText(std::string_view key) const {
  if (auto found = enMgr_.find(key); found != enMgr_.end()) return found->second;
  miss("多国 key 不存在 ", key);
  return {};
}

void LngManager::miss(std::string_view what, std::string_view key) const {
  if (auto line = std::string(what) + std::string(key); missed_.insert(line).second) log_.info(line);
}

void LngManager::changeLngName(std::string_view newLng) {
  const Language* language = findLanguage(newLng);
  // Both pointers lead into kLanguages, so equal pointers mean the same language, and the texts
  // need not be read again.
  if (!language || language == language_) return;
  language_ = language;
  init();
}

void LngManager::choose(std::string_view newLng) {
  changeLngName(newLng);
  isChosen_ = true;
}

void LngManager::changeFolder(Path folder) {
  folder_ = std::move(folder);
  // The update files lie in the folder, so another account can have other texts.
  init();
}

void LngManager::dbLngCheck(Field playerInfo) {
  // A choice made through choose() wins over the stored one once. The exchange uses it up, so that
  // the next player keeps his own.
  if (std::exchange(isChosen_, false) || !findLanguage(playerInfo["preferLng"].str()))
    playerInfo["preferLng"] = lngName();
  changeLngName(playerInfo["preferLng"].str());
}

void LngManager::updateLngData(std::string_view lngN, FieldView lngData) {
  if (!findLanguage(lngN) || !lngData.IsObject()) return log_.fail("No texts for " + std::string(lngN));
  std::string texts = lngData.Print() + "\n";
  // A missing file counts as an empty object, so texts that are empty or unchanged cause neither a
  // write nor a reload.
  if (files_.read(updateFile(lngN)).value_or("{}\n") == texts) return;
  files_.write(updateFile(lngN), texts);
  // English is reloaded in any case, as it stands in for the others. Texts of a language not in
  // use wait in their file until init() reads them.
  if (lngN == "EN" || lngN == lngName()) init();  // what is there no more is again as it came with the game
}
