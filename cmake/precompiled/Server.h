#pragma once

// Precompiled for the server.
#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "cmake/precompiled/Standard.h"
