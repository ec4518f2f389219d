/*
 * Saves the sections of one account so that a stop at any point leaves either the old state or one
 * that can be completed. save() writes each content under a name ending in ".new", then the list,
 * and finishSave() renames what the list names and removes it last. Both save() and load() begin
 * with finishSave(), so work left over is done before anything else is read or written. The plain
 * copies take a simpler way, without list, key or checksums.
 */
#include "storage/SectionFiles.h"

#include "engine/Files.h"
#include "storage/Checksums.h"
#include "storage/LocalAccounts.h"
#include "storage/Packing.h"

namespace {

constexpr char kSaved[] = ".bytes", kCopy[] = ".json";
constexpr char kNew[] = ".new";        // what is not in its place yet
constexpr char kList[] = "saved.txt";  // names it, and makes it count

// The file that an entry of that list means: a section by its code, or one of the other two by its name.
std::string fileOf(const std::string& entry) {
  // An entry that is none of these gives an empty name, which finishSave() skips, so the list
  // can't lead to other files.
  if (entry == LocalAccounts::accountFile || entry == Checksums::file) return entry;
  bool isSection = std::ranges::find(kSections, entry, &Section::file) != kSections.end();
  return isSection ? entry + kSaved : "";
}

std::string decrypted(std::string_view line, std::string_view key) {
  // save() ends the line with a line break, but fromBase64() wants a multiple of four letters. If
  // nothing but white space is there, npos + 1 is 0 and the line becomes empty.
  line = line.substr(0, line.find_last_not_of(" \r\n") + 1);
  auto cipher = packing::fromBase64(line);
  auto json = cipher ? packing::decrypt(*cipher, key) : std::nullopt;
  // One wrong key in some hundred gives something that looks decrypted.
  if (!json || !(json->ends_with('}') || json->ends_with(']'))) throw std::runtime_error("is damaged");
  return *std::move(json);
}

// All sections or none.
template <class Read>
XSONObject wholeTree(Read read) {
  // read() gives a section's JSON or throws, and then the tree begun here is dropped with it.
  XSONObject db{DataTree::obj()};
  for (const Section& section : kSections) {
    XSONObject content(read(section), -2, false, true);
    if (!content) throw std::runtime_error(std::string(section.name) + " holds nothing");
    db.SetField(section.name, std::move(content));
  }
  db.initWriteSignals();
  return db;
}

}  // namespace

std::filesystem::path SectionFiles::file(const Section& section, const char* ending) const {
  return folder_ / (std::string(section.file) + ending);
}

void SectionFiles::save(const SectionTexts& texts, std::string_view key, std::string_view accountFile) {
  // Has to come first: new files written beside a list that still stands would count at once,
  // though only some of them are there.
  if (!finishSave()) throw std::runtime_error("the save before can't be finished");
  Checksums sums(files_, folder_);
  std::string list;
  bool written = true;
  auto write = [&](std::string_view entry, std::string_view content) {
    std::string name = fileOf(std::string(entry));
    // After the first failure nothing more is written.
    written = written && files_.writeFlushed(folder_ / (name + kNew), content);
    // The sum is kept under the final name, without ".new", since load() looks for it there.
    if (name != Checksums::file) sums.set(name, content);
    list.append(entry) += '\n';
  };
  for (const auto& part : texts.parts)
    write(part.section->file, packing::toBase64(packing::encrypt(texts.of(part), key)) + '\n');
  if (!accountFile.empty()) write(LocalAccounts::accountFile, accountFile);
  // Last of the contents, because its text must hold the sums of all those before it.
  write(Checksums::file, sums.text());
  // From here on the new files count; until then the old ones do.
  if (!written || !files_.write(folder_ / kList, list)) {
    dropSave();
    throw std::runtime_error("the files can't be written");
  }
  finishSave();  // if not now, then before the next save or load
}

bool SectionFiles::finishSave() {
  if (!files_.exists(folder_ / kList)) return true;
  auto list = files_.read(folder_ / kList);
  if (!list) return false;
  std::vector<std::pair<Path, Path>> names;
  std::istringstream lines(*list);
  // What has no ".new" file any more was moved by an earlier try, so this can be repeated after a
  // stop halfway.
  for (std::string entry; std::getline(lines, entry);)
    if (std::string name = fileOf(entry); !name.empty() && files_.exists(folder_ / (name + kNew)))
      names.emplace_back(folder_ / (name + kNew), folder_ / name);
  if (!files_.rename(names)) return false;
  // Only after the renaming, so that a failure above leaves the list for the next try.
  return files_.remove(folder_ / kList);
}

// The list goes first: with it in place the files beside it count.
void SectionFiles::dropSave() {
  // If the list can't be removed, the new files must stay, as it still names them.
  if (!files_.remove(folder_ / kList)) return;
  auto drop = [this](const std::string& name) {
    if (Path left = folder_ / (name + kNew); files_.exists(left)) files_.remove(left);
  };
  for (const Section& section : kSections) drop(std::string(section.file) + kSaved);
  drop(LocalAccounts::accountFile);
  drop(Checksums::file);
}

XSONObject SectionFiles::load(std::string_view key) {
  if (!finishSave()) throw std::runtime_error("the last save can't be finished");
  // What is left now has no list and comes from a save that never counted. Before finishSave()
  // this would throw away one that does.
  dropSave();
  Checksums sums(files_, folder_);
  return wholeTree([&](const Section& section) {
    auto name = file(section, kSaved);
    auto line = files_.read(name);
    if (!line) throw std::runtime_error(name.string() + " is missing");
    // The sum covers the text as it lies on disk, line break included, and is checked before
    // decrypting.
    if (!sums.fits(name.filename(), *line)) throw std::runtime_error(name.string() + " is damaged");
    return decrypted(*line, key);
  });
}

void SectionFiles::saveCopies(const SectionTexts& texts, std::string_view password) {
  for (const auto& part : texts.parts) {
    // A tree of its own, so that what is removed here stays in the texts.
    XSONObject content(texts.of(part));
    if (part.section->name == "playerInfo") {
      content["password"] = password;
      content.RemoveField("permKey");
      content.RemoveField("memKey");
    }
    if (part.section->name == "gameSettings") content.RemoveField("translationKey");
    if (!files_.write(file(*part.section, kCopy), content.Print(true) + '\n'))
      throw std::runtime_error("the plain copies can't be written");
  }
}

XSONObject SectionFiles::loadCopies() {
  // The tree lacks the keys that saveCopies() left out, and its password is the one that was
  // passed there.
  return wholeTree([&](const Section& section) {
    auto name = file(section, kCopy);
    auto json = files_.read(name);
    if (!json) throw std::runtime_error(name.string() + " is missing");
    return *std::move(json);
  });
}
