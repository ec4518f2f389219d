#include "storage/Passwords.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Owned.h"
#include "storage/Packing.h"

namespace {

// No account's folder has a name with a dot.
constexpr char kKeyFile[] = ".device/passwords.key";
// Nine bytes are twelve letters of Base64, whatever follows them.
constexpr std::string_view kMark = "PALISADE1";
constexpr size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;

unsigned char* bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string randomBytes(size_t count) {
  std::string random(count, '\0');
  if (RAND_bytes(bytes(random), static_cast<int>(count)) != 1) throw std::runtime_error("No random numbers");
  return random;
}

// Encrypts, and fills in the tag; or decrypts, and gives nothing if the tag doesn't fit.
std::optional<std::string> run(std::string text, std::string key, std::string nonce, std::string& tag,
                               bool encrypting) {
  Owned<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free> cipher(EVP_CIPHER_CTX_new());
  std::string output(text.size(), '\0');
  int length = 0;
  auto tagSize = static_cast<int>(tag.size());
  bool good =
      EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(nonce), encrypting) ==
          1 &&
      (encrypting || EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, tagSize, tag.data()) == 1) &&
      EVP_CipherUpdate(cipher.get(), bytes(output), &length, bytes(text), static_cast<int>(text.size())) ==
          1 &&
      EVP_CipherFinal_ex(cipher.get(), bytes(output) + length, &length) == 1 &&
      (!encrypting || EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag.data()) == 1);
  return good ? std::optional(output) : std::nullopt;
}

}  // namespace

std::string Passwords::protect(std::string_view password) {
  if (key().empty()) return {};
  std::string nonce = randomBytes(kNonceSize), tag(kTagSize, '\0');
  auto hidden = run(std::string(password), key(), nonce, tag, true);
  if (!hidden) throw std::runtime_error("Encrypting failed");
  return packing::toBase64(std::string(kMark) + nonce + tag + *hidden);
}

std::optional<std::string> Passwords::open(std::string_view stored) {
  if (!isProtected(stored)) return std::string(stored);
  auto whole = packing::fromBase64(stored);
  if (whole && whole->size() >= kMark.size() + kNonceSize + kTagSize && !key().empty()) {
    std::string nonce = whole->substr(kMark.size(), kNonceSize);
    std::string tag = whole->substr(kMark.size() + kNonceSize, kTagSize);
    std::string hidden = whole->substr(kMark.size() + kNonceSize + kTagSize);
    if (auto password = run(hidden, key(), nonce, tag, false)) return password;
  }
  log_.fail("A stored password can't be opened");
  return {};
}

bool Passwords::isProtected(std::string_view stored) {
  static const std::string mark = packing::toBase64(kMark);
  return stored.starts_with(mark);
}

// Two first starts at the same time end with one key. A damaged
// one opens nothing any more, so a new one takes its place.
const std::string& Passwords::key() {
  if (!key_.empty()) return key_;
  auto lock = files_.lock();
  auto stored = files_.read(kKeyFile);
  if (!stored && files_.exists(kKeyFile)) return key_;
  if (stored && stored->size() == kKeySize) return key_ = *stored;
  std::string made = randomBytes(kKeySize);
  if (files_.write(kKeyFile, made)) key_ = made;
  return key_;
}
