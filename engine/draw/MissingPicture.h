#pragma once

#include "engine/draw/Picture.h"

namespace Engine {

// Returns a conspicuous placeholder for a damaged or missing image.
Picture MissingPicture(int width, int height);

}  // namespace Engine
