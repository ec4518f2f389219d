// Looks for bytes from the network that break something; see scripts/fuzz.sh.
#include "tests/net/AnyBytes.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  takeAnyBytes({reinterpret_cast<const char*>(data), size});
  return 0;
}
