// What the server keeps: records by kind and id, each in a
// JSON file of its own that is read when it is first needed.
//
// A kind says where its records lie; the star stands for the id, as in "players/*/account". Without a star
// there is only one. Ids come from the network: one that is no plain name has no record.
#pragma once

#include "datatree/BSONObject.h"

class Files;

class Store {
 public:
  explicit Store(Files& files);

  FieldView read(std::string_view kind, std::string_view id = {});  // nothing if there is no such record
  Field change(std::string_view kind, std::string_view id = {});    // a new, empty record if there is none

  void readAgain(std::string_view kind, std::string_view id = {});     // somebody has edited the file
  void removeUnused(std::string_view kind, std::chrono::hours since);  // what was not changed for so long

  // Brings all changes to the disk as one: whenever the server is stopped, they are there or none is. False:
  // they can't be stored, and are undone.
  bool save();
  void undo();

 private:
  BSONObject* find(const std::string& file);
  std::string print(const std::string& file) { return records_.at(file).Print(true) + "\n"; }
  bool writeTogether();
  bool finishRenames();

  Files& files_;
  std::map<std::string, BSONObject> records_;  // by file name
  std::set<std::string> changed_;
  bool renaming_ = true;  // a list of files to rename may be on the disk
};
