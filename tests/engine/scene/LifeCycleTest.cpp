/*
 * Checks when components wake, start, update and end, and how the object tree reacts to changes
 * made from inside those hooks. Probes write each hook to the shared trace, and TakeTrace hands it
 * over and empties it, so every comparison covers only what ran since the last one. An optional
 * callback lets a test remove, destroy or add things in the middle of a hook. Further tests cover
 * references, sibling order and the search for components.
 */
#include "engine/base/Type.h"
#include "tests/engine/scene/SceneTest.h"

namespace Engine {
namespace {

std::string trace;

// Emptying the trace on reading also lets a test drop the hooks of its setup by ignoring the
// result.
std::string TakeTrace() {
  return std::exchange(trace, {});
}

// Records "name.hook " for each hook that runs.
class Probe : public Component {
 public:
  // Runs inside the hook, right after it was recorded; may be left empty.
  std::function<void(std::string_view hook)> OnHook;

 protected:
  void Awake() override { Record("awake"); }
  void OnEnable() override { Record("enable"); }
  void Start() override { Record("start"); }
  void Update() override { Record("update"); }
  void LateUpdate() override { Record("late"); }
  void OnDisable() override { Record("disable"); }
  void OnDestroy() override { Record("destroy"); }
  void OnApplicationPause(bool isPaused) override { Record(isPaused ? "pause" : "resume"); }

 private:
  void Record(std::string_view hook) {
    // Written before the callback runs, so a hook that throws or removes its own component still
    // shows in the trace.
    trace += Host().Name() + "." + std::string(hook) + " ";
    if (OnHook) OnHook(hook);
  }
};

// An order above the default of Probe makes it update later.
class LateProbe : public Probe {
  int ExecutionOrder() const override { return 1000; }
};

// Has no hooks and serves only as a type to search for.
class Quiet : public Component {};

}  // namespace

class LifeCycle : public SceneTest {
 protected:
  LifeCycle() { trace.clear(); }

  // B is a child of A.
  SceneObject& A = SceneObject::Create("a");
  SceneObject& B = SceneObject::Create("b", &A);
};

// The rows form one script on the same two objects: each starts from the state the previous one
// left, so they cannot be reordered. A hook runs only when the combined state changes. Disabling
// B's probe gives "b.disable", for example, and switching off B itself after that gives nothing.
TEST_F(LifeCycle, EachOperationRunsTheExpectedHooks) {
  // Has to come before the probes are added, or they would wake at once.
  A.SetActive(false);
  A.AddComponent<Probe>();
  Probe& probeOfB = B.AddComponent<Probe>();
  struct {
    const char* What;
    std::function<void()> Call;
    const char* Hooks;
  } const steps[] = {
      {"nothing wakes on an inactive object", [] { FrameLoop::Step(); }, ""},
      {"all wake before one is enabled", [&] { A.SetActive(true); }, "a.awake b.awake a.enable b.enable "},
      {"again", [&] { A.SetActive(true); }, ""},
      {"first frame", [] { FrameLoop::Step(); }, "a.start b.start a.update b.update a.late b.late "},
      {"next frame", [] { FrameLoop::Step(); }, "a.update b.update a.late b.late "},
      {"a component alone", [&] { probeOfB.SetEnabled(false); }, "b.disable "},
      {"a frame without it", [] { FrameLoop::Step(); }, "a.update a.late "},
      {"its object while it is disabled", [&] { B.SetActive(false); }, ""},
      {"enabled on an inactive object", [&] { probeOfB.SetEnabled(true); }, ""},
      {"enabled again, not started again", [&] { B.SetActive(true); }, "b.enable "},
      {"pause", [] { SceneTree::NotifyPause(true); }, "a.pause b.pause "},
      {"a parent switches all below", [&] { A.SetActive(false); }, "a.disable b.disable "},
      {"moved out of an inactive parent", [&] { B.SetParent(nullptr); }, "b.enable "},
      {"moved back", [&] { B.SetParent(&A); }, "b.disable "},
      {"on", [&] { A.SetActive(true); }, "a.enable b.enable "},
      {"destroyed at the end of the frame", [&] { A.Destroy(); }, ""},
      {"that frame", [] { FrameLoop::Step(); },
       "a.update b.update a.late b.late a.disable b.disable a.destroy b.destroy "},
      {"afterwards", [] { FrameLoop::Step(); }, ""},
  };
  for (const auto& step : steps) {
    step.Call();
    EXPECT_EQ(TakeTrace(), step.Hooks) << step.What;
  }
}

TEST_F(LifeCycle, AddComponentWakesAndEnablesOnAnActiveObject) {
  A.AddComponent<Probe>();
  // Start is missing because it waits for the next frame.
  EXPECT_EQ(TakeTrace(), "a.awake a.enable ");
}

TEST_F(LifeCycle, AComponentAddedMidFrameStartsInThatFrame) {
  A.AddComponent<Probe>().OnHook = [&](std::string_view hook) {
    // Update runs in each frame, so the check for an empty list keeps this from adding a second
    // probe.
    if (hook == "update" && B.Components().empty()) B.AddComponent<Probe>();
  };
  TakeTrace();
  FrameLoop::Step();
  EXPECT_EQ(TakeTrace(), "a.start a.update b.awake b.enable b.start b.update a.late b.late ");
}

TEST_F(LifeCycle, LowerExecutionOrdersAreUpdatedFirst) {
  // Added before the probe of B, so only its execution order can place it second.
  A.AddComponent<LateProbe>();
  B.AddComponent<Probe>();
  // Uses up the Start hooks, so that the next frame shows updates alone.
  FrameLoop::Step();
  TakeTrace();
  FrameLoop::Step();
  EXPECT_EQ(TakeTrace(), "b.update a.update b.late a.late ");
}

TEST_F(LifeCycle, HooksMayRemoveDeactivateAndDestroy) {
  Probe& first = A.AddComponent<Probe>();
  Probe& second = B.AddComponent<Probe>();
  FrameLoop::Step();
  TakeTrace();
  // One update sets off a chain: removing the probe runs its disable and destroy hooks at once,
  // the latter switches off B, and B's disable hook destroys B. B is therefore never updated in
  // this frame and goes at its end.
  first.OnHook = [&](std::string_view hook) {
    if (hook == "update") A.RemoveComponent(first);
    if (hook == "destroy") B.SetActive(false);
  };
  second.OnHook = [&](std::string_view hook) {
    if (hook == "disable") B.Destroy();
  };
  FrameLoop::Step();
  EXPECT_EQ(TakeTrace(), "a.update a.disable a.destroy b.disable b.destroy ");
  EXPECT_TRUE(A.Children().empty());
}

TEST_F(LifeCycle, ReferencesBecomeNullAtTheEndOfTheFrame) {
  Ref<SceneObject> object = &B;
  Ref<Probe> component = &B.AddComponent<Probe>();
  Ref<Probe> removed = &B.AddComponent<Probe>();
  // Clears references to the component at once, while Destroy below only marks the objects. B goes
  // along with its parent A: its references stay set until the end of the frame, yet IsDestroyed
  // is already true.
  B.RemoveComponent(*removed);
  EXPECT_FALSE(removed) << "removal is immediate";
  A.Destroy();
  EXPECT_TRUE(object && component && object->IsDestroyed());
  FrameLoop::Step();
  EXPECT_FALSE(object || component);
}

TEST_F(LifeCycle, AnExceptionAbortsOnlyOneHook) {
  A.AddComponent<Probe>().OnHook = [](std::string_view hook) {
    // Only the rest of this hook is lost: the probe of B is still updated, and the late hook of A
    // itself runs too.
    if (hook == "update") throw std::runtime_error("broke");
  };
  B.AddComponent<Probe>();
  FrameLoop::Step();
  EXPECT_EQ(TakeTrace(), "a.awake a.enable b.awake b.enable a.start b.start a.update b.update a.late b.late ");
  EXPECT_EQ(Written, "Probe: std.runtime_error: broke [a]\n");
}

TEST_F(LifeCycle, AnObjectCannotBeMovedOrClonedIntoItself) {
  // B lies below A, so this would close a loop in the tree.
  EXPECT_THROW(A.SetParent(&B), std::logic_error);
  EXPECT_THROW(A.Clone(&B), std::logic_error);
}

TEST_F(LifeCycle, ChildrenCanBeReordered) {
  SceneObject& c = SceneObject::Create("c", &A);
  SceneObject& d = SceneObject::Create("d", &A);
  // Gives the names of A's children in order, starting from "bcd".
  const auto order = [&] {
    std::string names;
    for (const auto& child : A.Children()) names += child->Name();
    return names;
  };
  B.SetAsLastSibling();
  EXPECT_EQ(order(), "cdb");
  d.SetSiblingIndex(0);
  EXPECT_EQ(order(), "dcb");
  c.SetParent(nullptr);
  // The second argument is the position among the new siblings, so c goes in front of d and b.
  c.SetParent(&A, 0);
  EXPECT_EQ(order(), "cdb");
  EXPECT_EQ(A.Find("b"), &B);
  EXPECT_EQ(B.ScenePath(), "a.b");
}

TEST_F(LifeCycle, FindsComponentsInSelfChildrenAndParents) {
  Probe& inA = A.AddComponent<Probe>();
  // A LateProbe is also a Probe, so searches for either type find it.
  LateProbe& inB = B.AddComponent<LateProbe>();
  B.AddComponent<Quiet>();
  EXPECT_EQ(A.GetComponentInChildren<Quiet>(), B.GetComponent<Quiet>());
  EXPECT_EQ(B.GetComponent<Probe>(), &inB);
  // The search starts at the object itself and so stops at B before it reaches A.
  EXPECT_EQ(B.GetComponentInParent<Probe>(), &inB);
  EXPECT_EQ(A.GetComponentsInChildren<Probe>(), (std::vector<Probe*>{&inA, &inB}));
  // Searches skip inactive objects unless true is passed.
  B.SetActive(false);
  EXPECT_EQ(A.GetComponentInChildren<LateProbe>(), nullptr);
  EXPECT_EQ(A.GetComponentInChildren<LateProbe>(true), &inB);
  EXPECT_EQ(SceneTree::Find<LateProbe>(true), &inB);
}

TEST_F(LifeCycle, DeactivatingInAwakeSkipsOnEnable) {
  struct Shy : Probe {
    // Does not record itself, so an empty trace means that no enable, start or disable hook
    // followed.
    void Awake() override { Host().SetActive(false); }
  };
  EXPECT_FALSE(A.AddComponent<Shy>().IsRunning());
  FrameLoop::Step();
  EXPECT_EQ(TakeTrace(), "");
}

TEST_F(LifeCycle, ChildrenAddedDuringDestructionAreDestroyedToo) {
  SceneObject& guest = SceneObject::Create("guest");
  const Ref<Probe> probe = &guest.AddComponent<Probe>();
  // Moves one object and creates another below B while B is already being destroyed together with
  // A. Both must go in the same pass, and the moved one still gets its disable and destroy hooks.
  A.AddComponent<Probe>().OnHook = [&](std::string_view hook) {
    if (hook != "destroy") return;
    guest.SetParent(&B);
    SceneObject::Create("late", &B);
  };
  FrameLoop::Step();
  TakeTrace();
  A.Destroy();
  // Runs the destruction alone, without the updates of a full frame.
  SceneTree::DestroyPending();
  EXPECT_EQ(TakeTrace(), "a.disable a.destroy guest.disable guest.destroy ");
  EXPECT_FALSE(probe);
  FrameLoop::Step();  // must not send resize notifications to freed objects
}

}  // namespace Engine
