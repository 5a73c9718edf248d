/*
 * Lets six threads decode and release the pixels of one texture and its two smaller levels at the
 * same time, checking that each thread still reads the right size and color.
 */
#include <thread>
#include <vector>

#include <gtest/gtest.h>

#include "engine/draw/Texture.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {
namespace {

TEST(TextureThreads, DecodesOnAnyThreadWhileRenderersCopy) {
  constexpr Pixel red{255, 0, 0, 255};
  const TemporaryFolder folder;
  Picture(64, 64, red).Save(folder / "red.png");
  const auto texture = Texture::FromFile(folder / "red.png");
  const std::shared_ptr<const Texture> levels[] = {texture, texture->Half(), texture->Half()->Half()};
  // Declared after the texture, so the threads are joined before the levels they refer to are
  // destroyed.
  std::vector<std::jthread> threads;
  for (int thread = 0; thread < 6; ++thread) {
    threads.emplace_back([&level = *levels[thread % 3], red] {
      for (int round = 0; round < 50; ++round) {
        const std::shared_ptr<const Picture> pixels = level.Pixels();
        EXPECT_EQ(pixels->Width(), level.Width());
        EXPECT_EQ(pixels->At(level.Width() - 1, level.Height() - 1), red);
        level.ReleasePixels();
      }
    });
  }
}

}  // namespace
}  // namespace Engine
