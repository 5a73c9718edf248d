#pragma once

#include <functional>

#include "engine/draw/Picture.h"
#include "engine/scene/Sequence.h"

namespace Halvik {

// Captures the screen at the end of the current frame.
struct TextureReader {
  using OnCaptured = std::function<void(const Picture& picture)>;

  static Sequence CaptureScreenshot(OnCaptured onCaptured);
  // Clamps the width and height independently.
  static Sequence CaptureScreenshot(OnCaptured onCaptured, int maxWidth, int maxHeight);
  // Scales the longer side up or down to `maxBorderSize`, keeping the aspect ratio.
  static Sequence CaptureScreenshot(OnCaptured onCaptured, int maxBorderSize);
};

// Resizes pictures with nearest-neighbor or bilinear sampling.
struct TextureScaler {
  static Picture Point(const Picture& picture, int newWidth, int newHeight);
  static Picture Bilinear(const Picture& picture, int newWidth, int newHeight);
};

}  // namespace Halvik
