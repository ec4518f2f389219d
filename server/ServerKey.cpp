/*
 * Loads the server's RSA key pair or makes one, writes its public half as XML, and opens what
 * clients have encrypted with it. The constructor does the work with files and throws if it fails,
 * so unwrap can count on a pair.
 */
#include "server/ServerKey.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include "engine/Owned.h"
#include "server/PutAside.h"
#include "storage/Packing.h"

namespace {

constexpr const char* kPrivate = "serverKey.pem";
constexpr const char* kPublic = "serverKey.xml";
constexpr size_t kBits = 2048;

using Bio = Owned<BIO, BIO_free_all>;
using Number = Owned<BIGNUM, BN_free>;
using Context = Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free>;
using KeyPair = Owned<EVP_PKEY, EVP_PKEY_free>;

void need(bool worked) {
  if (!worked)
    throw std::runtime_error(std::string("the server's key: ") + kPrivate + " can't be read or made");
}

std::string toPem(EVP_PKEY* pair) {
  Bio text(BIO_new(BIO_s_mem()));
  need(text && PEM_write_bio_PrivateKey(text.get(), pair, nullptr, nullptr, 0, nullptr, nullptr) == 1);
  char* start = nullptr;
  // `start` points into the buffer of `text`, so the characters are copied into the result before
  // that is freed.
  long size = BIO_get_mem_data(text.get(), &start);
  return {start, static_cast<size_t>(size)};
}

// Nothing: there is none.
KeyPair fromPem(const std::string& pem) {
  // OpenSSL reads from `pem` without copying it, so it has to outlive this BIO.
  Bio text(BIO_new_mem_buf(pem.data(), static_cast<int>(pem.size())));
  return KeyPair(text ? PEM_read_bio_PrivateKey(text.get(), nullptr, nullptr, nullptr) : nullptr);
}

std::string element(EVP_PKEY* pair, const char* parameter, const std::string& name) {
  // Null makes OpenSSL allocate the number; `number` then frees it.
  BIGNUM* read = nullptr;
  need(EVP_PKEY_get_bn_param(pair, parameter, &read) == 1);
  Number number(read);
  // Big-endian without leading zeros: the exponent 65537 is the bytes 1, 0, 1, in Base64 "AQAB".
  std::string bytes(static_cast<size_t>(BN_num_bytes(number.get())), '\0');
  BN_bn2bin(number.get(), reinterpret_cast<unsigned char*>(bytes.data()));
  return "<" + name + ">" + packing::toBase64(bytes) + "</" + name + ">";
}

}  // namespace

struct ServerKey::Pair {
  KeyPair key;
};

ServerKey::ServerKey(Files& files, Log& log) : pair_(std::make_unique<Pair>()) {
  KeyPair& key = pair_->key;
  if (files.exists(kPrivate)) {
    auto pem = files.read(kPrivate);
    // A file that is there but can't be read stops the start. Replacing it would cost clients the
    // key they know.
    need(pem.has_value());
    key = fromPem(*pem);
    if (!key) putAside(files, log, kPrivate, "there is no key in it. Clients have to learn the new one");
  }
  if (!key) {
    key.reset(EVP_RSA_gen(kBits));
    need(key && files.write(kPrivate, toPem(key.get())));
  }
  xml_ = "<RSAKeyValue>" + element(key.get(), OSSL_PKEY_PARAM_RSA_N, "Modulus") +
         element(key.get(), OSSL_PKEY_PARAM_RSA_E, "Exponent") + "</RSAKeyValue>";
  need(files.read(kPublic) == xml_ || files.write(kPublic, xml_));
}

// Stands here because unique_ptr can't delete Pair where it is incomplete, as in the header.
ServerKey::~ServerKey() = default;

std::optional<std::string> ServerKey::unwrap(std::string_view wrapped) const {
  auto bytes = packing::fromBase64(wrapped);
  if (!bytes) return {};
  Context context(EVP_PKEY_CTX_new(pair_->key.get(), nullptr));
  // Room for the longest result, 256 bytes with 2048 bits. Decrypting sets `size` to the real
  // length, such as 16 for a session's key.
  std::string plain(static_cast<size_t>(EVP_PKEY_get_size(pair_->key.get())), '\0');
  size_t size = plain.size();
  bool opened = context && EVP_PKEY_decrypt_init(context.get()) == 1 &&
                EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) == 1 &&
                EVP_PKEY_decrypt(context.get(), reinterpret_cast<unsigned char*>(plain.data()), &size,
                                 reinterpret_cast<const unsigned char*>(bytes->data()), bytes->size()) == 1;
  if (!opened) return {};
  plain.resize(size);
  return plain;
}
