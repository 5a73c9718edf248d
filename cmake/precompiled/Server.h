#pragma once

// Precompiled for the server.
#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "cmake/precompiled/Standard.h"
#include "server/base/Text.h"
#include "server/game/Game.h"
#include "server/game/Rules.h"
