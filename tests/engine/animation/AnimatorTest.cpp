/*
 * Runs animation controllers, mostly written as JSON inside the tests, against a small scene of a
 * chest with a lid. Setting a controller enters its start state and applies the first pose at
 * once; after that, time moves only through FrameLoop steps, 0.1 s long unless a test says
 * otherwise. Tracks write to rects and registered fields, while calls and listeners append to the
 * Trace of a Chest, so that order and repeats show up in one string. Problems met while playing
 * are looked for in Written.
 */
#include <filesystem>

#include "engine/animation/Animator.h"
#include "engine/app/Application.h"
#include "engine/base/File.h"
#include "engine/base/Type.h"
#include "engine/math/Color.h"
#include "tests/engine/scene/SceneTest.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {

// Target for clips: fields that tracks can write, and handlers that leave a word in Trace.
// OnStateEnded is not in the type table because the tests attach it as a listener directly, not by
// name from a clip.
class Chest : public Component {
 public:
  Color Glow = Colors::Clear;
  std::string Text;
  std::string Trace;
  float Speed = 0;

  void Fall() { Trace += "fall "; }
  void Open() { Trace += "open "; }
  void Reveal(int index) { Trace += std::to_string(index) + " "; }
  void Done() { Trace += "done "; }
  void HideAll() { Host().SetActive(false); }
  void OnStateEnded(std::string state) { Trace += "(" + state + ") "; }
};
TYPE(Chest, Component) {
  Field("glow", &Chest::Glow);
  Field("text", &Chest::Text);
  Field("speed", &Chest::Speed);
  Handler("Fall", &Chest::Fall);
  Handler("Open", &Chest::Open);
  Handler("Reveal", &Chest::Reveal);
  Handler("Done", &Chest::Done);
  Handler("HideAll", &Chest::HideAll);
}

class Plain : public Component {};  // has no type table

class AnimatorTest : public SceneTest {
 protected:
  // Turns each reading error into a test failure, so a typing mistake in a test's JSON is not
  // mistaken for wrong playback.
  static std::shared_ptr<const AnimationController> Read(std::string_view json) {
    std::vector<std::string> errors;
    auto controller = AnimationController::Read(json, errors);
    for (const std::string& error : errors) ADD_FAILURE() << error;
    return controller;
  }
  static void Steps(int count, double seconds = 0.1) {
    for (int step = 0; step < count; ++step) FrameLoop::Step(seconds);
  }

  // The members are created in this order: the lid needs its parent, and Plain comes before Chest,
  // so a search in component order meets a component without a type table first.
  SceneObject& Object = SceneObject::Create("chest");
  SceneObject& Lid = SceneObject::Create("lid", &Object);
  Plain& Before = Object.AddComponent<Plain>();
  Chest& Target = Object.AddComponent<Chest>();
  Animator& Player = Object.AddComponent<Animator>();
};

// "after" counts rounds of the state's clip, not seconds. With isMultiple set, the way from "fall"
// to "end" takes 0.5 + 0.3 + 3 * 0.4 = 2.0 s, and the looping reward clip calls Reveal with 1 and
// 2 in each of its three rounds.
constexpr std::string_view ChestStates = R"({
  "parameters": {"open": "trigger", "isMultiple": false, "next": "trigger"},
  "start": "closed",
  "states": {"closed": {}, "fall": {"clip": "fall"}, "open": {"clip": "open"}, "rewards": {"clip": "reward"}, "end": {}},
  "transitions": [{"from": "closed", "to": "fall", "when": ["open"]},
                  {"from": "fall", "to": "open"},
                  {"from": "open", "to": "rewards", "when": ["isMultiple"], "after": 1},
                  {"from": "open", "to": "end", "when": ["!isMultiple"], "after": 1},
                  {"from": "rewards", "to": "end", "after": 3}],
  "clips": {"fall": {"seconds": 0.5, "calls": [{"at": 0.5, "handler": "Fall"}]},
            "open": {"seconds": 0.3, "calls": [{"at": 0, "handler": "Open"}]},
            "reward": {"seconds": 0.4, "loop": true, "calls": [{"at": 0.1, "handler": "Reveal", "with": "1"},
                                                                {"at": 0.4, "handler": "Reveal", "with": "2"}]}}})";

TEST_F(AnimatorTest, CallsEachHandlerOnceAndInOrderAtAnySpeed) {
  // At speed 100 a single step covers 10 s of animation, so the whole chain runs within one frame
  // and must still give the same order.
  for (const float speed : {1.f, 3.f, 100.f}) {
    Target.Trace.clear();
    Player.SetController(Read(ChestStates));
    // The same animator serves all three passes; a listener left over from the pass before would
    // write every state name twice.
    Player.StateEnded.RemoveAll();
    Player.StateEnded.Add(&Target, &Chest::OnStateEnded);
    Player.SetSpeed(speed);
    Player.SetBool("isMultiple", true);
    Player.SetTrigger("open");
    // These 2.2 s are enough to reach "end" at speed 1. A state without a clip lasts 1 s, so "end"
    // itself is over only in the faster passes, which is why "(end)" is expected just there.
    Steps(22);
    EXPECT_EQ(Target.Trace,
              "(closed) fall (fall) open (open) 1 2 1 2 1 2 (rewards) " + std::string(speed > 1 ? "(end) " : ""))
        << speed;
    EXPECT_TRUE(Player.IsPlaying("end"));
    // The transition used the trigger up, so it cannot fire a second time.
    EXPECT_FALSE(Player.GetBool("open"));
  }
}

TEST_F(AnimatorTest, CallsAHandlerOfTheNearestAncestorThatHasIt) {
  Chest& nearest = Lid.AddComponent<Chest>();
  // The chain is hinge, edge, lid, chest. The edge has no Chest to answer, so the search goes on
  // to the lid and stops there, although the chest has the handler as well.
  SceneObject& hinge = SceneObject::Create("hinge", &SceneObject::Create("edge", &Lid));
  hinge.AddComponent<Animator>().SetController(Read(R"({"start": "a", "states": {"a": {"clip": "a"}},
    "clips": {"a": {"calls": [{"at": 0.1, "handler": "Done"}]}}})"));
  Steps(3);
  EXPECT_EQ(nearest.Trace, "done ");
  EXPECT_EQ(Target.Trace, "");
}

TEST_F(AnimatorTest, StatesLastAsLongAsTheirClips) {
  Player.SetController(Read(ChestStates));
  Steps(3);
  // "closed" has no clip and counts as 1 s long, so 0.3 s is 0.3 of it.
  EXPECT_NEAR(Player.NormalizedTime(), 0.3f, 1e-4);
  Player.SetTrigger("open");
  Steps(5);
  EXPECT_TRUE(Player.IsPlaying("fall"));  // entered in the first of these steps
  // The first step only enters the state. The other four make 0.4 s of a clip of 0.5 s, which is
  // 0.8.
  EXPECT_NEAR(Player.NormalizedTime(), 0.8f, 1e-4);
  EXPECT_EQ(Target.Trace, "");
  // Reaching 0.5 s fires the call at the very end of "fall" and, in the same frame, the call at 0
  // of "open".
  Steps(1);
  EXPECT_EQ(Target.Trace, "fall open ");
}

// Neither transition has a "from", so they apply in whatever state is playing. "near" is not
// entered again while it plays, even though "!far" holds all the time; otherwise its clip would
// never get beyond the start. Going to "far" needs both conditions at once.
constexpr std::string_view Moves = R"({
  "parameters": {"far": false, "face": 1},
  "start": "near",
  "states": {"near": {"clip": "near"}, "far": {"clip": "far"}},
  "transitions": [{"to": "far", "when": ["far", "face >= 2"], "fade": 0.4}, {"to": "near", "when": ["!far"]}],
  "clips": {
    "near": {"seconds": 1, "tracks": [
      {"object": "lid", "field": "position.y", "keys": [[0, 0], [1, 100]]},
      {"field": "scale", "ease": "InQuad", "keys": [[0, 1], [1, 3]]},
      {"field": "Chest.glow", "keys": [[0, "#ff000000"], [1, "#ff0000"]]},
      {"field": "Chest.text", "keys": [[0, "low"], [0.5, "high"]]},
      {"object": "lid", "field": "active", "keys": [[0, true], [0.9, false]]}]},
    "far": {"seconds": 1, "tracks": [{"object": "lid", "field": "position.y", "keys": [[0, 1000]]}]}}})";

TEST_F(AnimatorTest, ClipsAnimateRectsFieldsColoursAndStrings) {
  // The track drives position.y alone, so x has to keep its 7 while y is overwritten with the
  // first key.
  Lid.Rect().SetAnchoredPosition({7, 50});
  Player.SetController(Read(Moves));
  EXPECT_EQ(Lid.Rect().AnchoredPosition(), (Vector2{7, 0}));  // applied immediately
  EXPECT_EQ(Target.Text, "low");
  Steps(5);
  EXPECT_NEAR(Lid.Rect().AnchoredPosition().Y, 50, 1e-3);
  // InQuad squares the progress: 1 + 2 * 0.5 * 0.5 = 1.5, where a linear track would give 2.
  EXPECT_NEAR(Object.Rect().Scale().X, 1.5f, 1e-4);
  EXPECT_NEAR(Target.Glow.A, 0.5f, 1e-4);
  // Both keys are the same red and differ only in alpha, so red stays at 1 while alpha is half
  // way.
  EXPECT_EQ(Target.Glow.R, 1);
  // Strings cannot be blended; the value switches when the time reaches the key at 0.5.
  EXPECT_EQ(Target.Text, "high");
  EXPECT_TRUE(Lid.IsActive());
  Steps(5);
  EXPECT_FALSE(Lid.IsActive());
  // The clip ended with this step at 1 s. If it kept writing its last key, the lid would be hidden
  // again in the next frame.
  Lid.SetActive(true);
  Steps(1);
  EXPECT_TRUE(Lid.IsActive()) << "a finished clip stops writing";
}

// As after a stay in the background.
TEST_F(AnimatorTest, ALongFrameShowsTheLastPoseOfEachState) {
  Player.SetController(
      Read(R"({"start": "rise", "states": {"rise": {"clip": "rise"}, "turn": {"clip": "turn"}, "still": {}},
    "transitions": [{"from": "rise", "to": "turn"}, {"from": "turn", "to": "still"}],
    "clips": {"rise": {"seconds": 1, "tracks": [{"object": "lid", "field": "position.y", "keys": [[0, 0], [1, 100]]}]},
              "turn": {"seconds": 1, "tracks": [{"object": "lid", "field": "rotation", "keys": [[0, 0], [1, 90]]}]}}})"));
  // One frame of 5 s runs through both clips of 1 s. Each drives a different property, so the
  // height of 100 would be missing if "rise" were skipped without applying its end.
  Steps(1, 5);
  EXPECT_TRUE(Player.IsPlaying("still"));
  EXPECT_EQ(Lid.Rect().AnchoredPosition().Y, 100);
  EXPECT_FLOAT_EQ(Lid.Rect().Rotation(), 90);
}

TEST_F(AnimatorTest, CrossFadesFromTheCurrentValues) {
  Player.SetController(Read(Moves));
  Steps(10);
  Player.SetBool("far", true);
  Steps(1);
  // "face" is still 1, so one of the two conditions fails and the state stays.
  EXPECT_TRUE(Player.IsPlaying("near"));
  Player.SetInt("face", 2);
  Steps(3);
  EXPECT_TRUE(Player.IsPlaying("far"));
  EXPECT_TRUE(Player.IsInTransition());
  // The first of the three steps starts the fade and the other two cover 0.2 s of its 0.4 s. Half
  // way from 100 to 1000 is 550.
  EXPECT_NEAR(Lid.Rect().AnchoredPosition().Y, 550, 1e-2);
  Steps(2);
  EXPECT_FALSE(Player.IsInTransition());
  EXPECT_EQ(Lid.Rect().AnchoredPosition().Y, 1000);
}

TEST_F(AnimatorTest, ResetsWhenDisabled) {
  Player.SetController(Read(Moves));
  Player.SetInt("face", 2);
  Player.SetBool("far", true);
  Steps(1);
  // Disabling drops the state and the parameters. Enabling starts over in "near" with the values
  // from the file, false and 1, and not with those set above.
  Object.SetActive(false);
  EXPECT_EQ(Player.CurrentState(), "");
  Object.SetActive(true);
  EXPECT_TRUE(Player.IsPlaying("near"));
  EXPECT_FALSE(Player.GetBool("far"));
  EXPECT_EQ(Player.GetInt("face"), 1);
  // The second argument is the point in the clip to start from; half way puts the lid at 50. The
  // frame of length 0 that follows applies the pose without moving time on.
  Player.Play("near", 0.5f);
  Steps(1, 0);
  EXPECT_NEAR(Lid.Rect().AnchoredPosition().Y, 50, 1e-3);
}

TEST_F(AnimatorTest, AHandlerMayDisableTheAnimator) {
  const auto controller =
      Read(R"({"start": "a", "states": {"a": {"clip": "a"}}, "clips": {"a": {"seconds": 1, "calls": [
    {"at": 0.2, "handler": "Open"}, {"at": 0.2, "handler": "HideAll"}, {"at": 0.2, "handler": "Done"}]}}})");
  Player.SetController(controller);
  // All three calls are due in this one frame. HideAll deactivates the host between the other two,
  // so Done must be dropped even though its time has been reached.
  Steps(1, 5);
  EXPECT_EQ(Target.Trace, "open ");
  Steps(3);
  EXPECT_EQ(Target.Trace, "open ");
}

TEST_F(AnimatorTest, AClipOrListenerMayDisableTheAnimator) {
  // The second layer gives the animator something left to do in the frame in which the first layer
  // hides its own object.
  Player.SetController(Read(R"({"start": "a", "states": {"a": {"clip": "a"}},
    "layers": [{"name": "second", "start": "b", "states": {"b": {}}}],
    "clips": {"a": {"tracks": [{"field": "active", "keys": [[0, 1], [0.2, 0]]}]}}})"));
  Steps(3);
  EXPECT_FALSE(Object.IsActive());

  Object.SetActive(true);
  Player.StateEnded.Add(&Target, &Chest::HideAll);
  // Playing "a" again ends the running "a", so the listener hides the object while Play is still
  // at work.
  Player.Play("a");
  EXPECT_FALSE(Object.IsActive());
  EXPECT_EQ(Written, "");
}

TEST_F(AnimatorTest, TheFirstPoseMayHideAClone) {
  const TemporaryFolder content;
  std::filesystem::create_directory(content / "animations");
  ReplaceFile(content / "animations/hidden.json", R"({"start": "a", "states": {"a": {"clip": "a"}},
    "clips": {"a": {"seconds": 1, "tracks": [{"field": "active", "keys": [[0, 0]]}]}}})");
  // The controller is set by name below, which is looked up in the animations folder of the
  // content folders, so this one must be added first.
  Application::AddContentFolder(content.Path());
  SceneObject& sign = SceneObject::Create("sign");
  sign.AddComponent<Animator>().SetController("hidden");
  SceneObject& clone = sign.CloneInactive();
  // Activation enters the start state and applies its pose, which hides the clone again before
  // SetActive returns.
  clone.SetActive(true);
  EXPECT_FALSE(clone.IsActive());
  clone.Destroy();
  Steps(2);  // used to run the destroyed animator
  EXPECT_EQ(Written, "");
}

TEST_F(AnimatorTest, IgnoresTriggersWhileDisabled) {
  Player.SetController(Read(ChestStates));
  Object.SetActive(false);
  // A trigger set while the object is inactive is not kept for later, so the chest stays closed
  // after it is enabled.
  Player.SetTrigger("open");
  Object.SetActive(true);
  Steps(1);
  EXPECT_EQ(Player.CurrentState(), "closed");
}

TEST_F(AnimatorTest, ReplacesThePlayingClip) {
  Player.SetController(Read(Moves));
  Steps(5);
  // Only the clip is exchanged. The state keeps its time, so after six steps it stands at 0.6
  // while the lid already follows the track of "far".
  Player.ReplaceClip("near", "far");
  Steps(1);
  EXPECT_EQ(Lid.Rect().AnchoredPosition().Y, 1000);
  EXPECT_NEAR(Player.NormalizedTime(), 0.6f, 1e-4);
  Player.ReplaceClip("near", "");
  Steps(1);
  // The state's own track is back, and seven steps put it at 70, as if it had never been replaced.
  EXPECT_NEAR(Lid.Rect().AnchoredPosition().Y, 70, 1e-3);
}

TEST_F(AnimatorTest, ReportsErrorsInAControllerFile) {
  std::vector<std::string> errors;
  // Reading goes on after an error, so one pass lists all seven problems, those of the clips
  // first, and yields no controller. Clip "y" has no "seconds" and its only key is at 0, so
  // nothing gives it a length.
  EXPECT_EQ(AnimationController::Read(R"({"start": "b", "sates": {}, "states": {"a": {"clip": "x"}},
    "transitions": [{"from": "a", "to": "c", "when": ["open"]}],
    "clips": {"y": {"tracks": [{"field": "scale", "ease": "Quick", "keys": [[0, 1]]}]}}})",
                                      errors),
            nullptr);
  std::string all;
  for (const std::string& error : errors) all += error + "\n";
  EXPECT_EQ(all, R"(clip "y", field "scale": there is no easing "Quick"
clip "y": the clip has no duration
the controller: unknown key "sates"
the controller: there is no state "b" to start with
the controller, state "a": there is no clip "x"
the controller, transition to "c": there is no such state
the controller, transition to "c": there is no parameter "open"
)");

  // Tracks and calls that do not match the scene are reported, and the rest still plays.
  Player.SetController(Read(R"({"start": "a", "states": {"a": {"clip": "a"}}, "clips": {"a": {"seconds": 1,
    "tracks": [{"object": "lit", "field": "scale", "keys": [[0, 1]]}, {"field": "Chest.glw", "keys": [[0, 1]]},
               {"field": "scale", "keys": [[0, 5]]}],
    "calls": [{"at": 0, "handler": "Opn"}]}}})"));
  // The one valid track is applied although its neighbours and the call name things the scene does
  // not have.
  EXPECT_EQ(Object.Rect().Scale().X, 5);
  for (const char* part : {"no object \"lit\"", "no field \"glw\"", "has a handler \"Opn\""}) {
    EXPECT_NE(Written.find(part), std::string::npos) << Written;
  }
}

TEST_F(AnimatorTest, AllBundledControllersAreValid) {
  int count = 0;
  // The path is relative, so the tests must be started from the folder that contains "content".
  for (const auto& file : std::filesystem::directory_iterator("content/animations")) {
    if (file.path().extension() != ".json") continue;
    std::vector<std::string> errors;
    AnimationController::Read(*ReadFile(file.path()), errors);
    for (const std::string& error : errors) ADD_FAILURE() << file.path() << ": " << error;
    ++count;
  }
  // Without this, the test would pass on a folder with no controllers in it.
  EXPECT_GT(count, 0);
}

}  // namespace Engine
