/*
 * Tests particle effects and trails by running frames and looking at live counts, raised events
 * and the pixels drawn. Particle settings are written as JSON into the content folder before
 * SetEffect names them; Play and FrameLoop::Step then move time on. The content folder is shared
 * by the tests of one process, so the name used for the unknown effect must not be written by
 * another test.
 */
#include "engine/ui/graphic/ParticleEffect.h"
#include "engine/ui/graphic/Trail.h"
#include "tests/engine/ui/UiTest.h"

namespace Engine {
namespace {

class EffectTest : public UiTest {
 protected:
  static void Write(const std::string& name, std::string_view json) {
    const auto folder = Application::ContentFolder() / "settings" / "effects";
    std::filesystem::create_directories(folder);
    // The temporary stream closes at the end of this statement, so the file is complete before an
    // effect is looked up.
    std::ofstream(folder / (name + ".json")) << json;
  }
  // Counts the non-black pixels.
  static std::ptrdiff_t CountDrawn() {
    const Picture picture = Screen::TakePicture();
    return std::ranges::count_if(picture.Pixels(), [](Pixel pixel) { return pixel.R > 20; });
  }
};

TEST_F(EffectTest, ParticlesFollowTheirSettings) {
  Write("sparks", R"({"burst": 3, "rate": 10, "duration": 1, "life": "0.5 0.5", "speed": "0 0", "size": "10 10",
                      "gravity": "0 -100", "colors": ["red"]})");
  auto& effect = Add("effect", *Root, {50, 100, 0, 0}).AddComponent<ParticleEffect>();
  int stops = 0;
  effect.Stopped.Add(&effect, [&stops] { ++stops; });
  effect.SetEffect("sparks");
  effect.Play();
  EXPECT_EQ(effect.LiveCount(), 3);
  // With no speed the three particles still lie on top of each other, so they cover one square of
  // 10 x 10.
  EXPECT_EQ(CountDrawn(), 100);
  int most = 0;
  // Emission lasts 1 s and the last particle lives 0.5 s more, so the effect ends near 1.5 s,
  // within the 1.6 s stepped here.
  for (int tenth = 1; tenth <= 16; ++tenth) {
    FrameLoop::Step(0.1);
    most = std::max(most, effect.LiveCount());
    EXPECT_TRUE(tenth > 13 || effect.IsPlaying()) << "after " << tenth << " tenths of a second";
  }
  EXPECT_FALSE(effect.IsPlaying());
  EXPECT_NEAR(most, 8, 1) << "three of the burst, and one each tenth";
  EXPECT_EQ(stops, 1);
  EXPECT_EQ(CountDrawn(), 0);

  effect.Emit(5, {20, 0});
  EXPECT_EQ(effect.LiveCount(), 5);
  effect.Host().SetActive(false);
  EXPECT_FALSE(effect.IsPlaying());
  EXPECT_EQ(Written, "");
}

TEST_F(EffectTest, StopRaisesStoppedOnceWhenNoParticlesAreAlive) {
  // In 0.1 s this rate yields 0.05 particles, so none is alive when Stop is called.
  Write("drops", R"({"rate": 0.5, "loop": true})");
  auto& effect = Add("effect", *Root, {50, 100, 0, 0}).AddComponent<ParticleEffect>();
  int stops = 0;
  effect.Stopped.Add(&effect, [&stops] { ++stops; });
  effect.SetEffect("drops");
  effect.Play();
  FrameLoop::Step(0.1);
  effect.Stop();
  effect.Stop();
  FrameLoop::Step(0.1);
  EXPECT_EQ(stops, 1);
}

TEST_F(EffectTest, AnUnknownEffectLogsAnErrorAndDrawsNothing) {
  auto& effect = Add("effect", *Root, {50, 100, 0, 0}).AddComponent<ParticleEffect>();
  effect.SetEffect("nothing");
  effect.Play();
  FrameLoop::Step();
  EXPECT_FALSE(effect.IsPlaying());
  EXPECT_EQ(Written, "there is no effect \"nothing\" [canvas.effect]\n");
}

TEST_F(EffectTest, TrailsRemainAlongThePastPath) {
  SceneObject& comet = Add("comet", *Root, {10, 100, 0, 0});
  auto& trail = comet.AddComponent<Trail>();
  trail.SetLife(1);
  trail.SetWidth(10, 10);
  for (int i = 0; i < 8; ++i) {
    comet.Rect().SetAnchoredPosition({10 + 10.f * static_cast<float>(i), 100});
    FrameLoop::Step(0.05);
  }
  // The comet passed x = 40 four steps, or 0.2 s, ago, well within the life of 1 s.
  EXPECT_GT(PixelAt(Screen::TakePicture(), 40, 100).R, 0.3f);
  trail.SetEmitting(false);
  comet.Rect().SetAnchoredPosition({10, 10});
  FrameLoop::Step(0.05);
  EXPECT_GT(PixelAt(Screen::TakePicture(), 40, 100).R, 0.3f);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 20, 50).R, 0);
  FrameLoop::Step(1);
  EXPECT_EQ(CountDrawn(), 0);
}

}  // namespace
}  // namespace Engine
