// What the server keeps: records by kind and id, each in a
// JSON file of its own that is read when it is first needed.
//
// Beside each file lies the copy before it. If a file is damaged that one takes its place; if there is none, the
// server's own records begin anew. Of those of which there are many, one that can't be read is as if it weren't there,
// until somebody has mended the file; only who wants to change it fails.
//
// A kind says where its records lie; the star stands for the id, as in "players/*/account". Without a star
// there is only one. Ids come from the network: one that is no plain name has no record.
#pragma once

#include "datatree/BSONObject.h"

class Files;
class Log;

class Store {
 public:
  Store(Files& files, Log& log);

  FieldView read(std::string_view kind, std::string_view id = {});  // nothing if there is no such record
  Field change(std::string_view kind, std::string_view id = {});    // a new, empty record if there is none
  // Of the one that was read: the last one was damaged, or put aside before.
  bool isOlderCopy(std::string_view kind, std::string_view id = {}) const;
  // Of one that read as nothing: there is something, and nobody can read it.
  bool isDamaged(std::string_view kind, std::string_view id) const;
  std::vector<std::string> ids(std::string_view kind) const;  // of all records, for "FOLDER/*/NAME"

  void readAgain(std::string_view kind, std::string_view id = {});     // somebody has edited the file
  void touch(std::string_view kind, std::string_view id);              // it is in use
  void removeUnused(std::string_view kind, std::chrono::hours since);  // neither changed nor touched

  // Brings all changes to the disk as one: whenever the server is stopped, they are there or none is. False:
  // they can't be stored, and are undone. A record that reads as before costs no wait for the disk.
  bool save();
  void undo();  // all since the last save
  // Whether a record is of a sensible size, or at least no larger than it was stored.
  bool fits(std::string_view kind, std::string_view id) const;

 private:
  using Texts = std::map<std::string, std::string>;  // by file name

  BSONObject* find(const std::string& file);
  bool isStillDamaged(const std::string& file) const;
  std::optional<BSONObject> load(const std::string& file);
  bool write(const Texts& texts);
  bool writeTogether(const Texts& texts);
  bool replace(const std::string& file);
  bool finishRenames(bool listLasts = false);

  Files& files_;
  Log& log_;
  std::map<std::string, BSONObject> records_;                       // by file name
  std::map<std::string, std::filesystem::file_time_type> damaged_;  // when each was last changed
  Texts changed_;  // those that somebody may have changed, as they were last saved; empty: there was none
  std::set<std::string> older_;
  bool renaming_ = true;  // a list of files to rename may be on the disk
};
