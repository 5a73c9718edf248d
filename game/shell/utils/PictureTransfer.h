#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Promise.h"
#include "engine/draw/BoundedPng.h"
#include "framework/net/HttpClient.h"

namespace Engine {
class Texture;
}

// For pictures that are downloaded and kept in the data folder.

namespace Zemlo {

struct RestClientConfig;

HttpRequest RequestTo(std::string url, const RestClientConfig& config);

// Runs `make`, which may read and decode a file, on a pool thread. Resolves with null if it throws; the reason is
// logged.
Promise<std::shared_ptr<Texture>> MakeTexture(std::function<std::shared_ptr<Texture>()> make, std::string_view name);

// For MakeTexture. Throws if the file is damaged or the picture is too large.
std::shared_ptr<Texture> DecodeTexture(std::string_view png, std::uint32_t maxSide = MaxBoundedPngSide);

}  // namespace Zemlo
