#include "engine/Pictures.h"

#include "engine/Log.h"
#include "engine/Png.h"

struct Pictures::Table {
  struct Entry {
    std::filesystem::path file;
    std::vector<std::unique_ptr<Picture>> sizes;  // the picture, its half, its quarter ...
    bool broken = false;
  };

  explicit Table(Log& theLog) : log(theLog) {}

  Log& log;
  std::deque<Entry> entries;  // by number
  std::unordered_map<std::string, uint32_t> numbers;
  std::unordered_set<std::string> reported;
};

namespace {

constexpr size_t kMostReported = 1000;  // names come from the server, too

std::string keyOf(std::string_view name) { return std::string(name); }

// Gives clear pixels the colour of their neighbours: it shows at soft edges when the picture is scaled.
void bleed(Pictures::Picture& picture) {
  auto old = picture.rgba;
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      auto at = [&](int column, int row) { return static_cast<size_t>(row * picture.width + column) * 4; };
      if (old[at(x, y) + 3] != 0) continue;
      int sum[3] = {}, count = 0;
      for (int row = std::max(y - 1, 0); row <= std::min(y + 1, picture.height - 1); ++row)
        for (int column = std::max(x - 1, 0); column <= std::min(x + 1, picture.width - 1); ++column) {
          auto pixel = &old[at(column, row)];
          if (pixel[3] == 0) continue;
          ++count;
          for (int i = 0; i < 3; ++i) sum[i] += pixel[i];
        }
      if (count > 0)
        for (size_t i = 0; i < 3; ++i) picture.rgba[at(x, y) + i] = static_cast<uint8_t>(sum[i] / count);
    }
}

Pictures::Picture halve(const Pictures::Picture& whole) {
  Pictures::Picture half{std::max(whole.width / 2, 1), std::max(whole.height / 2, 1), {}, whole.number};
  half.rgba.reserve(static_cast<size_t>(half.width * half.height) * 4);
  for (int y = 0; y < half.height; ++y)
    for (int x = 0; x < half.width; ++x) {
      int sum[4] = {}, plain[3] = {};
      for (int row : {y * 2, std::min(y * 2 + 1, whole.height - 1)})
        for (int column : {x * 2, std::min(x * 2 + 1, whole.width - 1)}) {
          auto pixel = &whole.rgba[static_cast<size_t>(row * whole.width + column) * 4];
          for (int i = 0; i < 3; ++i) sum[i] += pixel[i] * pixel[3], plain[i] += pixel[i];
          sum[3] += pixel[3];
        }
      for (int i = 0; i < 3; ++i) half.rgba.push_back(static_cast<uint8_t>(sum[3] > 0 ? sum[i] / sum[3] : plain[i] / 4));
      half.rgba.push_back(static_cast<uint8_t>((sum[3] + 2) / 4));
    }
  return half;
}

}  // namespace

Pictures::Pictures(const std::filesystem::path& folder, Log& log) : table_(std::make_unique<Table>(log)) {
  std::vector<std::filesystem::path> files;
  std::error_code none;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder, none))
    if (entry.path().extension() == ".png") files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  for (auto& file : files) {
    auto number = static_cast<uint32_t>(table_->entries.size());
    if (table_->numbers.emplace(keyOf(file.stem().string()), number).second)
      table_->entries.push_back({file, {}, false});
    else
      log.fail("Two pictures have the name " + file.stem().string());
  }
}

Pictures::~Pictures() = default;

const Pictures::Picture* Pictures::find(std::string_view name) {
  if (name.empty() || name == "none") return nullptr;
  auto key = keyOf(name);
  auto place = table_->numbers.find(key);
  if (place != table_->numbers.end()) {
    auto& entry = table_->entries[place->second];
    if (!entry.sizes.empty()) return entry.sizes[0].get();
    if (!entry.broken) {
      if (auto bitmap = readPng(entry.file)) {
        auto picture = std::make_unique<Picture>();
        *picture = {bitmap->width, bitmap->height, std::move(bitmap->rgba), place->second};
        bleed(*picture);
        return entry.sizes.emplace_back(std::move(picture)).get();
      }
      entry.broken = true;
    }
  }
  if (table_->reported.size() < kMostReported && table_->reported.insert(key).second)
    table_->log.fail("There is no picture " + key);
  return nullptr;
}

const Pictures::Picture& Pictures::halved(uint32_t number, uint32_t times) {
  auto& sizes = table_->entries.at(number).sizes;
  while (sizes.size() <= times) sizes.push_back(std::make_unique<Picture>(halve(*sizes.back())));
  return *sizes[times];
}
