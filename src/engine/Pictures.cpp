/*
 * Finds pictures by name, reads each file at most once through find, and makes smaller and grey
 * versions when they are asked for. The constructor only lists the files. After that find and
 * prepare both go through fileOf, readPicture and keep, the one reading at once and the other in a
 * job. What keep stores gets a number, and variant starts from that number. Nothing stored is
 * moved or dropped while the object lives, so the pointers and references handed out stay good
 * that long.
 */
#include "engine/Pictures.h"

#include "engine/Log.h"
#include "engine/Png.h"
#include "engine/RemoveDiacritics.h"
#include "engine/TextMap.h"

struct Pictures::Table {
  explicit Table(Log& theLog) : log(theLog) {}

  std::filesystem::path fileOf(const std::string& name) const;
  const Picture* keep(const std::string& name, std::optional<Picture> read);

  Log& log;
  std::unordered_map<std::string, std::filesystem::path> files;
  // Deques, because growing at the end leaves the elements where they are: find hands out pointers
  // to them, and variant adds sizes later.
  std::deque<std::deque<Picture>> loaded;  // by number: the picture, its half, its quarter ...
  // The key is the picture's number and how often it was halved.
  std::map<std::pair<uint32_t, uint32_t>, Picture> grey;

  // What was found for each name as it was asked for. Everything on the screen is asked for in every frame.
  TextMap<const Picture*> asked;
};

namespace {

// Gives clear pixels the colour of their neighbours: it shows at soft edges when the picture is scaled.
void bleed(Pictures::Picture& picture) {
  bool hasClear = false;
  for (size_t i = 3; i < picture.rgba.size() && !hasClear; i += 4) hasClear = picture.rgba[i] == 0;
  if (!hasClear) return;
  auto old = picture.rgba;
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      auto at = [&](int column, int row) { return static_cast<size_t>(row * picture.width + column) * 4; };
      if (old[at(x, y) + 3] != 0) continue;
      int sum[3] = {}, count = 0;
      for (int row = std::max(y - 1, 0); row <= std::min(y + 1, picture.height - 1); ++row)
        for (int column = std::max(x - 1, 0); column <= std::min(x + 1, picture.width - 1); ++column) {
          auto pixel = &old[at(column, row)];
          // Clear neighbours don't count, nor does the pixel itself. One with only clear pixels
          // around it keeps its colour, so colours spread by a single pixel. Alpha stays 0.
          if (pixel[3] == 0) continue;
          ++count;
          for (int i = 0; i < 3; ++i) sum[i] += pixel[i];
        }
      if (count > 0)
        for (size_t i = 0; i < 3; ++i) picture.rgba[at(x, y) + i] = static_cast<uint8_t>(sum[i] / count);
    }
}

std::optional<Pictures::Picture> readPicture(const std::filesystem::path& file) {
  // A name without a file arrives as an empty path, which can't be opened and so gives nothing.
  auto bitmap = readPng(file);
  if (!bitmap) return {};
  Pictures::Picture picture{bitmap->width, bitmap->height, std::move(bitmap->rgba)};
  bleed(picture);
  return picture;
}

Pictures::Picture halve(const Pictures::Picture& whole) {
  // Sides are rounded down but never below 1: 5 x 3 becomes 2 x 1, then 1 x 1. The last column or
  // row of an odd side is left out.
  Pictures::Picture half{std::max(whole.width / 2, 1), std::max(whole.height / 2, 1), {}, whole.number};
  half.rgba.resize(static_cast<size_t>(half.width * half.height) * 4);
  uint8_t* to = half.rgba.data();
  for (int y = 0; y < half.height; ++y) {
    auto row = [&](int n) {
      // The limit matters for a picture one row high: its row 1 is row 0 again.
      return &whole.rgba[static_cast<size_t>(std::min(n, whole.height - 1) * whole.width) * 4];
    };
    const uint8_t *upper = row(y * 2), *lower = row(y * 2 + 1);
    for (int x = 0; x < half.width; ++x, to += 4) {
      const int left = x * 8, right = std::min(x * 2 + 1, whole.width - 1) * 4;
      const uint8_t* pixels[] = {upper + left, upper + right, lower + left, lower + right};
      int alpha = 0;
      for (const uint8_t* pixel : pixels) alpha += pixel[3];
      // Otherwise colours are weighted by alpha, so that clear pixels don't darken an edge: one
      // opaque pixel of 200 beside three clear ones of 0 gives 200 * 255 / 255 = 200, not 50.
      // Counting alike when alpha is 0 also avoids a division by zero.
      const bool isEven = alpha == 4 * 255 || alpha == 0;  // most are: then all count alike
      for (int i = 0; i < 3; ++i) {
        int sum = 0;
        for (const uint8_t* pixel : pixels) sum += isEven ? pixel[i] : pixel[i] * pixel[3];
        to[i] = static_cast<uint8_t>(sum / (isEven ? 4 : alpha));
      }
      to[3] = static_cast<uint8_t>((alpha + 2) / 4);
    }
  }
  return half;
}

}  // namespace

Pictures::Pictures(const std::filesystem::path& folder, Log& log) : table_(std::make_unique<Table>(log)) {
  std::error_code none;
  // With the error code, a folder that can't be opened gives no entries instead of an exception.
  // Names that differ only in accents or subfolder collide: the first one met stays.
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder, none)) {
    auto name = entry.path().stem().string();
    if (entry.path().extension() == ".png" &&
        !table_->files.emplace(RemoveDiacritics(name), entry.path()).second)
      log.fail("Two pictures have the name " + name);
  }
}

Pictures::~Pictures() = default;

const Pictures::Picture* Pictures::find(std::string_view name) {
  if (name.empty() || name == "none") return nullptr;
  auto place = table_->asked.find(name);
  // This may be a stored null: a picture that failed is neither read nor logged again.
  if (place != table_->asked.end()) return place->second;
  std::string asked(name);
  return table_->keep(asked, readPicture(table_->fileOf(asked)));
}

RoutineOf<void> Pictures::prepare(std::string name) {
  if (table_->asked.contains(name)) co_return;
  std::optional<Picture> read = co_await job(readPicture, table_->fileOf(name));
  // Somebody may have called find during the wait. Its picture stays then, as pointers to it may
  // be in use.
  if (!table_->asked.contains(name)) table_->keep(name, std::move(read));
}

std::filesystem::path Pictures::Table::fileOf(const std::string& name) const {
  auto file = files.find(RemoveDiacritics(name));
  return file == files.end() ? std::filesystem::path() : file->second;
}

const Pictures::Picture* Pictures::Table::keep(const std::string& name, std::optional<Picture> read) {
  // This makes the entry, still null, so a failure is remembered too.
  const Picture*& picture = asked[name];
  if (!read) {
    log.fail("There is no picture " + name);
    return picture;
  }
  // The number is the index the picture is about to get in loaded; the first one gets 0.
  read->number = static_cast<uint32_t>(loaded.size());
  picture = &loaded.emplace_back().emplace_back(std::move(*read));
  return picture;
}

const Pictures::Picture& Pictures::variant(uint32_t number, uint32_t halvings, bool grey) {
  // Throws if the number is unknown. Missing sizes are made one from the other, so asking for 2
  // halvings makes the half first.
  auto& sizes = table_->loaded.at(number);
  while (sizes.size() <= halvings) sizes.push_back(halve(sizes.back()));
  if (!grey) return sizes[halvings];
  // The size is copied only if there is no grey one yet, and only a new copy is recoloured below.
  auto [place, isNew] = table_->grey.try_emplace({number, halvings}, sizes[halvings]);
  auto& rgba = place->second.rgba;
  for (size_t i = 0; isNew && i < rgba.size(); i += 4) {
    // The weights add up to 100, so white stays 255, while pure red becomes 7650 / 100 = 76.
    int light = (rgba[i] * 30 + rgba[i + 1] * 59 + rgba[i + 2] * 11) / 100;
    std::fill_n(rgba.begin() + static_cast<std::ptrdiff_t>(i), 3, static_cast<uint8_t>(light));
  }
  return place->second;
}
