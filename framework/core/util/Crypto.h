#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Hashes for identifying content, not for security. String results are lowercase hexadecimal.
struct Crypto {
  using Md5 = std::array<std::byte, 16>;

  static std::string GenerateMd5(std::string_view data);
  static Md5 GenerateMd5ByteArray(std::string_view data);
  static bool IsMd5Matching(std::string_view md5, std::string_view data);  // `md5` is the raw 16 bytes
  static std::string GenerateSha1(std::string_view data);

  // Symmetric obfuscation, not real encryption. Throws if the key is 0.
  static std::string EncryptDecrypt(std::string_view data, std::uint8_t key);
};

}  // namespace Halvik
