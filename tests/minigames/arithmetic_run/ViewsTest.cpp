/*
 * Runs small levels of the arithmetic run frame by frame and compares what the scene shows with
 * what the level is doing. Most tests load a template from the test content, drive the run through
 * Prepare, Start and Frame, and then read switches, positions, scales or image offsets from the
 * scene objects. Prepare returns an error text, so the tests compare it with an empty string
 * before they go on. Sounds are checked either by counting calls or by mixing the audio output
 * into a buffer.
 */
#include "engine/sound/AudioRuntime.h"
#include "engine/space/SpaceTransform.h"
#include "engine/space/SpaceView.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Trail.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "minigames/arithmetic_run/controller/obstacles/ThresholdEncountersController.h"
#include "minigames/arithmetic_run/view/effects/SceneEffects.h"
#include "minigames/arithmetic_run/view/effects/SoundWrappers.h"
#include "minigames/arithmetic_run/view/obstacles/ArithmeticGateBehaviour.h"
#include "minigames/arithmetic_run/view/scene/LevelProceduralSides.h"
#include "minigames/arithmetic_run/view/scene/SizeViews.h"
#include "minigames/arithmetic_run/view/scene/StateViews.h"
#include "minigames/arithmetic_run/view/weapons/WeaponProjectileBehaviour.h"
#include "tests/minigames/arithmetic_run/RunTest.h"

namespace Zemlo::ArithmeticRun {

namespace {

// Stands at the end of a chain of sound wrappers and counts the calls that get through, so that a
// test can see thinning without any audio.
class CountedSound : public SoundWrapperBase {
 public:
  void PlaySound() override { ++Count; }
  int Count = 0;
};
TYPE(CountedSound, SoundWrapperBase) {}

class ViewsTest : public RunTest {
 protected:
  // Where scenery stands on the right side.
  std::vector<float> SceneryDistances() {
    // A positive X scale picks out one side, and hosts without children are skipped because no
    // scenery hangs on them. The result is sorted since the search returns trackers in scene
    // order, which need not be the order of distance.
    std::vector<float> distances;
    for (const auto* tracker : Scene().GetComponentsInChildren<LevelDistanceProximityTracker>()) {
      const SpaceTransform& place = *SpaceTransform::Of(tracker->Host());
      if (place.Scale().X > 0 && !tracker->Host().Children().empty()) distances.push_back(place.Position().Z);
    }
    std::ranges::sort(distances);
    return distances;
  }
};

TEST_F(ViewsTest, RepeatedSoundsAreThinnedOut) {
  Application::AddContentFolder("tests/minigames/arithmetic_run/content");
  const SceneObject& sounds = Templates::Create("SampleSounds");
  // The reference stays bound to the component, so later expectations read the current number
  // without another lookup.
  int& count = sounds.GetComponent<CountedSound>()->Count;

  auto& limited = *sounds.GetComponent<SoundWrapperEveryXSeconds>();
  limited.PlaySound();
  // The second call comes 0.05 after the first and is swallowed. The third comes at 0.05 + 0.07 =
  // 0.12 and is heard, so the interval set in the content has to lie between these two values.
  Frame(0.05);
  limited.PlaySound();
  EXPECT_EQ(count, 1);
  Frame(0.07);
  limited.PlaySound();
  EXPECT_EQ(count, 2);

  auto& grouped = *sounds.GetComponent<SoundWrapperGroupSoundsInOneFrame>();
  // Five calls within one frame add nothing at once: the count is still 2 here. The single sound
  // that stands for the whole group follows in the next frames and makes it 3.
  for (int i = 0; i < 5; ++i) grouped.PlaySound();
  EXPECT_EQ(count, 2);
  Frames(2);
  EXPECT_EQ(count, 3);
}

TEST_F(ViewsTest, TransitionsRunEveryStageOnce) {
  auto& transition = SceneObject::Create("transition").AddComponent<TransitionHelper>();
  std::string log;
  // Builds a callback that appends one letter. The letter is captured by value because the
  // parameter is gone when the callback runs, while the log is shared by reference.
  const auto note = [&log](char letter) { return [&log, letter] { log += letter; }; };
  transition.BeginTransition({note('a'), nullptr, note('c'), note('d')}, note('!'));
  // The null entry is a stage with nothing to do, so after two finished stages the log still holds
  // just "a". Finishing the whole transition then catches up on c and d before the final callback,
  // and finishing it again adds nothing.
  transition.OnTransitionStageFinished();
  transition.OnTransitionStageFinished();
  EXPECT_EQ(log, "a");
  transition.OnTransitionFinished();
  transition.OnTransitionFinished();
  EXPECT_EQ(log, "acd!");
}

TEST_F(ViewsTest, SceneryStandsInStepsNearThePlayer) {
  ASSERT_EQ(Prepare(LevelJson()), "");
  // Pieces stand 14 apart, starting at half a step: 7, 21, 35, 49. Near distance 60 the row has
  // advanced by three steps, so its first piece is at 7 + 3 * 14 = 49. Preparing the level again
  // brings the row back to the beginning.
  EXPECT_EQ(SceneryDistances(), (std::vector<float>{7, 21, 35, 49}));
  Start();
  // The limit of 600 frames makes a player who never arrives end in a failed expectation instead
  // of an endless loop.
  for (int i = 0; i < 600 && Player().LevelPosition().Y < 60; ++i) Frame();
  EXPECT_EQ(SceneryDistances(), (std::vector<float>{49, 63, 77, 91}));
  ASSERT_EQ(Prepare(), "");
  EXPECT_EQ(SceneryDistances(), (std::vector<float>{7, 21, 35, 49}));
}

TEST_F(ViewsTest, GatesGrowWithTheirValue) {
  struct Case {
    std::string Operation;
    float Share;
  };
  // The share is the position of the value between the two limits: (30 - 10) / (50 - 10) = 0.5,
  // which gives a height of 0.8 + 0.5 * 0.5 = 1.05. A value of 80 is capped at a share of 1, and a
  // division stays at 0 whatever its value.
  const Case cases[] = {
      {R"({"_value": 30, "_minScoreForScale": 10, "_maxScoreForScale": 50})", 0.5f},
      {R"({"_value": 80, "_minScoreForScale": 10, "_maxScoreForScale": 50})", 1},
      {R"({"_operation": "Division", "_value": 2, "_minScoreForScale": 10, "_maxScoreForScale": 50})", 0},
  };
  for (const Case& expected : cases) {
    ASSERT_EQ(Prepare(LevelJson(GateJson(20, expected.Operation, R"({"_operation": "None"})"))), "");
    const auto sides = Scene().GetComponentsInChildren<ArithmeticGateSideBehaviour>();
    ASSERT_EQ(sides.size(), 1u);  // the other one is not used
    EXPECT_FLOAT_EQ(SpaceTransform::Of(sides[0]->Host())->Scale().Y, 0.8f + 0.5f * expected.Share);
  }
}

TEST_F(ViewsTest, FollowTheLevel) {
  Application::AddContentFolder("tests/minigames/arithmetic_run/content");
  ASSERT_EQ(Prepare(LevelJson(R"({"_obstacleId": 4, "_spawnPosition": "0.5 30", "_parameters":
      {"_type": "ThresholdEncounter", "_thresholdEncounterParameters": {"_threshold": 4}}})")),
            "");
  const SceneObject& views = Templates::Create("SampleViews", &Scene().GetComponentInChildren<SpaceView>()->Host());
  // One digit per switch, in the order of the names. "100111" therefore means started, stopped,
  // held and weapon, and "111000" means that the encounter's switches are off again while finished
  // and result are on.
  const auto states = [&] {
    std::string text;
    for (const char* name : {"started", "finished", "result", "stopped", "held", "weapon"}) {
      text += std::to_string(views.Find(name)->GetComponent<MultiSwitch>()->State());
    }
    return text;
  };
  const auto origin = [&] { return SpaceTransform::Of(*views.Find("world"))->Position().Z; };
  Frame();
  EXPECT_EQ(states(), "000000");
  Start();
  Input().SetInputPosition(1);
  Frames(2);
  EXPECT_EQ(states(), "100000");
  const Vector2 speed = Run().PlayerPosition()->PlayerSpeed();
  // The view looks along its own Z axis. Progress along the level is Y in level coordinates and Z
  // in the scene, hence X / Z is compared with X / Y.
  const Vector3 heading = SpaceTransform::Of(*views.Find("heading"))->Rotation() * Vector3(0, 0, 1);
  EXPECT_GT(heading.X, 0);
  EXPECT_NEAR(heading.X / heading.Z, speed.X / speed.Y, 0.01f);

  while (Player().LevelPosition().Y < 9) Frame();
  EXPECT_EQ(origin(), 0);
  EXPECT_FALSE(views.Find("reached")->IsActive());
  while (Player().LevelPosition().Y < 20) Frame();
  // The tolerance is needed because the loop stops at the first frame past 20, not exactly on it.
  EXPECT_NEAR(origin(), -10, 0.3f) << "the world has moved back once";
  EXPECT_TRUE(views.Find("reached")->IsActive());

  while (!Run().ThresholdEncounters()->IsAnyEncounterActive()) Frame();
  EXPECT_EQ(states(), "100111");
  while (Results.empty()) Frame();
  EXPECT_EQ(states(), "111000");
}

TEST_F(ViewsTest, EffectsFollowTheirSource) {
  Application::AddContentFolder("tests/minigames/arithmetic_run/content");
  SceneObject& canvas = SceneObject::Create("canvas");
  canvas.AddComponent<Canvas>();
  SceneObject& effects = Templates::Create("SampleEffects", &canvas);

  // States that the list does not have change nothing.
  auto& places = *effects.GetComponent<TransformLocalPositionMultiSwitch>();
  auto& trails = *effects.GetComponent<TrailRendererEmittingMultiSwitch>();
  struct Case {
    int State;
    float Place;
    bool IsEmitting;
  };
  // The order matters, since the objects keep their state between cases. States 3 and -1 are
  // unknown and must leave the place at 3 and the trail emitting, as state 2 left them. State 0
  // comes last to show that both can still change.
  for (const Case& expected :
       {Case{1, 2, true}, Case{2, 3, true}, Case{3, 3, true}, Case{-1, 3, true}, Case{0, 1, false}}) {
    places.SetState(expected.State);
    trails.SetState(expected.State);
    EXPECT_EQ(SpaceTransform::Of(*effects.Find("moved"))->Position().X, expected.Place) << expected.State;
    EXPECT_EQ(effects.Find("trail")->GetComponent<Trail>()->IsEmitting(), expected.IsEmitting) << expected.State;
  }

  SceneObject& near = *effects.Find("near");
  // The size falls evenly with height: 1.5 - 480 / 1920 = 1.25 and 1.5 - 1920 / 1920 = 0.5. Above
  // that it stays at 0.5.
  for (const auto& [height, size] : {std::pair{0.f, 1.5f}, {480.f, 1.25f}, {1920.f, 0.5f}, {3000.f, 0.5f}}) {
    near.Rect().SetWorldPosition({500, height});
    Frame();
    EXPECT_FLOAT_EQ(near.Rect().Scale().X, size) << height;
  }

  // The map is there before the level, and stays for the next one.
  const auto& map = *effects.Find("map")->GetComponent<Image>();
  // The second pass repeats the first on the same image, so the offset has to return to 1.25 when
  // the next level is prepared and then grow again.
  for (int level = 0; level < 2; ++level) {
    ASSERT_EQ(Prepare(LevelJson()), "");
    Frames(2);
    EXPECT_FLOAT_EQ(map.TileOffset().Y, 1.25f);
    Start();
    Frames(60);
    EXPECT_GT(map.TileOffset().Y, 2);
  }
}

TEST_F(ViewsTest, ASoundOutlivesItsObject) {
  Application::AddContentFolder("tests/minigames/arithmetic_run/content");
  SceneObject& effects = Templates::Create("SampleEffects");
  SceneObject& source = *effects.Find("sound");
  // Mixing advances the output by one buffer, so two calls do not hear the same samples. The
  // buffer starts at zero and silence gives 0.
  const auto loudness = [] {
    std::array<float, 4096> samples{};
    AudioRuntime::Mix(samples);
    return *std::ranges::max_element(samples);
  };
  AudioRuntime::StopAll();
  loudness();  // the end of what was playing before
  EXPECT_EQ(loudness(), 0);
  source.GetComponent<SoundWrapperEngineInstantiate>()->PlaySound();
  // The object goes away before a frame has passed, so whatever is audible afterwards cannot
  // depend on it.
  ResourceManager::Destroy(source);
  Frames(2);
  EXPECT_GT(loudness(), 0);
  AudioRuntime::StopAll();
}

TEST_F(ViewsTest, NothingFliesOnAfterTheLevel) {
  ASSERT_EQ(Prepare(LevelJson("", R"(, "_initialWeaponId": 2)")), "");
  Start();
  Frames(90);
  // Counts anew on each call, because projectiles come and go between frames.
  const auto flying = [&] { return Scene().GetComponentsInChildren<WeaponProjectileBehaviour>().size(); };
  EXPECT_GT(flying(), 0u);
  Run().ForceFinish();
  Frames(60);
  EXPECT_EQ(flying(), 0u);
}

}  // namespace

}  // namespace Zemlo::ArithmeticRun
