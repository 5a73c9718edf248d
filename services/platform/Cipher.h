#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik::Cipher {

constexpr std::size_t KeySize = 32;

std::string RandomBytes(std::size_t count);

// Authenticated encryption with AES-256-GCM. Throws if the cipher is unavailable.
std::string Encrypt(std::string_view text, std::string_view key);
// Returns nullopt if the key is wrong or the data was modified.
std::optional<std::string> Decrypt(std::string_view encrypted, std::string_view key);

}  // namespace Halvik::Cipher
