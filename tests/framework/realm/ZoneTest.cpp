/*
 * Tests views that share one scene: it loads when a view becomes active, shows while at least one
 * view is active and unloads after the last one is destroyed. Loads finish on a later frame, so
 * the tests move on with FrameLoop::Step and compare the state before and after it. The last two
 * tests cover a label that follows an object in the scene and a camera that follows a marker.
 */
#include "engine/scene/Scenes.h"
#include "framework/realm/RealmManager.h"
#include "framework/realm/WorldFollowers.h"
#include "framework/ui/camera/SceneCamera.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {
namespace {

class ZoneTest : public ViewTest {
 protected:
  ZoneTest() {
    Scenes::Register("Meadow", [](SceneObject& root) {
      SceneObject& camera = SceneObject::Create("camera", &root);
      camera.SetTag("main_zone_camera");
      camera.AddComponent<SceneCamera>();
      SceneObject::Create("tree", &root).Rect().SetAnchoredPosition({30, 70});
      // Inactive from the start, so it must be missing from the names even while the scene is
      // shown. Showing the scene may not switch on what was off.
      SceneObject::Create("secret", &root, false);
    });
  }

  ZoneUI& NewView(std::string_view scene = "Meadow") {
    // Stays inactive until the scene's name is written, because activation alone makes the view
    // load its scene, without a call to Create.
    SceneObject& object = SceneObject::Create("view", Root, false);
    auto& view = object.AddComponent<ZoneUI>();
    Write(view, "_zoneScene", scene);
    object.SetActive(true);
    return view;
  }
  // Lists the active root objects.
  static std::string Shown() {
    // Lets pending loads and changes of visibility take effect first. The result tells a scene
    // that is loaded but hidden, "", from one that is "unloaded".
    FrameLoop::Step();
    const SceneObject* scene = Scenes::Find("Meadow");
    if (scene == nullptr) return "unloaded";
    std::string names;
    for (const auto& root : scene->Children()) names += root->IsActive() ? root->Name() + " " : "";
    return names;
  }

  RealmManager& Realm = Add<RealmManager>("realm");
};

TEST_F(ZoneTest, CallsBackEveryoneWhoAskedDuringOrAfterTheLoad) {
  ZoneUI& view = NewView();
  std::vector<SceneObject*> results;
  const auto note = [&](SceneObject* scene) { results.push_back(scene); };
  view.Create(note);
  view.Create(note);
  EXPECT_FALSE(view.IsCreated());
  FrameLoop::Step();
  EXPECT_TRUE(view.IsCreated());
  // The load is over, so this callback has to come at once: no frame passes before the three
  // results are compared.
  view.Create(note);
  ASSERT_TRUE(Scenes::IsLoaded("Meadow"));
  EXPECT_EQ(results, std::vector<SceneObject*>(3, Scenes::Find("Meadow")));
}

TEST_F(ZoneTest, AFailedLoadCallsBackWithNull) {
  for (const std::string_view scene : {"Nowhere", ""}) {
    ZoneUI& view = NewView(scene);
    std::vector<SceneObject*> results;
    view.Create([&](SceneObject* loaded) { results.push_back(loaded); });
    FrameLoop::Step();
    // Exactly one call with null, so a caller that waits for the scene is not left without an
    // answer.
    EXPECT_EQ(results, std::vector<SceneObject*>{nullptr}) << scene;
    EXPECT_FALSE(view.IsCreated());
  }
}

TEST_F(ZoneTest, IsVisibleWhileAnyViewIsActiveAndLoadedWhileAnyExists) {
  SceneObject& first = NewView().Host();
  SceneObject& second = NewView().Host();
  EXPECT_EQ(Shown(), "camera tree ");
  first.SetActive(false);
  EXPECT_EQ(Shown(), "camera tree ");
  EXPECT_NE(Realm.GetCameraForCurrentZone(), nullptr);

  // The remaining view is inactive, so the scene stays loaded but hidden, and the zone has no
  // camera to offer.
  second.Destroy();
  EXPECT_EQ(Shown(), "");
  EXPECT_EQ(Realm.GetCameraForCurrentZone(), nullptr);
  first.SetActive(true);
  EXPECT_EQ(Shown(), "camera tree ");
  first.Destroy();
  EXPECT_EQ(Shown(), "unloaded");
  NewView();
  EXPECT_EQ(Shown(), "camera tree ");
}

TEST_F(ZoneTest, NothingStaysLoadedIfTheViewIsDestroyedDuringTheLoad) {
  NewView().Host().Destroy();
  // Destroy only marks the object. This removes it before the next frame can finish the load.
  SceneTree::DestroyPending();
  FrameLoop::Step();
  EXPECT_EQ(Shown(), "unloaded");
}

TEST_F(ZoneTest, AViewThatIsDestroyedDuringASharedLoadIsNotCalledBack) {
  ZoneUI& closed = NewView();
  std::string calls;
  closed.Create([&](SceneObject*) { calls += "closed "; });
  // Joins the load that the first view started. Destroying that view must cancel its callback
  // alone, not the load.
  NewView().Create([&](SceneObject*) { calls += "open"; });
  closed.Host().Destroy();
  SceneTree::DestroyPending();
  EXPECT_EQ(Shown(), "camera tree ");
  EXPECT_EQ(calls, "open");
}

TEST_F(ZoneTest, AnElementFollowsItsTargetOnlyWhileTheZoneIsVisible) {
  SceneObject& view = NewView().Host();
  FrameLoop::Step();
  RectTransform& tree = Scenes::Find("Meadow")->Find("tree")->Rect();
  auto& label = Add<UIFollowWorldTarget>("label");
  label.SetTarget(Scenes::Find("Meadow")->Find("tree"));
  const auto isOverTree = [&] {
    FrameLoop::Step();
    return label.Host().Rect().WorldPosition() == tree.WorldPosition();
  };
  EXPECT_TRUE(isOverTree());
  view.SetActive(false);
  // Moves the tree while the scene is hidden. The label must stay behind, then catch up once the
  // view is active again.
  tree.SetAnchoredPosition({90, 10});
  EXPECT_FALSE(isOverTree());
  view.SetActive(true);
  EXPECT_TRUE(isOverTree());
}

TEST_F(ZoneTest, TheCameraMovesWithTheMarkerAndFindsAnotherWhenItIsGone) {
  SceneObject& marker = Add<ZoneLocationUITarget>("marker").Host();
  auto& camera = Add<SceneCamera>("camera");
  camera.SetPosition({5, 0, 0});
  Write(camera.Host().AddComponent<ZoneCameraFollowUI>(), "_ratio", "0.5");
  marker.Rect().SetAnchoredPosition({100, 0});
  FrameLoop::Step();
  // The camera keeps its own starting point and adds half of the marker's movement: 5 + 0.5 * 100
  // = 55.
  EXPECT_FLOAT_EQ(camera.Position().X, 55);

  marker.Destroy();
  FrameLoop::Step();
  SceneObject& next = Add<ZoneLocationUITarget>("next").Host();
  // Gives the camera a frame to find the new marker before it moves. From then on its movement
  // adds to where the camera was left: 55 + 0.5 * -20 = 45.
  FrameLoop::Step();
  next.Rect().SetAnchoredPosition({-20, 0});
  FrameLoop::Step();
  EXPECT_FLOAT_EQ(camera.Position().X, 45);
}

}  // namespace
}  // namespace Halvik
