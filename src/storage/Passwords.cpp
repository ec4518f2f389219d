#include "storage/Passwords.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Owned.h"
#include "storage/Packing.h"

namespace {

// No account's folder has a name with a dot.
// A guest's city hangs on this key: there are two of it.
constexpr char kKeyFile[] = ".device/passwords.key", kSecondKey[] = ".device/passwords.key2";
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
    std::string second = files_.read(kSecondKey).value_or("");
    if (auto password = run(hidden, key(), nonce, tag, false)) {
      if (second != key_) files_.write(kSecondKey, key_);
      return password;
    }
    auto password = second.size() == kKeySize ? run(hidden, second, nonce, tag, false) : std::nullopt;
    if (password) {
      files_.write(kKeyFile, key_ = second);
      return password;
    }
  }
  log_.fail("A stored password can't be opened");
  return {};
}

bool Passwords::isProtected(std::string_view stored) {
  static const std::string mark = packing::toBase64(kMark);
  return stored.starts_with(mark);
}

// Two first starts at the same time end with one key. Where both are damaged, they open nothing any more, and a
// new one takes their place.
const std::string& Passwords::key() {
  if (!key_.empty()) return key_;
  auto lock = files_.lock();
  auto first = files_.read(kKeyFile), second = files_.read(kSecondKey);
  if (!first && files_.exists(kKeyFile)) return key_;
  auto isKey = [](const auto& stored) { return stored && stored->size() == kKeySize; };
  std::string found = isKey(first) ? *first : isKey(second) ? *second : randomBytes(kKeySize);
  if (first != found && !files_.write(kKeyFile, found)) return key_;
  if (!isKey(second)) files_.write(kSecondKey, found);
  return key_ = found;
}
