/*
 * Encrypts and decrypts strings with AES-256-GCM through OpenSSL's EVP interface. Encrypt puts a
 * fresh nonce and the tag in front of the ciphertext, and Decrypt cuts the same layout apart, so
 * data that is already stored depends on both sizes and their order. A failing library call
 * throws, whereas data that does not authenticate gives nullopt.
 */
#include "services/platform/Cipher.h"

#include <memory>
#include <stdexcept>

#include <openssl/evp.h>
#include <openssl/rand.h>

namespace Halvik::Cipher {

namespace {

// Output layout: nonce, tag, ciphertext.
constexpr std::size_t NonceSize = 12;
constexpr std::size_t TagSize = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

void Check(bool isFine) {
  if (!isFine) throw std::runtime_error("cipher operation failed");
}

}  // namespace

std::string RandomBytes(std::size_t count) {
  std::string bytes(count, '\0');
  Check(RAND_bytes(Bytes(bytes), static_cast<int>(count)) == 1);
  return bytes;
}

std::string Encrypt(std::string_view text, std::string_view key) {
  Check(key.size() == KeySize);
  // GCM must not use a nonce twice with one key, so each call draws a new one.
  const std::string nonce = RandomBytes(NonceSize);
  std::string tag(TagSize, '\0');
  std::string encrypted(text.size(), '\0');
  const Context context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
  int written = 0;
  Check(EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) == 1);
  Check(EVP_EncryptUpdate(context.get(), Bytes(encrypted), &written, Bytes(text), static_cast<int>(text.size())) == 1);
  Check(EVP_EncryptFinal_ex(context.get(), Bytes(encrypted) + written, &written) == 1);
  // The tag can be read only after the final step above.
  Check(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, TagSize, tag.data()) == 1);
  return nonce + tag + encrypted;
}

std::optional<std::string> Decrypt(std::string_view encrypted, std::string_view key) {
  // Fewer than 12 + 16 = 28 bytes cannot hold a nonce and a tag; exactly 28 bytes are an encrypted
  // empty text.
  if (key.size() != KeySize || encrypted.size() < NonceSize + TagSize) return {};
  const std::string_view nonce = encrypted.substr(0, NonceSize);
  // A copy, because the call that sets the tag takes a pointer to non-const data.
  std::string tag(encrypted.substr(NonceSize, TagSize));
  encrypted.remove_prefix(NonceSize + TagSize);
  std::string text(encrypted.size(), '\0');
  const Context context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
  int written = 0;
  Check(EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) == 1);
  Check(EVP_DecryptUpdate(context.get(), Bytes(text), &written, Bytes(encrypted), static_cast<int>(encrypted.size())) ==
        1);
  Check(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, TagSize, tag.data()) == 1);
  // The tag is compared only here, so the text decrypted above must not leave this function
  // earlier.
  if (EVP_DecryptFinal_ex(context.get(), Bytes(text) + written, &written) != 1) return {};
  return text;
}

}  // namespace Halvik::Cipher
