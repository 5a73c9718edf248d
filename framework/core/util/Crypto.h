#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Digests, in lower-case hexadecimal where they are texts. They tell contents apart; they protect nothing.
struct Crypto {
  using Md5 = std::array<std::byte, 16>;

  static std::string GenerateMd5(std::string_view data);
  static Md5 GenerateMd5ByteArray(std::string_view data);
  static bool IsMd5Matching(std::string_view md5, std::string_view data);  // its 16 bytes
  static std::string GenerateSha1(std::string_view data);

  // The same call turns the result back. Hides data from a glance only. Throws for the key 0, which hides nothing.
  static std::string EncryptDecrypt(std::string_view data, std::uint8_t key);
};

}  // namespace Halvik
