#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/base/Promise.h"

namespace Engine {
class Texture;
}

namespace Zemlo {

// Runs `make`, which may read and decode a file, on a pool thread. Resolves with null if it throws; the reason is
// logged.
Promise<std::shared_ptr<Texture>> MakeTexture(std::function<std::shared_ptr<Texture>()> make, std::string_view name);

// Decodes a PNG of limited size, for MakeTexture. Throws if it is damaged or too large.
std::shared_ptr<Texture> DecodeTexture(std::string_view png);

}  // namespace Zemlo
