#pragma once

#include <functional>

#include "engine/draw/Picture.h"
#include "engine/scene/Sequence.h"

namespace Halvik {

// Pictures of the whole screen as it is at the end of this frame.
struct TextureReader {
  using OnCaptured = std::function<void(const Picture& picture)>;

  static Sequence CaptureScreenshot(OnCaptured onCaptured);
  // Each side is cut down to its limit for itself.
  static Sequence CaptureScreenshot(OnCaptured onCaptured, int maxWidth, int maxHeight);
  // The longer side becomes as long as told, also when it was shorter; the shape stays.
  static Sequence CaptureScreenshot(OnCaptured onCaptured, int maxBorderSize);
};

// Brings pictures to another size: by the nearest pixel, or by mixing the four around it.
struct TextureScaler {
  static Picture Point(const Picture& picture, int newWidth, int newHeight);
  static Picture Bilinear(const Picture& picture, int newWidth, int newHeight);
};

}  // namespace Halvik
