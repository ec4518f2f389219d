/*
 * Gets the five packed tables into the account's folder and opens them as trees. load() first puts
 * shipped files where none are stored, then runs up to two rounds: it fetches what is needed, and
 * jobs check and unpack the files. Tables that open are kept, and only the others go into the
 * second round. The result is all five tables or nothing.
 */
#include "storage/FileIO.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "storage/Packing.h"

namespace {

constexpr int kRounds = 2;

struct Opened {
  std::optional<XSONObject> tree;
  std::string whyNot;
};

// The sum is that of the packed bytes, so it is compared before decryption. Errors thrown on the
// way become whyNot, so that one damaged file is fetched again instead of ending load().
Opened open(const std::optional<std::string>& packed, std::string_view key, const std::string& md5) try {
  if (!packed) return {{}, "file doesn't exist"};
  if (auto local = packing::md5(*packed); local != md5)
    return {{}, "MD5 不匹配 serverMD5 " + md5 + " localMD5 " + local};
  auto zipped = packing::decrypt(*packed, key);
  auto json = zipped ? packing::unzip(*zipped) : std::nullopt;
  if (!json) return {{}, "it can't be unpacked"};
  XSONObject tree(*json);
  if (!tree.isContainer()) return {{}, "it holds no table"};
  return {std::move(tree), {}};
} catch (const std::exception& error) {
  return {{}, error.what()};
}

}  // namespace

std::string packDataFile(std::string_view json, std::string_view key) {
  // Zipped first, because encrypted bytes hardly shrink. open() undoes the steps in reverse order.
  return packing::encrypt(packing::zip(json), key);
}

std::filesystem::path FileIO::pathOf(const DataFile& file) const {
  return folder / (std::string(file.name) + ".bytes");
}

void FileIO::ResourcesToPersistentPath() {
  for (const DataFile& file : kDataFiles) {
    // A stored file is kept even if it is outdated; the sum check in load() finds that out.
    if (files_.exists(pathOf(file))) continue;
    auto shipped = files_.asset(std::string(file.name) + ".bytes");
    if (shipped && files_.write(pathOf(file), *shipped))
      log_.info("文件已经从Resources 复制到 " + pathOf(file).string());
  }
}

RoutineOf<std::optional<DataFiles>> FileIO::load() {
  ResourcesToPersistentPath();
  DataFiles loaded;
  std::vector<DataFile> missing(kDataFiles.begin(), kDataFiles.end());
  for (int round = 1; round <= kRounds; ++round) {
    for (const DataFile& file : missing) {
      // In round 1 a stored file is first given the chance to pass the check. In round 2 the list
      // holds only files that failed it, so they are fetched although they exist.
      if (round == 1 && files_.exists(pathOf(file))) continue;
      log_.info(std::string(file.name) + " 需要服务器拉取 ###");
      Fetched fetched = co_await fetch(file.name);
      if (fetched == Fetched::kept) continue;
      if (fetched == Fetched::notKept) whyNot = "StorageFull";
      log_.fail("Nobody has " + std::string(file.name));
      co_return std::nullopt;
    }

    log_.info("第" + std::to_string(round) + "次 md5 check ");
    std::vector<std::function<Opened()>> jobs;
    for (const DataFile& file : missing) {
      // What a job uses is its own: the game may end before it does.
      jobs.push_back([files = files_, path = pathOf(file), key = key, wanted = md5[std::string(file.name)]] {
        return open(files.read(path), key, wanted);
      });
    }
    std::vector<Opened> opened = co_await allJobs(std::move(jobs));

    std::vector<DataFile> wrong;
    for (size_t i = 0; i < missing.size(); ++i) {
      if (opened[i].tree) {
        // The results are matched to the files by position, so both lists must keep the same
        // order.
        loaded.*missing[i].tree = *std::move(opened[i].tree);
      } else {
        log_.info(std::string(missing[i].name) + ": " + opened[i].whyNot);
        wrong.push_back(missing[i]);
      }
    }
    if (wrong.empty()) {
      log_.info("所有文件md5 检查通过 ");
      co_return std::move(loaded);
    }
    missing = std::move(wrong);
  }
  log_.fail(" md5 到达最大重试次数，游戏退出");
  co_return std::nullopt;
}
