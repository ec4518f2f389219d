// A name or a text in a tree. Up to 15 characters lie in place, more lie elsewhere in the memory of the tree.
// Either way two texts compare as two words, and as more only if both are long.
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string_view>

namespace datatree {

static_assert(std::endian::native == std::endian::little);

struct Text {
  std::uint64_t first, last;  // the characters, and in the last byte their number; or address and length

  /// Points to `characters` if they are many.
  static Text of(std::string_view characters) {
    const char* from = characters.data();
    std::size_t size = characters.size();
    if (size > 15)
      return {reinterpret_cast<std::uint64_t>(from), static_cast<std::uint32_t>(size) | kLong << 56};
    // Whole words are read, some of them over each other: that is faster than a loop.
    Text text{0, std::uint64_t{size} << 56};
    if (size >= 8) {
      text.first = load<std::uint64_t>(from);
      text.last |= load<std::uint64_t>(from + size - 8) >> (8 * (15 - size)) >> 8;
    } else if (size >= 4) {
      text.first = load<std::uint32_t>(from) | load<std::uint32_t>(from + size - 4) << (8 * (size - 4));
    } else if (size > 0) {
      text.first = load<std::uint8_t>(from) | load<std::uint8_t>(from + size / 2) << (8 * (size / 2)) |
                   load<std::uint8_t>(from + size - 1) << (8 * (size - 1));
    }
    return text;
  }

  bool isLong() const { return last >> 56 == kLong; }

  std::string_view view() const {
    if (isLong()) return {reinterpret_cast<const char*>(first), static_cast<std::uint32_t>(last)};
    return {reinterpret_cast<const char*>(this), static_cast<std::size_t>(last >> 56)};
  }

  bool operator==(const Text& other) const {
    return last == other.last && (first == other.first || (isLong() && view() == other.view()));
  }

 private:
  static constexpr std::uint64_t kLong = 0xff;

  template <class Word>
  static std::uint64_t load(const char* from) {
    Word word;
    std::memcpy(&word, from, sizeof word);
    return word;
  }
};

}  // namespace datatree
