// The server's RSA key, as it travels:
// <RSAKeyValue><Modulus>...</Modulus><Exponent>...</Exponent></RSAKeyValue>.
#pragma once

#include "std.h"

class PublicKey {
 public:
  static std::optional<PublicKey> read(std::string_view xml);

  // The secret, encrypted for the owner of the key (PKCS#1 v1.5), in Base64.
  std::string wrap(std::string_view secret) const;

  friend bool operator==(const PublicKey&, const PublicKey&) = default;

 private:
  std::string modulus_, exponent_;  // the most significant byte first, no zeros before it
};
