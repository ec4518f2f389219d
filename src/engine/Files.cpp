/*
 * Reads files from the data and asset folders, and changes those in the data folder so that they
 * survive a power cut. `inside` turns the names that callers give into paths or refuses them.
 * `write` puts the content into a second file with `writeFlushed` and then moves it over the old
 * one with `rename`, which flushes the folder too. Before a write, flush, rename or removal
 * `allowed` is asked; `fail` logs the reason from `errno` and returns false, so that callers can
 * return its result directly.
 */
#include "engine/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/Log.h"

namespace {

// Owns an open file and closes it at the end of its scope; a negative number means that opening
// failed. A copy would close the same number twice, so share it through a pointer.
struct Descriptor {
  int number;
  ~Descriptor() {
    if (number >= 0) ::close(number);
  }
};

std::optional<std::string> readWhole(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return {};
  std::string content;
  std::array<char, 65536> part;
  // The last part is usually short, which makes `read` fail although bytes have arrived, so the
  // count decides: 70000 bytes come as 65536, then 4464, then 0.
  while (file.read(part.data(), part.size()), file.gcount() > 0) {
    content.append(part.data(), static_cast<size_t>(file.gcount()));
  }
  // Tells a real read error from the normal end of the file, so that half a file is not taken for
  // a whole one.
  if (file.bad()) return {};
  return content;
}

}  // namespace

// Absolute paths keep pointing to the same folders if the working directory changes later.
Files::Files(const Path& data, const Path& assets, Log& log)
    : data_(std::filesystem::absolute(data)),
      assets_(assets.empty() ? assets : std::filesystem::absolute(assets)),
      log_(log) {
  std::error_code error;
  std::filesystem::create_directories(data_, error);
  if (error) log_.fail("No data folder at " + data_.string() + ": " + error.message());
}

std::optional<std::string> Files::read(const Path& name) const {
  auto path = this->path(name);
  return path ? readWhole(*path) : std::nullopt;
}

std::optional<std::string> Files::asset(const Path& name) const {
  auto path = assetPath(name);
  return path ? readWhole(*path) : std::nullopt;
}

bool Files::exists(const Path& name) const {
  auto path = this->path(name);
  std::error_code error;
  return path && std::filesystem::is_regular_file(*path, error);
}

std::vector<Files::Path> Files::folders() const {
  std::vector<Path> all;
  std::error_code error;
  // If the folder can't be opened, the error code makes this an empty loop instead of an
  // exception.
  for (const auto& entry : std::filesystem::directory_iterator(data_, error))
    if (entry.is_directory(error)) all.push_back(entry.path().filename());
  std::ranges::sort(all);
  return all;
}

bool Files::write(const Path& name, std::string_view content) {
  // The new file lies in the same folder, because a rename replaces its target in one step only
  // within a file system.
  Path beside = name;
  beside += ".new";
  // False can also mean that the rename worked but the folder could not be flushed; the new
  // content may then be in place already.
  if (writeFlushed(beside, content) && rename(beside, name)) return true;
  remove(beside);
  return false;
}

bool Files::writeFlushed(const Path& name, std::string_view content) {
  auto path = this->path(name);
  if (!path) return false;
  std::error_code error;
  std::filesystem::create_directories(path->parent_path(), error);

  if (!allowed("write", *path)) return false;
  Descriptor file{::open(path->c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600)};
  if (file.number < 0) return fail("write", *path);
  while (!content.empty()) {
    ssize_t written = ::write(file.number, content.data(), content.size());
    // A signal came before anything was written, so the same bytes are tried again.
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) return fail("write", *path);
    // One call may write less than asked; the loop goes on with the rest.
    content.remove_prefix(static_cast<size_t>(written));
  }
  if (!allowed("flush", *path)) return false;
  // The content must be on disk before a rename gives it the real name, or a power cut could leave
  // that name with an incomplete file.
  return ::fsync(file.number) == 0 || fail("flush", *path);
}

bool Files::rename(const std::vector<std::pair<Path, Path>>& names) {
  Path folder;
  // Goes in the given order and stops at the first failure; renames already done are not undone.
  // As all targets share a folder, one flush at the end is enough.
  for (const auto& [from, to] : names) {
    auto source = path(from), target = path(to);
    if (!source || !target || !allowed("rename", *source)) return false;
    if (::rename(source->c_str(), target->c_str()) != 0) return fail("rename", *source);
    folder = target->parent_path();
  }
  return names.empty() || flushFolder(folder);
}

bool Files::flushFolderOf(const Path& name) {
  auto path = this->path(name);
  return path && flushFolder(path->parent_path());
}

bool Files::remove(const Path& name) {
  auto path = this->path(name);
  if (!path || !allowed("remove", *path)) return false;
  if (::unlink(path->c_str()) == 0) return flushFolder(path->parent_path());
  // A file that was never there counts as removed.
  return errno == ENOENT || fail("remove", *path);
}

void Files::forget(const Path& name) {
  auto path = this->path(name);
  if (path && allowed("remove", *path) && ::unlink(path->c_str()) != 0) fail("remove", *path);
}

std::shared_ptr<void> Files::lock() const {
  std::shared_ptr<Descriptor> folder(
      new Descriptor{::open(data_.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)});
  // The lock belongs to this opening of the folder, not to the process, so two threads that each
  // call `lock` also wait for one another. It ends when the last copy of the pointer closes the
  // folder.
  while (::flock(folder->number, LOCK_EX) != 0 && errno == EINTR) {
  }
  return folder;
}

bool Files::claim() {
  if (claimed_) return true;
  // A file of its own, so that holding the claim for the whole game does not block `lock`. The
  // system drops the claim when the process ends, even after a crash.
  std::shared_ptr<Descriptor> file(
      new Descriptor{::open((data_ / "playing").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)});
  // Where nothing can be locked, nobody is kept out.
  if (::flock(file->number, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) return false;
  claimed_ = std::move(file);
  return true;
}

// A rename or a removal is safe from a power cut only once the folder is on disk too.
bool Files::flushFolder(const Path& folder) {
  if (!allowed("flush", folder)) return false;
  Descriptor opened{::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
  if (opened.number < 0) return fail("flush", folder);
  // Some file systems can't flush a folder, and say so with EINVAL.
  return ::fsync(opened.number) == 0 || errno == EINVAL || fail("flush", folder);
}

std::optional<Files::Path> Files::inside(const Path& folder, const Path& name) const {
  // An absolute name would replace the folder in `folder / name`, and a zero byte would cut the
  // path short in system calls. ".." counts only as a whole part: "a/../b" is refused, "a..b" is
  // not.
  bool leaves = name.empty() || name.is_absolute() || name.native().find('\0') != Path::string_type::npos ||
                std::find(name.begin(), name.end(), "..") != name.end();
  if (!leaves) return folder / name;
  log_.fail("Refused the file name \"" + name.string() + "\"");
  return {};
}

bool Files::allowed(std::string_view operation, const Path& path) const {
  if (!allow || allow(operation, path)) return true;
  // `fail` reads `errno`, so a refusal is logged as a full disk.
  errno = ENOSPC;
  return fail(operation, path);
}

bool Files::fail(std::string_view operation, const Path& path) const {
  std::string why = std::generic_category().message(errno);
  log_.fail("Can't " + std::string(operation) + " " + path.string() + ": " + why);
  return false;
}

bool isPlainName(std::string_view name) {
  auto isPlain = [](char c) {
    return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-' || c == '_';
  };
  // Dots and slashes are not plain, so "save.json" is refused, as is a name of 65 characters.
  return !name.empty() && name.size() <= 64 && std::ranges::all_of(name, isPlain);
}

std::filesystem::path userDataFolder(std::string_view program) {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
    return std::filesystem::path(data) / program;
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home && *home ? home : ".") / ".local/share" / program;
}
