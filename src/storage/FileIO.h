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

// The form in which the server hands out a file, and in which it is stored.
std::string packDataFile(std::string_view json, std::string_view key);

class FileIO {
 public:
  // What the server says of its files.
  struct Served {
    std::string key;
    std::map<std::string, std::string, std::less<>> md5;  // of the packed files, by name
  };
  // Brings NAME.bytes into the folder. False: the server has no such file.
  using Fetch = std::function<RoutineOf<bool>(std::string_view name)>;

  FileIO(Files& files, Log& log) : files_(files), log_(log) {}

  std::filesystem::path folder;  // the account's, in the data folder; chosen before anything is loaded

  // Nothing: a file stays wrong, and the game can't start ("GameFileBroken").
  RoutineOf<std::optional<DataFiles>> load(Served served, Fetch fetch);

 private:
  std::filesystem::path pathOf(const DataFile& file) const;
  void ResourcesToPersistentPath();

  Files& files_;
  Log& log_;
};
