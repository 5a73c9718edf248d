/*
 * Captures the screen as a picture and resizes pictures. The two capture overloads with limits
 * await the plain one, which hands its picture to a local variable, then scale that and pass it to
 * the caller's callback. For scaling, Between picks two source pixels and a weight for each
 * destination row and column, and Bilinear mixes the four pixels where they cross.
 */
#include "framework/core/engine/TextureReader.h"

#include "engine/ui/Screen.h"

namespace Halvik {

namespace {

// The two source pixels that a destination pixel is interpolated from.
struct Between {
  int First;
  int Second;
  float Share;  // weight of Second

  // Scaling 5 pixels to 8, destination pixel 3 lands at 3 * 4 / 8 = 1.5, so it takes half each of
  // source pixels 1 and 2. If the source has one pixel, both indexes are 0.
  Between(int at, int size, int newSize) {
    const float place = static_cast<float>(at) * static_cast<float>(size - 1) / static_cast<float>(newSize);
    First = std::min(static_cast<int>(place), size - 1);
    Second = std::min(First + 1, size - 1);
    Share = place - static_cast<float>(First);
  }
};

Pixel Mix(const Pixel& a, const Pixel& b, float share) {
  const auto mix = [share](std::uint8_t from, std::uint8_t to) {
    // The difference is computed as int, so it may be negative: from 200 to 100 with a share of
    // 0.25 gives 175.
    return static_cast<std::uint8_t>(std::lround(from + (to - from) * share));
  };
  return {mix(a.R, b.R), mix(a.G, b.G), mix(a.B, b.B), mix(a.A, b.A)};
}

}  // namespace

Picture TextureScaler::Point(const Picture& picture, int newWidth, int newHeight) {
  return picture.Resized(newWidth, newHeight);
}

Picture TextureScaler::Bilinear(const Picture& picture, int newWidth, int newHeight) {
  Picture result(newWidth, newHeight);
  // There are no source pixels to read, so the result keeps the requested size and its initial
  // content.
  if (picture.IsEmpty()) return result;
  for (int y = 0; y < newHeight; ++y) {
    const Between rows(y, picture.Height(), newHeight);
    for (int x = 0; x < newWidth; ++x) {
      const Between columns(x, picture.Width(), newWidth);
      // Mixes horizontally within one source row; the two row results are then mixed vertically.
      const auto along = [&](int row) {
        return Mix(picture.At(columns.First, row), picture.At(columns.Second, row), columns.Share);
      };
      result.At(x, y) = Mix(along(rows.First), along(rows.Second), rows.Share);
    }
  }
  return result;
}

Sequence TextureReader::CaptureScreenshot(OnCaptured onCaptured) {
  co_await EndOfFrame();
  const Picture picture = Screen::TakePicture();
  if (onCaptured) onCaptured(picture);
}

Sequence TextureReader::CaptureScreenshot(OnCaptured onCaptured, int maxWidth, int maxHeight) {
  Picture picture;
  // Capturing by reference is fine because the local lives in this coroutine's frame, which waits
  // for the inner sequence to finish.
  const OnCaptured keep = [&picture](const Picture& captured) { picture = captured; };
  co_await CaptureScreenshot(keep);
  // A 1920x1080 screen with limits of 1000 and 1000 becomes 1000x1000, so the proportions can
  // change.
  const int width = std::min(picture.Width(), maxWidth), height = std::min(picture.Height(), maxHeight);
  if (width < picture.Width() || height < picture.Height()) picture = TextureScaler::Bilinear(picture, width, height);
  if (onCaptured) onCaptured(picture);
}

Sequence TextureReader::CaptureScreenshot(OnCaptured onCaptured, int maxBorderSize) {
  Picture picture;
  const OnCaptured keep = [&picture](const Picture& captured) { picture = captured; };
  co_await CaptureScreenshot(keep);
  const std::int64_t width = picture.Width(), height = picture.Height();
  // For 1920x1080 and a border of 960, the shorter side is 1080 * 960 / 1920 = 540. The product is
  // computed in 64 bits so that it does not overflow, and a very thin picture keeps at least one
  // pixel.
  const auto shorter = [&](std::int64_t side, std::int64_t longer) {
    return std::max(static_cast<int>(side * maxBorderSize / longer), 1);
  };
  picture = width > height ? TextureScaler::Bilinear(picture, maxBorderSize, shorter(height, width))
                           : TextureScaler::Bilinear(picture, shorter(width, height), maxBorderSize);
  if (onCaptured) onCaptured(picture);
}

}  // namespace Halvik
