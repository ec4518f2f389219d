#include "server/Store.h"

#include "engine/Files.h"
#include "server/Json.h"

namespace {

// Files that change together lie ready beside the old ones. The list of them decides: once it is written,
// they will take their places, if need be after the next start.
constexpr const char* kRenames = "renames.json";
constexpr const char* kReady = ".next";

// Empty: there can be no such record.
std::string fileOf(std::string_view kind, std::string_view id) {
  std::string file(kind);
  if (size_t star = file.find('*'); star != std::string::npos) {
    if (!isPlainName(id)) return {};
    file.replace(star, 1, id);
  }
  return file + ".json";
}

}  // namespace

Store::Store(Files& files) : files_(files) {
  if (!finishRenames()) throw std::runtime_error("the last changes can't be brought to their places");
}

BSONObject* Store::find(const std::string& file) {
  if (file.empty()) return nullptr;
  if (auto known = records_.find(file); known != records_.end()) return &known->second;
  if (!files_.exists(file)) return nullptr;
  auto text = files_.read(file);
  if (!text) throw std::runtime_error(file + " can't be read");
  return &records_.emplace(file, readJson(*text, file)).first->second;
}

FieldView Store::read(std::string_view kind, std::string_view id) {
  const BSONObject* record = find(fileOf(kind, id));
  return record ? FieldView(*record) : FieldView();
}

Field Store::change(std::string_view kind, std::string_view id) {
  std::string file = fileOf(kind, id);
  if (file.empty()) throw std::runtime_error("no record can have the id \"" + std::string(id) + "\"");
  BSONObject* record = find(file);
  if (!record) record = &records_.emplace(file, BSONObject::obj()).first->second;
  changed_.insert(file);
  return *record;
}

void Store::readAgain(std::string_view kind, std::string_view id) {
  if (std::string file = fileOf(kind, id); !changed_.contains(file)) records_.erase(file);
}

void Store::removeUnused(std::string_view kind, std::chrono::hours since) {
  auto folder = files_.path(kind.substr(0, kind.find('/'))).value();
  std::error_code none;
  for (const auto& entry : std::filesystem::directory_iterator(folder, none))
    if (entry.last_write_time() + since < std::filesystem::file_time_type::clock::now())
      files_.remove(entry.path().lexically_relative(folder.parent_path()));
}

void Store::undo() {
  for (const std::string& file : changed_) records_.erase(file);
  changed_.clear();
}

bool Store::save() {
  if (changed_.empty()) return true;
  const std::string& first = *changed_.begin();
  bool saved =
      finishRenames() && (changed_.size() == 1 ? files_.write(first, print(first)) : writeTogether());
  if (saved)
    changed_.clear();
  else
    undo();
  return saved;
}

bool Store::writeTogether() {
  BSONObject list = BSONObject::arr();
  for (const std::string& file : changed_) {
    if (!files_.writeFlushed(file + kReady, print(file))) return false;
    list.Add(file);
  }
  renaming_ = true;
  if (!files_.write(kRenames, list.Print())) return false;
  finishRenames();  // what fails is done before the next save
  return true;
}

bool Store::finishRenames() {
  if (!renaming_) return true;
  if (auto list = files_.read(kRenames)) {
    for (FieldView entry : readJson(*list, kRenames)) {
      std::string file = entry.text();
      if (files_.exists(file + kReady) && !files_.rename(file + kReady, file)) return false;
    }
    // Emptied, or the files of the next save would count before all of them are written.
    if (!files_.write(kRenames, "[]")) return false;
  }
  renaming_ = false;
  return true;
}
