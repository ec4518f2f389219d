// How data is packed for files and for the wire: AES in ECB mode with PKCS7 padding, gzip, Base64, MD5. What
// can't be unpacked gives nothing.
#pragma once

#include "std.h"

namespace packing {

inline constexpr size_t kLargest = 64 << 20;  // of unpacked data, unless the caller knows better

// The key has 16, 24 or 32 bytes; any other throws.
std::string encrypt(std::string_view plain, std::string_view key);
std::optional<std::string> decrypt(std::string_view cipher, std::string_view key);

std::string zip(std::string_view plain);
std::optional<std::string> unzip(std::string_view zipped, size_t largest = kLargest,
                                 bool* isLarger = nullptr);  // why there is nothing

std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);

std::string md5(std::string_view bytes);  // 32 lower-case hexadecimal digits

}  // namespace packing
