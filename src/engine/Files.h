// The player's files in the data folder, and the assets that come with the game.
// Names are relative to their folder, and one that would leave it is refused:
// some come from a server. Works from any thread; one file has one writer.
#pragma once

#include "std.h"

class Log;

class Files {
 public:
  using Path = std::filesystem::path;

  Files(const Path& data, const Path& assets, Log& log);  // makes the data folder

  std::optional<std::string> read(const Path& name) const;
  bool exists(const Path& name) const;
  std::vector<Path> folders() const;  // those in the data folder, in the order of their names
  // The safe write: whenever it is stopped, the file holds its
  // old content or the new one, whole. True: it is on disk.
  bool write(const Path& name, std::string_view content);
  bool remove(const Path& name);  // true: it is gone for good, or never was
  void forget(const Path& name);  // removes it without waiting for the disk: after a power cut it may be back

  // The two steps of a safe write, for files that change together: a flushed file, and renames that last.
  bool writeFlushed(const Path& name, std::string_view content);
  bool rename(const Path& from, const Path& to) { return rename({{from, to}}); }
  bool rename(const std::vector<std::pair<Path, Path>>& names);  // all in one folder
  bool flushFolderOf(const Path& name);                          // if a rename may not last yet

  // While somebody holds it, others wait for theirs, in this process or in another one on the same folder:
  // for what must be made only once.
  std::shared_ptr<void> lock() const;
  // Takes the folder for this game until it ends, or writes nothing any more. False: another one has it.
  bool claim();
  void release() { claimed_ = nullptr; }

  std::optional<std::string> asset(const Path& name) const;

  // Where a file lies, for libraries that read it themselves. Nothing if the name is refused.
  std::optional<Path> path(const Path& name) const { return inside(data_, name); }
  std::optional<Path> assetPath(const Path& name) const { return inside(assets_, name); }

  // Asked before each operation that changes the disk; false makes it fail. Tests fill the disk with it, or
  // stop the game between two operations. Called by whichever thread writes, and by several at once: the
  // server saves many files side by side.
  std::function<bool(std::string_view operation, const Path& path)> allow;

 private:
  std::optional<Path> inside(const Path& folder, const Path& name) const;
  bool allowed(std::string_view operation, const Path& path) const;
  bool flushFolder(const Path& folder);
  bool fail(std::string_view operation, const Path& path) const;  // logs why, and is false

  Path data_, assets_;
  Log& log_;
  std::shared_ptr<void> claimed_;
};

// Whether a name that comes from outside can be that of a file or a folder: letters, digits, "-" and "_".
bool isPlainName(std::string_view name);

// Where programs keep their data for the user who runs them.
std::filesystem::path userDataFolder(std::string_view program);
