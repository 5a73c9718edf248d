#pragma once

#include <nlohmann/json.hpp>

namespace Server {

using Json = nlohmann::json;
using Int = std::int64_t;

}  // namespace Server
