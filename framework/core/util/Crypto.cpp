/*
 * Computes MD5 and SHA-1 digests through OpenSSL and applies a one-byte XOR to text. The hash
 * functions share Digest, and those that return text pass its bytes on to Hexadecimal. A failed
 * digest surfaces as an exception.
 */
#include "framework/core/util/Crypto.h"

#include <cstring>
#include <stdexcept>

#include <openssl/evp.h>

namespace Halvik {

namespace {

// Size must equal the digest length of kind, 16 bytes for MD5 and 20 for SHA-1, because EVP_Digest
// writes that many regardless of the array.
template <std::size_t Size>
std::array<std::byte, Size> Digest(std::string_view data, const EVP_MD* kind) {
  std::array<std::byte, Size> digest;
  if (EVP_Digest(data.data(), data.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, kind, nullptr) !=
      1)
    throw std::runtime_error("cannot compute the digest");
  return digest;
}

template <std::size_t Size>
std::string Hexadecimal(const std::array<std::byte, Size>& bytes) {
  constexpr std::string_view digits = "0123456789abcdef";
  std::string text;
  for (const std::byte byte : bytes) {
    text += digits[std::to_integer<unsigned>(byte >> 4)];
    text += digits[std::to_integer<unsigned>(byte & std::byte{15})];
  }
  return text;
}

}  // namespace

std::string Crypto::GenerateMd5(std::string_view data) {
  return Hexadecimal(GenerateMd5ByteArray(data));
}

Crypto::Md5 Crypto::GenerateMd5ByteArray(std::string_view data) {
  return Digest<16>(data, EVP_md5());
}

bool Crypto::IsMd5Matching(std::string_view md5, std::string_view data) {
  const Md5 actual = GenerateMd5ByteArray(data);
  // The size check comes first so that memcmp cannot read past a shorter md5.
  return md5.size() == actual.size() && std::memcmp(md5.data(), actual.data(), actual.size()) == 0;
}

std::string Crypto::GenerateSha1(std::string_view data) {
  return Hexadecimal(Digest<20>(data, EVP_sha1()));
}

std::string Crypto::EncryptDecrypt(std::string_view data, std::uint8_t key) {
  if (key == 0) throw std::invalid_argument("key");
  std::string result(data);
  // XOR undoes itself, so a second call with the same key restores the data: with 0x20, 'A'
  // becomes 'a' and then 'A' again.
  for (char& byte : result) byte = static_cast<char>(byte ^ key);
  return result;
}

}  // namespace Halvik
