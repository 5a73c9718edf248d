#pragma once

#include <span>

#include "engine/draw/Picture.h"

namespace Engine {

// Puts pictures of one width side by side, row by row, on white. Throws if there are none.
Picture JoinIntoGrid(std::span<const Picture> pictures, int columns);

}  // namespace Engine
