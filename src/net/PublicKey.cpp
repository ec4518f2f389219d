/*
 * Reads an RSA public key from its XML form and encrypts short secrets with it through OpenSSL.
 * Both numbers are kept as plain bytes in one normal form, so two keys can be compared without
 * OpenSSL; its key object is built anew for each wrap.
 */
#include "net/PublicKey.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>

#include "engine/Owned.h"
#include "storage/Packing.h"

namespace {

using Number = Owned<BIGNUM, BN_free>;

const unsigned char* bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
Number number(std::string_view text) {
  return Number(BN_bin2bn(bytes(text), static_cast<int>(text.size()), nullptr));
}

// The number between <name> and </name>; empty if there is none.
std::string element(std::string_view xml, const std::string& name) {
  size_t start = xml.find("<" + name + ">"), end = xml.find("</" + name + ">");
  if (start == std::string_view::npos || end == std::string_view::npos) return {};
  start += name.size() + 2;
  if (end < start) return {};
  std::string text(xml.substr(start, end - start));
  std::erase_if(text, [](char c) { return c == ' ' || c == '\n' || c == '\r' || c == '\t'; });
  std::string number = packing::fromBase64(text).value_or("");
  // Leading zeros go, so 00 01 00 01 equals 01 00 01. A number of nothing but zeros becomes empty,
  // which read() refuses.
  return number.erase(0, number.find_first_not_of('\0'));
}

}  // namespace

std::optional<PublicKey> PublicKey::read(std::string_view xml) {
  PublicKey key;
  key.modulus_ = element(xml, "Modulus");
  key.exponent_ = element(xml, "Exponent");
  if (key.modulus_.empty() || key.exponent_.empty()) return std::nullopt;
  return key;
}

std::string PublicKey::wrap(std::string_view secret) const {
  Number modulus = number(modulus_), exponent = number(exponent_);
  Owned<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
  // The builder only refers to the two numbers until the parameters are made from it, so they have
  // to live that long.
  OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, modulus.get());
  OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_E, exponent.get());
  Owned<OSSL_PARAM, OSSL_PARAM_free> parameters(OSSL_PARAM_BLD_to_param(builder.get()));

  Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free> maker(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
  EVP_PKEY* made = nullptr;
  EVP_PKEY_fromdata_init(maker.get());
  EVP_PKEY_fromdata(maker.get(), &made, EVP_PKEY_PUBLIC_KEY, parameters.get());
  Owned<EVP_PKEY, EVP_PKEY_free> key(made);
  // If one of the steps above fails, no key is made, so this one check stands for them.
  if (!key) throw std::runtime_error("The server's key is no RSA key");

  Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free> context(EVP_PKEY_CTX_new(key.get(), nullptr));
  // As long as the modulus: 256 bytes for a 2048-bit key. The padding takes at least 11 of them,
  // so the secret may have 245 at most.
  std::string wrapped(static_cast<size_t>(EVP_PKEY_get_size(key.get())), '\0');
  size_t length = wrapped.size();
  if (EVP_PKEY_encrypt_init(context.get()) <= 0 ||
      EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0 ||
      EVP_PKEY_encrypt(context.get(), reinterpret_cast<unsigned char*>(wrapped.data()), &length,
                       bytes(secret), secret.size()) <= 0)
    throw std::runtime_error("The session key can't be wrapped in the server's key");
  wrapped.resize(length);
  return packing::toBase64(wrapped);
}
