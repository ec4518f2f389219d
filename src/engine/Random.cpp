/*
 * Turns one 64-bit state into numbers: next() moves it by a fixed step and scrambles it, and the
 * other draws shape that result, so the order of calls decides what each one gets. OpenSSL gives
 * only the start of an unseeded Random and the bytes of newGuid(); both throw if it fails.
 */
#include "engine/Random.h"

#include <openssl/rand.h>

#include <bit>

namespace {

template <class T>
T secure() {
  T value;
  if (RAND_bytes(reinterpret_cast<unsigned char*>(&value), sizeof value) != 1) {
    throw std::runtime_error("The system gives no random numbers");
  }
  return value;
}

}  // namespace

Random::Random() : state_(secure<uint64_t>()) {}

// SplitMix64.
uint64_t Random::next() {
  uint64_t x = state_ += 0x9e3779b97f4a7c15u;
  x = (x ^ (x >> 30)) * 0xbf58476d1ce4e5b9u;
  x = (x ^ (x >> 27)) * 0x94d049bb133111ebu;
  return x ^ (x >> 31);
}

double Random::fraction() { return static_cast<double>(next() >> 11) * 0x1p-53; }

double Random::within(double from, double to) {
  // Divided by this and not by 2^53, the largest draw gives exactly 1, so `to` itself can come.
  constexpr uint64_t most = (uint64_t{1} << 53) - 1;
  return std::lerp(from, to, static_cast<double>(next() >> 11) / static_cast<double>(most));
}

int64_t Random::below(int64_t end) { return between(0, end); }

int64_t Random::between(int64_t from, int64_t end) {
  if (end <= from) return from;
  // As many bits as the range needs, until they lie inside it: no number is likelier than another.
  uint64_t most = static_cast<uint64_t>(end) - static_cast<uint64_t>(from) - 1;
  // `from` 10 and `end` 16 give `most` 5 and a mask of 7, so 6 and 7 are drawn again. `| 1` keeps
  // a range of one number from shifting by 64 bits, which is undefined.
  uint64_t mask = ~uint64_t{0} >> std::countl_zero(most | 1);
  uint64_t drawn;
  do drawn = next() & mask;
  while (drawn > most);
  return static_cast<int64_t>(static_cast<uint64_t>(from) + drawn);
}

std::string newGuid() {
  auto bytes = secure<std::array<uint8_t, 16>>();
  bytes[6] = static_cast<uint8_t>((bytes[6] & 0x0f) | 0x40);  // made from random numbers
  bytes[8] = static_cast<uint8_t>((bytes[8] & 0x3f) | 0x80);
  std::string text;
  for (size_t i = 0; i < bytes.size(); ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    text += "0123456789abcdef"[bytes[i] >> 4];
    text += "0123456789abcdef"[bytes[i] & 15];
  }
  return text;
}
