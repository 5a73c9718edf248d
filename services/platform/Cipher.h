#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik::Cipher {

constexpr std::size_t KeySize = 32;

std::string RandomBytes(std::size_t count);

// AES-256-GCM: whoever changes a byte of the result makes it unreadable. Throws when the system has no such cipher.
std::string Encrypt(std::string_view text, std::string_view key);
// None when it was encrypted with another key, or was changed.
std::optional<std::string> Decrypt(std::string_view encrypted, std::string_view key);

}  // namespace Halvik::Cipher
