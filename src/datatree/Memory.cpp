#include "datatree/Memory.h"

namespace datatree {

void Memory::grow(std::size_t size) {
  size = std::max(size, std::size_t{1024} << std::min<std::size_t>(chunks.size(), 6));
  fresh = chunks.emplace_back(new std::byte[size]).get();
  end = fresh + size;
}

}  // namespace datatree
