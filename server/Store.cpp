#include "server/Store.h"

#include "engine/SideBySide.h"
#include "server/Json.h"
#include "server/PutAside.h"

namespace {

// Files that change together lie ready beside the old ones. The list of them decides: once it is written,
// they will take their places, if need be after the next start.
constexpr const char* kRenames = "renames.json";
constexpr const char* kReady = ".next";
constexpr const char* kBefore = ".before";

constexpr size_t kLargest = 1 << 20;

// Many files wait for the disk together. For a few, threads don't pay. Each thread has files open: where the system
// allows too few, one alone still does it.
template <class All, class Work>
bool forAll(const All& all, const Work& work) {
  return (all.size() > 8 && sideBySide(all, 16, work)) || sideBySide(all, 1, work);
}

bool isOneOfMany(const std::string& file) { return file.find('/') != std::string::npos; }

// Empty: there can be no such record.
std::string fileOf(std::string_view kind, std::string_view id) {
  std::string file(kind);
  if (size_t star = file.find('*'); star != std::string::npos) {
    if (!isPlainName(id)) return {};
    file.replace(star, 1, id);
  }
  return file + ".json";
}

std::string print(FieldView record) { return record.Print(true) + "\n"; }

std::filesystem::file_time_type changeTime(const Files& files, const std::string& file) {
  std::error_code none;
  return std::filesystem::last_write_time(files.path(file).value(), none);
}

}  // namespace

Store::Store(Files& files, Log& log) : files_(files), log_(log) {
  if (!finishRenames()) throw std::runtime_error("the last changes can't be brought to their places");
}

BSONObject* Store::find(const std::string& file) {
  if (file.empty()) return nullptr;
  if (auto known = records_.find(file); known != records_.end()) return &known->second;
  auto record = load(file);
  return record ? &records_.emplace(file, *std::move(record)).first->second : nullptr;
}

// Without the last file, but with the one before it, a change had just begun when the server was stopped.
std::optional<BSONObject> Store::load(const std::string& file) {
  std::string why;
  older_.erase(file);
  for (const std::string& name : {file, file + kBefore}) {
    if (!files_.exists(name)) continue;
    auto text = files_.read(name);
    if (!text) throw std::runtime_error(name + " can't be read");
    try {
      BSONObject record = readJson(*text, file);
      if (!why.empty()) putAside(files_, log_, file, why);
      if (name != file) older_.insert(file);
      return record;
    } catch (const std::exception& error) {
      if (why.empty()) why = error.what();
    }
  }
  if (why.empty()) return {};
  if (isOneOfMany(file)) throw std::runtime_error(why);
  putAside(files_, log_, file, why);
  return {};
}

bool Store::isOlderCopy(std::string_view kind, std::string_view id) const {
  return older_.contains(fileOf(kind, id));
}

bool Store::isDamaged(std::string_view kind, std::string_view id) const {
  return isStillDamaged(fileOf(kind, id));
}

std::vector<std::string> Store::ids(std::string_view kind) const {
  std::vector<std::string> all;
  std::error_code none;
  auto folder = files_.path(kind.substr(0, kind.find('/'))).value();
  for (const auto& entry : std::filesystem::directory_iterator(folder, none))
    if (std::string id = entry.path().filename(); files_.exists(fileOf(kind, id))) all.push_back(id);
  return all;
}

// Nobody else suffers from a slip in somebody's file, and the log tells of it once.
FieldView Store::read(std::string_view kind, std::string_view id) {
  const std::string file = fileOf(kind, id);
  if (isStillDamaged(file)) return {};
  try {
    const BSONObject* record = find(file);
    return record ? FieldView(*record) : FieldView();
  } catch (const std::exception& error) {
    if (!isOneOfMany(file)) throw;
    log_.fail(error.what());
    damaged_[file] = changeTime(files_, file);
    return {};
  }
}

bool Store::isStillDamaged(const std::string& file) const {
  auto damaged = damaged_.find(file);
  return damaged != damaged_.end() && damaged->second == changeTime(files_, file);
}

Field Store::change(std::string_view kind, std::string_view id) {
  std::string file = fileOf(kind, id);
  if (file.empty()) throw std::runtime_error("no record can have the id \"" + std::string(id) + "\"");
  BSONObject* record = find(file);
  if (!changed_.contains(file)) changed_[file] = record ? print(*record) : "";
  return record ? *record : records_.emplace(file, BSONObject::obj()).first->second;
}

void Store::readAgain(std::string_view kind, std::string_view id) {
  if (std::string file = fileOf(kind, id); !changed_.contains(file)) records_.erase(file);
}

void Store::touch(std::string_view kind, std::string_view id) {
  std::error_code none;
  std::filesystem::last_write_time(files_.path(fileOf(kind, id)).value(),
                                   std::filesystem::file_time_type::clock::now(), none);
}

void Store::removeUnused(std::string_view kind, std::chrono::hours since) {
  auto folder = files_.path(kind.substr(0, kind.find('/'))).value();
  const auto last = std::filesystem::file_time_type::clock::now() - since;
  std::vector<std::string> unused;
  std::error_code none;
  for (const auto& entry : std::filesystem::directory_iterator(folder, none))
    if (std::string file = entry.path().lexically_relative(folder.parent_path());
        entry.last_write_time() < last && !changed_.contains(file))
      unused.push_back(std::move(file));
  forAll(unused, [this](const std::string& file) {
    files_.forget(file);
    return true;  // one that stays, or that a power cut brings back, goes the next time
  });
  for (const std::string& file : unused) records_.erase(file);
}

// Not from the disk: one that fails may have carried out half of a save.
void Store::undo() {
  for (const auto& [file, before] : changed_)
    if (before.empty())
      records_.erase(file);
    else
      records_.at(file) = BSONObject(before);
  changed_.clear();
}

bool Store::save() {
  Texts texts;
  for (const auto& [file, before] : changed_)
    if (std::string text = print(records_.at(file)); text != before) texts[file] = std::move(text);
  bool saved = texts.empty() || (finishRenames() && write(texts));
  if (saved)
    changed_.clear();
  else
    undo();
  return saved;
}

bool Store::fits(std::string_view kind, std::string_view id) const {
  auto changed = changed_.find(fileOf(kind, id));
  return changed == changed_.end() ||
         print(records_.at(changed->first)).size() <= std::max(kLargest, changed->second.size());
}

// What has come to its place counts, also if the disk fails right after: the next start reads it.
bool Store::write(const Texts& texts) {
  auto lieReady = [this](const auto& text) { return files_.writeFlushed(text.first + kReady, text.second); };
  if (!forAll(texts, lieReady)) return false;
  if (texts.size() > 1) return writeTogether(texts);
  const auto& [file, text] = *texts.begin();
  return replace(file) || files_.read(file) == text;
}

bool Store::writeTogether(const Texts& texts) {
  BSONObject names = BSONObject::arr();
  for (const auto& [file, text] : texts) names.Add(file);
  const std::string list = names.Print();
  renaming_ = true;
  const bool lasts = files_.write(kRenames, list);
  if (!lasts && files_.read(kRenames) != list) return false;
  finishRenames(lasts);  // what fails is done before the next save
  return true;
}

// The file that lies ready takes the place of the last one, which becomes the one before.
bool Store::replace(const std::string& file) {
  std::vector<std::pair<Files::Path, Files::Path>> names{{file + kReady, file}};
  if (files_.exists(file)) names.insert(names.begin(), {file, file + kBefore});
  return files_.rename(names);
}

// The list lasts before the first file takes its place, and until each has it for good: also if the disk failed or the
// server was stopped right after a rename.
bool Store::finishRenames(bool listLasts) {
  if (!renaming_) return true;
  if (files_.exists(kRenames)) {
    if (!listLasts && !files_.flushFolderOf(kRenames)) return false;
    const auto list = load(kRenames);
    std::vector<std::string> names;
    for (FieldView entry : list ? FieldView(*list) : FieldView()) names.push_back(entry.text());
    auto finish = [this](const std::string& file) {
      if (files_.exists(file + kReady)) return replace(file);
      return !files_.exists(file) || files_.flushFolderOf(file);
    };
    // Emptied, or the files of the next save would count before all of them are written.
    if (!names.empty() && !(forAll(names, finish) && files_.write(kRenames, "[]"))) return false;
  }
  renaming_ = false;
  return true;
}
