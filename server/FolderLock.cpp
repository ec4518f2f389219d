/*
 * Keeps a second server out of a folder with a lock on its file "address", whose text tells where
 * the holder listens. The constructor takes the lock before it reads or empties the file, so the
 * loser of the race changes nothing in it and only reads the address for InUse. The file outlives
 * the lock, which is how the next server learns the last address.
 */
#include "server/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace {

// The other server may be just about to start.
std::string waitForAddress(const std::filesystem::path& file) {
  // A hundred tries with 50 milliseconds between them take about 5 seconds; after that the address
  // stays empty.
  std::string address;
  for (int tries = 0; address.empty() && tries < 100; ++tries) {
    if (tries > 0) std::this_thread::sleep_for(std::chrono::milliseconds(50));
    std::ifstream(file) >> address;
  }
  return address;
}

}  // namespace

FolderLock::InUse::InUse(const std::filesystem::path& folder, std::string itsAddress)
    : std::runtime_error("A server runs already for " + folder.string() + ", at " + itsAddress),
      address(std::move(itsAddress)) {}

FolderLock::FolderLock(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  auto path = folder / "address";
  // O_CLOEXEC keeps the descriptor from programs started by this one, which would otherwise hold
  // the lock on after its end.
  file_ = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (file_ < 0) throw std::runtime_error("can't write in " + folder.string());
  if (::flock(file_, LOCK_EX | LOCK_NB) != 0) {
    ::close(file_);
    throw InUse(folder, waitForAddress(path));
  }
  std::ifstream(path) >> last_;
  // Emptied at once, so that a server waiting for the address doesn't take the old one for the
  // new.
  tell("");
}

FolderLock::~FolderLock() { ::close(file_); }

void FolderLock::tell(const std::string& address) {
  // Cut to nothing first, or a shorter address would keep the tail of a longer one.
  if (::ftruncate(file_, 0) != 0 || ::pwrite(file_, address.data(), address.size(), 0) < 0)
    throw std::runtime_error("the server's address can't be written");
}
