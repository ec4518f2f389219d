// The tables of the world's cities and nations. They come from the server as packed files, which are kept in
// the account's folder; a file that is missing, damaged or outdated is fetched again.
#pragma once

#include "datatree/XSONObject.h"
#include "engine/Routine.h"

class Files;
class Log;

struct DataFiles {
  XSONObject citiesHash, countriesArray, countriesHash, countryCityMap, countryCapitalMap;
};

struct DataFile {
  std::string_view name;
  XSONObject DataFiles::*tree;
};

inline constexpr std::array<DataFile, 5> kDataFiles{{
    {"citiesHash", &DataFiles::citiesHash},
    {"countriesArray", &DataFiles::countriesArray},
    {"countriesHash", &DataFiles::countriesHash},
    {"countryCityMap", &DataFiles::countryCityMap},
    {"countryCapitalMap", &DataFiles::countryCapitalMap},
}};

// What came of asking the server for a file.
enum class Fetched { kept, unknown, notKept };

// The form in which the server hands out a file, and in which it is stored.
std::string packDataFile(std::string_view json, std::string_view key);

class FileIO {
 public:
  FileIO(Files& files, Log& log) : files_(files), log_(log) {}

  // To be set before `load`.
  std::filesystem::path folder;                         // the account's, in the data folder
  std::string key;                                      // with which the server packs its files
  std::map<std::string, std::string, std::less<>> md5;  // of each packed file, by its name
  // Brings NAME.bytes into the folder.
  std::function<RoutineOf<Fetched>(std::string_view name)> fetch;

  // Nothing: the game can't start.
  RoutineOf<std::optional<DataFiles>> load();
  std::string_view whyNot = "GameFileBroken";  // the text for that

 private:
  std::filesystem::path pathOf(const DataFile& file) const;
  void ResourcesToPersistentPath();

  Files& files_;
  Log& log_;
};
