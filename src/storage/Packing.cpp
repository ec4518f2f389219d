/*
 * Packs and unpacks whole buffers in memory with OpenSSL and zlib, and keeps no state between
 * calls. Failed encrypting or zipping throws, while bad input to the way back gives nullopt, so
 * callers can treat damaged data as an ordinary case. The steps are made to be chained: a section
 * is encrypted and then turned into Base64, and read in the opposite order.
 */
#include "storage/Packing.h"

#include <openssl/evp.h>
#include <zlib.h>

#include "engine/Owned.h"

namespace packing {

namespace {

const unsigned char* bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

// The length of the key alone picks the cipher: 24 bytes mean AES-192. The exception passes
// through run(), so a key of a wrong length makes decrypt() throw too, instead of giving nothing.
const EVP_CIPHER* cipherFor(std::string_view key) {
  switch (key.size()) {
    case 16:
      return EVP_aes_128_ecb();
    case 24:
      return EVP_aes_192_ecb();
    case 32:
      return EVP_aes_256_ecb();
    default:
      throw std::invalid_argument("A key has 16, 24 or 32 bytes, not " + std::to_string(key.size()));
  }
}

// Encrypts or decrypts all at once; nothing if padding or length are wrong.
std::optional<std::string> run(std::string_view input, std::string_view key, int encrypting) {
  Owned<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free> cipher(EVP_CIPHER_CTX_new());
  // Padding adds 1 to 16 bytes: 5 bytes become 16, and 16 become 32.
  std::string output(input.size() + 16, '\0');
  int length = 0, rest = 0;
  // The size is checked first, because OpenSSL counts in int and the cast below must not overflow.
  if (input.size() > std::numeric_limits<int>::max() - 16 ||
      EVP_CipherInit_ex(cipher.get(), cipherFor(key), nullptr, bytes(key), nullptr, encrypting) != 1 ||
      EVP_CipherUpdate(cipher.get(), bytes(output), &length, bytes(input), static_cast<int>(input.size())) !=
          1 ||
      EVP_CipherFinal_ex(cipher.get(), bytes(output) + length, &rest) != 1)
    return std::nullopt;
  // Both parts count. Decrypting 32 bytes that hold 20, the update gives 16 and keeps the last
  // block back, and the final call checks its padding and gives the other 4.
  output.resize(static_cast<size_t>(length + rest));
  return output;
}

constexpr int kGzip = 15 + 16;  // the largest window, with gzip's head and end

}  // namespace

std::string encrypt(std::string_view plain, std::string_view key) {
  auto cipher = run(plain, key, 1);
  if (!cipher) throw std::runtime_error("Encrypting failed");
  return *std::move(cipher);
}

std::optional<std::string> decrypt(std::string_view cipher, std::string_view key) {
  // Even an empty text is encrypted to one full block, so an empty cipher can't be right.
  if (cipher.empty() || cipher.size() % 16 != 0) return std::nullopt;
  return run(cipher, key, 0);
}

std::string zip(std::string_view plain) {
  z_stream stream{};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzip, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  // deflateBound() gives room for the worst case, so a single deflate() call with Z_FINISH must
  // reach the end.
  std::string zipped(deflateBound(&stream, plain.size()), '\0');
  stream.next_in = const_cast<unsigned char*>(bytes(plain));
  stream.avail_in = static_cast<uInt>(plain.size());
  stream.next_out = bytes(zipped);
  stream.avail_out = static_cast<uInt>(zipped.size());
  int result = deflate(&stream, Z_FINISH);
  deflateEnd(&stream);
  if (result != Z_STREAM_END) throw std::runtime_error("Zipping failed");
  zipped.resize(stream.total_out);
  return zipped;
}

std::optional<std::string> unzip(std::string_view zipped, size_t largest, bool* isLarger) {
  z_stream stream{};
  if (inflateInit2(&stream, kGzip) != Z_OK) throw std::bad_alloc();
  stream.next_in = const_cast<unsigned char*>(bytes(zipped));
  stream.avail_in = static_cast<uInt>(zipped.size());
  // A first guess, doubled as needed up to the limit: 1000 zipped bytes start with 4064, then get
  // 8128.
  std::string plain(std::min(largest, zipped.size() * 4 + 64), '\0');
  int result = Z_OK;
  while (true) {
    // Set anew in each round, as resize() may have moved the text.
    stream.next_out = bytes(plain) + stream.total_out;
    stream.avail_out = static_cast<uInt>(plain.size() - stream.total_out);
    result = inflate(&stream, Z_NO_FLUSH);
    // Z_OK with room left over means that the input ended too early; more room wouldn't help.
    if (result != Z_OK || stream.avail_out > 0 || plain.size() >= largest) break;
    plain.resize(std::min(largest, plain.size() * 2));
  }
  inflateEnd(&stream);
  // True only if the limit stopped it, not if the data is damaged or cut off.
  if (isLarger) *isLarger = result == Z_OK && stream.avail_out == 0;
  if (result != Z_STREAM_END) return std::nullopt;
  plain.resize(stream.total_out);
  return plain;
}

std::string toBase64(std::string_view input) {
  // Four letters for each three bytes begun, and one more for the zero that EVP_EncodeBlock() puts
  // at the end: 5 bytes need 8 + 1.
  std::string text((input.size() + 2) / 3 * 4 + 1, '\0');
  int length = EVP_EncodeBlock(bytes(text), bytes(input), static_cast<int>(input.size()));
  text.resize(static_cast<size_t>(length));
  return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
  if (text.size() % 4 != 0) return std::nullopt;
  std::string output(text.size() / 4 * 3 + 1, '\0');
  int length = EVP_DecodeBlock(bytes(output), bytes(text), static_cast<int>(text.size()));
  if (length < 0) return std::nullopt;
  // EVP_DecodeBlock() counts padding as zero bytes: "QQ==" gives 3, of which only 1 is real.
  size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
  output.resize(static_cast<size_t>(length) - padding);
  return output;
}

std::string md5(std::string_view input) {
  std::array<unsigned char, EVP_MAX_MD_SIZE> digest{};
  unsigned length = 0;
  EVP_Digest(input.data(), input.size(), digest.data(), &length, EVP_md5(), nullptr);
  std::string hex;
  for (unsigned i = 0; i < length; ++i) {
    hex += "0123456789abcdef"[digest[i] >> 4];
    hex += "0123456789abcdef"[digest[i] & 15];
  }
  return hex;
}

}  // namespace packing
