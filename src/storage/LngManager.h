// Every text that a player sees, by its key, in one language; English stands in where that language has none.
// The texts come with the game, and the server sends better ones, which are kept in the account's folder.
#pragma once

#include "datatree/Field.h"
#include "engine/TextMap.h"
#include "storage/Languages.h"

class Files;
class Log;

class LngManager {
 public:
  using Path = std::filesystem::path;

  LngManager(Files& files, Log& log, std::string_view language);

  std::string_view lngName() const { return language_->code; }
  const Language& language() const { return *language_; }

  // In reading order, with line breaks. An unknown key gives nothing.
  std::string getText(std::string_view key) const;
  // With its places "[1]", "[2]" and "[3]" filled in. What a value holds stays as it is.
  std::string getText(std::string_view key, std::initializer_list<std::string_view> values) const;
  bool hasText(std::string_view key) const { return mgr_.contains(key) || enMgr_.contains(key); }
  std::string getENText(std::string_view key) const;

  void changeLngName(std::string_view newLng);  // an unknown code changes nothing
  void choose(std::string_view newLng);         // the same, and it becomes the next player's own choice
  void changeFolder(Path folder);               // another account's than that of the data folder itself
  // The player's own choice holds from now on; without one the language in force becomes it.
  void dbLngCheck(Field playerInfo);
  // New texts from the server: they hold at once, and after a restart until the next ones come.
  void updateLngData(std::string_view lngN, FieldView lngData);

 private:
  using Table = TextMap<std::string>;
  void init();
  void readShipped(std::string_view texts);
  void readUpdate(std::string_view language, Table& table);
  Path updateFile(std::string_view language) const { return folder_ / (std::string(language) + ".bytes"); }
  void miss(std::string_view what, std::string_view key) const;  // logs it once

  Files& files_;
  Log& log_;
  const Language* language_ = findLanguage("EN");
  bool isChosen_ = false;
  Path folder_;
  Table mgr_, enMgr_;  // in English all texts are in enMgr_
  mutable std::set<std::string> missed_;
};
