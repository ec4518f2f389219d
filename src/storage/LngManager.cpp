#include "storage/LngManager.h"

#include "datatree/BSONObject.h"
#include "engine/Files.h"
#include "engine/Log.h"

namespace {

void lay(auto& over, FieldView texts) {
  for (auto [key, text] : texts)
    if (text.IsString()) over.insert_or_assign(key, text.text());
}

}  // namespace

LngManager::LngManager(Files& files, Log& log, std::string_view language) : files_(files), log_(log) {
  if (auto* known = findLanguage(language)) language_ = known;
  init();
}

void LngManager::init() {
  enMgr_ = load("EN");
  mgr_ = lngName() == "EN" ? Table() : load(lngName());
}

LngManager::Table LngManager::load(std::string_view language) const {
  Table table;
  std::string name = "Lngs/" + std::string(language) + ".json";
  auto shipped = files_.asset(name);
  if (!shipped) log_.fail("No texts: " + name);
  for (const auto& json : {shipped, files_.read(updateFile(language))}) {
    try {
      if (json) lay(table, BSONObject(*json));
    } catch (const DataTreeError& error) {
      log_.fail("Damaged texts in " + std::string(language) + ": " + error.what());
    }
  }
  return table;
}

std::string LngManager::getText(std::string_view key) const {
  if (lngName() == "EN") return getENText(key);
  if (auto found = mgr_.find(key); found != mgr_.end()) return found->second;
  if (enMgr_.contains(key)) miss("No text in " + std::string(lngName()) + ": ", key);
  return getENText(key);
}

std::string LngManager::getText(std::string_view key, std::initializer_list<std::string_view> values) const {
  std::string text = getText(key), filled;
  for (size_t at = 0; at < text.size(); ++at) {
    size_t place = at + 2 < text.size() && text[at] == '[' && text[at + 2] == ']'
                       ? static_cast<size_t>(text[at + 1] - '1')
                       : values.size();
    if (place < values.size()) {
      filled += values.begin()[place];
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
  if (!language || language == language_) return;
  language_ = language;
  init();
}

void LngManager::changeFolder(Path folder) {
  folder_ = std::move(folder);
  init();
}

void LngManager::dbLngCheck(Field playerInfo) {
  if (!findLanguage(playerInfo["preferLng"].str())) playerInfo["preferLng"] = lngName();
  changeLngName(playerInfo["preferLng"].str());
}

void LngManager::updateLngData(std::string_view lngN, FieldView lngData) {
  if (!findLanguage(lngN) || !lngData.IsObject()) return log_.fail("No texts for " + std::string(lngN));
  if (lngN == "EN")
    lay(enMgr_, lngData);
  else if (lngN == lngName())
    lay(mgr_, lngData);
  files_.write(updateFile(lngN), lngData.Print() + "\n");
}
