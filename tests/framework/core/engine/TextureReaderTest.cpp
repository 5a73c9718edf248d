/*
 * Checks picture scaling on tiny pictures and screen capture at several screen sizes. The scaling
 * tests compare red values as text. The capture tests run a coroutine, step one frame and compare
 * the size of the picture handed to the callback.
 */
#include "engine/ui/Screen.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/core/engine/TextureReader.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {
namespace {

std::string RedOf(const Picture& picture) {
  std::string text;
  for (const Pixel& pixel : picture.Pixels()) text += std::to_string(pixel.R) + " ";
  return text;
}

TEST(TextureScalerTest, BilinearInterpolatesWithinBounds) {
  Picture line(2, 1);
  line.At(0, 0).R = 0;
  line.At(1, 0).R = 200;
  // Five pixels over a distance of 1 give steps of 0.2, or 40 in red. The last pixel is at 0.8,
  // which is 160, so 200 is not reached.
  EXPECT_EQ(RedOf(TextureScaler::Bilinear(line, 5, 1)), "0 40 80 120 160 ");
  EXPECT_EQ(RedOf(TextureScaler::Bilinear(line, 2, 2)), "0 100 0 100 ");
  EXPECT_EQ(RedOf(TextureScaler::Bilinear(Picture(1, 1, {7, 0, 0, 0}), 2, 2)), "7 7 7 7 ");
}

TEST(TextureScalerTest, PointSamplesTheNearestPixel) {
  Picture picture(4, 4);
  for (std::uint8_t at = 0; at < 16; ++at) picture.At(at % 4, at / 4).R = at;
  // Output (1, 1) takes source pixel (2, 2), which holds 2 * 4 + 2 = 10.
  EXPECT_EQ(RedOf(TextureScaler::Point(picture, 2, 2)), "0 2 8 10 ");
}

class TextureReaderTest : public SceneCoreTest {
 protected:
  ~TextureReaderTest() override { Screen::SetSize({1080, 1920}); }

  std::string SizeOfPicture(Vector2 screen, const std::function<Sequence(TextureReader::OnCaptured)>& capture) {
    Screen::SetSize(screen);
    std::string size;
    // The callback writes to a local variable, so the capture has to finish within the step below.
    _runner.Run(capture([&size](const Picture& picture) {
      size = std::to_string(picture.Width()) + "x" + std::to_string(picture.Height());
    }));
    EXPECT_EQ(size, "") << "captured only at the end of the frame";
    FrameLoop::Step();
    return size;
  }

 private:
  CoroutineRunner& _runner = SceneObject::Create("runner").AddComponent<CoroutineRunner>();
};

TEST_F(TextureReaderTest, CapturesTheScreenAtTheRequestedSize) {
  const auto whole = [](auto onCaptured) { return TextureReader::CaptureScreenshot(onCaptured); };
  const auto within80 = [](auto onCaptured) { return TextureReader::CaptureScreenshot(onCaptured, 80, 80); };
  const auto longest51 = [](auto onCaptured) { return TextureReader::CaptureScreenshot(onCaptured, 51); };
  EXPECT_EQ(SizeOfPicture({108, 192}, whole), "108x192");
  // Each side is limited separately, so the proportions change. A screen that already fits keeps
  // its size.
  EXPECT_EQ(SizeOfPicture({108, 192}, within80), "80x80");
  EXPECT_EQ(SizeOfPicture({60, 70}, within80), "60x70");
  // 108 * 51 / 192 is 28.69, cut to 28. A smaller screen is enlarged: 30 x 20 becomes 51 x 34.
  EXPECT_EQ(SizeOfPicture({108, 192}, longest51), "28x51");
  EXPECT_EQ(SizeOfPicture({30, 20}, longest51), "51x34");
}

}  // namespace
}  // namespace Halvik
