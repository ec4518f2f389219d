/*
 * Keeps a table from file name to MD5 sum, filled once from the list in the folder. set() and
 * forget() change only the memory; text() gives the list in the form the constructor reads, for
 * the caller to write.
 */
#include "storage/Checksums.h"

#include "engine/Files.h"
#include "storage/Packing.h"

// If the list can't be read, the table stays empty and fits() accepts every name.
Checksums::Checksums(const Files& files, const std::filesystem::path& folder) {
  std::istringstream lines(files.read(folder / file).value_or(""));
  for (std::string sum, name; lines >> sum >> name;) sums_[name] = sum;
}

bool Checksums::fits(const std::string& name, std::string_view content) const {
  auto found = sums_.find(name);
  return found == sums_.end() || found->second == packing::md5(content);
}

void Checksums::set(const std::string& name, std::string_view content) {
  sums_[name] = packing::md5(content);
}

std::string Checksums::text() const {
  std::string lines;
  for (const auto& [name, sum] : sums_) lines += sum + "  " + name + '\n';
  return lines;
}
