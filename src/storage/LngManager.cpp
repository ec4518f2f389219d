#include "storage/LngManager.h"

#include "datatree/BSONObject.h"
#include "engine/Files.h"
#include "engine/Log.h"

LngManager::LngManager(const Files& files, Log& log, std::string_view language)
    : log_(log), lngName_(language), mgr_(load(files, language)), enMgr_(load(files, "EN")) {}

LngManager::Table LngManager::load(const Files& files, std::string_view language) const {
  std::string name = "Lngs/" + std::string(language) + ".json";
  auto json = files.asset(name);
  if (!json) log_.fail("No texts: " + name);
  Table table;
  for (auto [key, text] : BSONObject(json.value_or("{}"))) table.emplace(key, text.text());
  return table;
}

std::string LngManager::getText(std::string_view key) const {
  if (auto found = mgr_.find(std::string(key)); found != mgr_.end()) return found->second;
  miss("No text in " + lngName_ + ": ", key);
  return getENText(key);
}

std::string LngManager::getENText(std::string_view key) const {
  if (auto found = enMgr_.find(std::string(key)); found != enMgr_.end()) return found->second;
  miss("多国 key 不存在 ", key);
  return {};
}

void LngManager::miss(std::string_view what, std::string_view key) const {
  if (missed_.insert(std::string(what) + std::string(key)).second) log_.info(std::string(what) + std::string(key));
}
