// The section files in the folder of one account: what the jobs of the store do. What is saved together appears
// together: it is written beside the old files, and counts once a list of it is in place.
#pragma once

#include "datatree/Sections.h"
#include "datatree/XSONObject.h"
#include "std.h"

class Files;

// Sections as JSON text, one behind the other.
struct SectionTexts {
  struct Part {
    const Section* section;
    size_t begin, end;
  };
  std::vector<Part> parts;
  std::string json;

  void add(const Section& section, FieldView content) {
    size_t begin = json.size();
    content.Print(json);
    parts.push_back({&section, begin, json.size()});
  }
  std::string_view of(const Part& part) const {
    return std::string_view(json).substr(part.begin, part.end - part.begin);
  }
};

class SectionFiles {
 public:
  SectionFiles(Files& files, std::filesystem::path folder) : files_(files), folder_(std::move(folder)) {}

  // Each of these throws why it can't. The account file is saved with the sections, if it has a new content.
  void save(const SectionTexts& texts, std::string_view key, std::string_view accountFile = {});
  XSONObject load(std::string_view key);
  // What a stopped game left to be done. False: it can't be done now.
  bool finishSave();

  // Plain copies for developers, without keys and with the password in its protected form.
  void saveCopies(const SectionTexts& texts, std::string_view password);
  XSONObject loadCopies();

 private:
  using Path = std::filesystem::path;
  Path file(const Section& section, const char* ending) const;
  void dropSave();

  Files& files_;
  Path folder_;
};
