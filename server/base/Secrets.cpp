/*
 * Makes random tokens with OpenSSL and digests them with SHA-256, both as lowercase hex text.
 */
#include "server/base/Secrets.h"

#include <array>
#include <span>
#include <stdexcept>

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

namespace Server {

namespace {

std::string Hex(std::span<const unsigned char> bytes) {
  std::string text;
  // Two digits for each byte, so 10 becomes "0a" and the length is fixed.
  for (unsigned char byte : bytes) text += fmt::format("{:02x}", byte);
  return text;
}

}  // namespace

std::string NewToken() {
  // Gives a token of 48 hex digits.
  std::array<unsigned char, 24> bytes;
  if (RAND_bytes(bytes.data(), bytes.size()) != 1) throw std::runtime_error("cannot generate a random login token");
  return Hex(bytes);
}

std::string Digest(std::string_view secret) {
  std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
  SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest.data());
  return Hex(digest);
}

bool SecretsEqual(std::string_view one, std::string_view other) {
  // CRYPTO_memcmp needs equal lengths, so the sizes are compared first.
  return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

}  // namespace Server
