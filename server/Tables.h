// What is the same for all players: plain JSON files that a
// person can edit. They are read again when they have changed.
#pragma once

#include "datatree/BSONObject.h"

class Files;
class Log;

class Tables {
 public:
  Tables(Files& files, Log& log) : files_(files), log_(log) {}

  // The file NAME.json. While it can't be read, what it held before still counts. Who walks through it when it is read
  // again goes on in the one that he has.
  FieldView operator[](const std::string& name);
  void dropReplaced() { replaced_.clear(); }  // nobody walks through a table

 private:
  struct Table {
    std::filesystem::file_time_type changed;
    uintmax_t size = 0;
    BSONObject content;
  };
  Files& files_;
  Log& log_;
  std::map<std::string, Table> tables_;
  std::vector<BSONObject> replaced_;
};
