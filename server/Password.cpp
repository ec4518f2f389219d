/*
 * Turns passwords into a slow salted hash for storage and texts into a quick one for memory, and
 * compares such hashes.
 */
#include "server/Password.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "storage/Packing.h"

std::string hashPassword(std::string_view password, std::string_view salt) {
  // scrypt needs about 128 * kRounds * kBlock bytes, here 16 MiB, which has to stay below kMemory.
  // These numbers are not stored with the hash: if one that shapes the result changes, no stored
  // password matches any more.
  constexpr uint64_t kRounds = 1 << 14, kBlock = 8, kParallel = 1, kMemory = 64 << 20;
  std::array<unsigned char, 32> hash{};
  if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                     salt.size(), kRounds, kBlock, kParallel, kMemory, hash.data(), hash.size()) != 1)
    throw std::runtime_error("a password can't be hashed");
  return packing::toBase64({reinterpret_cast<const char*>(hash.data()), hash.size()});
}

std::string quickHash(std::string_view text) {
  std::array<unsigned char, EVP_MAX_MD_SIZE> hash{};
  unsigned size = 0;
  if (EVP_Digest(text.data(), text.size(), hash.data(), &size, EVP_sha256(), nullptr) != 1)
    throw std::runtime_error("a text can't be hashed");
  // Raw bytes, 32 for SHA-256, not printable text.
  return {reinterpret_cast<const char*>(hash.data()), size};
}

bool sameSecret(std::string_view a, std::string_view b) {
  // Only a difference in length ends the comparison early.
  return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}
