// The memory of one tree. It gives out blocks and uses freed ones again, so that a tree that changes does not
// grow. It goes back to the system as a whole, when the tree ends.
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

namespace datatree {

class Memory {
 public:
  void* take(std::size_t size) {
    Kind kind(size);
    Block*& block = freed[kind.index];
    if (block) return std::exchange(block, block->next);
    return takeFresh(kind.size);
  }

  /// A block that is never used for another size.
  void* takeFresh(std::size_t size) {
    return size <= static_cast<std::size_t>(end - fresh) ? std::exchange(fresh, fresh + size) : grow(size);
  }

  void give(void* block, std::size_t size) {
    Block*& first = freed[Kind(size).index];
    first = new (block) Block{first};
  }

 private:
  struct Block {
    Block* next;
  };

  // Sizes are rounded up to 16, 24, 32, 48, 64, 96 ...
  struct Kind {
    explicit Kind(std::size_t wanted) {
      wanted = std::max<std::size_t>(wanted, 16);
      auto bits = static_cast<unsigned>(std::bit_width(wanted - 1));
      size = std::size_t{1} << bits;
      index = 2 * (bits - 4);
      if (wanted <= size / 4 * 3) size -= size / 4, --index;
    }
    std::size_t size;
    unsigned index;
  };

  std::byte* grow(std::size_t size);

  std::array<Block*, 2 * 32> freed{};  // up to 64 GB
  std::byte* fresh = nullptr;
  std::byte* end = nullptr;
  std::vector<std::unique_ptr<std::byte[]>> chunks;
};

}  // namespace datatree
