#include "datatree/Memory.h"

namespace datatree {

std::byte* Memory::grow(std::size_t size) {
  std::size_t chunk = std::size_t{1024} << std::min<std::size_t>(chunks.size(), 6);
  bool large = size > chunk / 4;  // gets a chunk of its own, and leaves the rest of the last one to others
  std::byte* start = chunks.emplace_back(new std::byte[large ? size : chunk]).get();
  if (large) return start;
  fresh = start + size;
  end = start + chunk;
  return start;
}

}  // namespace datatree
