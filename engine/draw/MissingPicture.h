#pragma once

#include "engine/draw/Picture.h"

namespace Engine {

// What stands for a picture that is damaged or missing: nobody overlooks it.
Picture MissingPicture(int width, int height);

}  // namespace Engine
