/*
 * Steps a small 3D world and checks contacts, movement and its projection onto the canvas.
 * Colliders made by the fixture write their enter and exit events to a shared log, and Run
 * advances a number of fixed steps and hands that log over, so a test compares who met whom and in
 * which order. Fields without a setter in use here are set through the type tables, as a template
 * would. The last test reads pixels back to see which object was drawn on top.
 */
#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "engine/space/SpaceBody.h"
#include "engine/space/SpaceTransform.h"
#include "engine/space/SpaceView.h"
#include "engine/space/SpaceWorld.h"
#include "tests/engine/ui/UiTest.h"

namespace Engine {

namespace {

class SpaceTest : public UiTest {
 protected:
  SpaceTest() { Root->AddComponent<SpaceWorld>(); }

  // Goes through the field's parser and then notifies the component, since writing to the member
  // alone tells it nothing. The ASSERT macros return from the function on failure, which is why it
  // is void.
  template <class T>
  static void Set(T& component, const char* field, const char* value) {
    const MemberInfo* member = Type::Of<T>().FindField(field);
    ASSERT_NE(member, nullptr) << field;
    ASSERT_TRUE(member->Value->Parse(value, member->In(static_cast<void*>(&component)))) << field;
    component.NotifyFieldsChanged();
  }

  SpaceTransform& AddPlace(const std::string& name, Vector3 position, SceneObject* parent = nullptr) {
    auto& place = SceneObject::Create(name, parent == nullptr ? Root : parent).AddComponent<SpaceTransform>();
    place.SetPosition(position);
    return place;
  }

  // Logs the contacts of a collider.
  template <class T>
  T& AddCollider(const std::string& name, Vector3 position, int layer, std::uint32_t mask) {
    auto& collider = AddPlace(name, position).Host().AddComponent<T>();
    collider.SetLayer(layer);
    collider.SetMask(mask);
    collider.Entered.Add(Root, [this, name](const Ref<Collider>& other) { Log += name + ">" + NameOf(other) + " "; });
    collider.Exited.Add(Root, [this, name](const Ref<Collider>& other) { Log += name + "<" + NameOf(other) + " "; });
    return collider;
  }
  static std::string NameOf(const Ref<Collider>& collider) { return collider ? collider->Host().Name() : "gone"; }

  // Each frame lasts exactly one world step. The log is emptied on return, so the next call
  // reports new events alone.
  std::string Run(int steps) {
    for (int i = 0; i < steps; ++i) FrameLoop::Step(SpaceWorld::StepSeconds);
    return std::exchange(Log, {});
  }

  std::string Log;
};

class StepCounter : public SteppedComponent {
 public:
  void Step(float /*seconds*/) override { ++Steps; }
  // Static, so the count can still be read after the component has been destroyed.
  static inline int Steps = 0;
};
TYPE(StepCounter, SteppedComponent) {}

constexpr std::uint32_t Layer(int number) {
  return 1u << number;
}

TEST_F(SpaceTest, ReportsEachContactOnceInAFixedOrder) {
  // The gate's mask has the bit of layer 24, while the spheres have mask 0. Hence the gate alone
  // logs contacts, and it names the spheres in the order in which they were added.
  AddCollider<BoxCollider>("gate", {0, 0, 5}, 1, Layer(24));
  AddCollider<SphereCollider>("far", {0.4f, 0, 0}, 24, 0);
  AddCollider<SphereCollider>("near", {-0.4f, 0, 0}, 24, 0);
  EXPECT_EQ(Run(2), "");

  SpaceTransform& far = *Root->Find("far")->GetComponent<SpaceTransform>();
  SpaceTransform& near = *Root->Find("near")->GetComponent<SpaceTransform>();
  far.SetPosition({0.4f, 0, 4.2f});
  near.SetPosition({-0.4f, 0, 4.2f});
  EXPECT_EQ(Run(3), "gate>far gate>near ");  // the two do not ask for each other
  far.SetPosition({0.4f, 0, 7});
  EXPECT_EQ(Run(3), "gate<far ");
  near.Host().Destroy();
  // The listener gets an empty reference for a collider that was destroyed, which NameOf writes as
  // "gone".
  EXPECT_EQ(Run(3), "gate<gone ");
}

TEST_F(SpaceTest, TouchesOnlyWhatItsShapeReaches) {
  AddCollider<SphereCollider>("ball", {}, 1, Layer(2));
  const auto& corner = AddCollider<SphereCollider>("corner", {0.75f, 0, 0.75f}, 2, 0);  // 1.06 away, both radii are 0.5
  EXPECT_EQ(Run(2), "");
  // The corner of the bounds is at 0.75 - 0.5 = 0.25, inside the ball's own bounds, although the
  // spheres do not touch. At 0.7 the distance falls to 0.99, below the sum of the radii.
  EXPECT_EQ(corner.ClosestPointOnBounds({}), Vector3(0.25f, 0, 0.25f));
  SpaceTransform::Of(corner.Host())->SetPosition({0.7f, 0, 0.7f});
  EXPECT_EQ(Run(2), "ball>corner ");
}

TEST_F(SpaceTest, FastBodiesHitEverythingOnTheirWayInOrder) {
  AddCollider<BoxCollider>("second", {0, 0, 8}, 1, Layer(3));
  AddCollider<BoxCollider>("first", {0, 0, 5}, 1, Layer(3));
  AddCollider<BoxCollider>("beside", {3, 0, 6}, 1, Layer(3));
  AddCollider<SphereCollider>("shot", {}, 3, 0);
  auto& body = Root->Find("shot")->AddComponent<SpaceBody>();
  body.SetVelocity({0, 0, 900});  // 15 in a step
  // Without sweeping, a step of 15 could jump from 0 past the boxes at 5 and 8. The box at x = 3
  // lies beside the path and must stay out of the log.
  body.SetSwept(true);
  Root->Find("shot")->GetComponent<SphereCollider>()->NotifyFieldsChanged();
  EXPECT_EQ(Run(1), "first>shot second>shot ");
  EXPECT_EQ(Run(2), "second<shot first<shot ");  // in the order in which they were added
}

TEST_F(SpaceTest, AListenerMayRemoveWhatWasTouchedLater) {
  AddCollider<BoxCollider>("one", {0, 0, 0}, 1, Layer(3));
  AddCollider<BoxCollider>("two", {0, 0, 0}, 1, Layer(3));
  auto& coin = AddCollider<SphereCollider>("coin", {0, 0, 0}, 3, 0);
  // The coin is switched off while the contacts of the same step are being reported, so "two" must
  // no longer report it. The object still exists, so the exit carries its name.
  Root->Find("one")->GetComponent<BoxCollider>()->Entered.Add(Root, [&coin] { coin.Host().SetActive(false); });
  EXPECT_EQ(Run(1), "one>coin ");
  EXPECT_EQ(Run(2), "one<coin ");
}

TEST_F(SpaceTest, StepsDoNotDependOnTheFrameRate) {
  const auto distanceAfterASecond = [&](int framesPerSecond) {
    auto& place = AddPlace("runner", {});
    place.Host().AddComponent<SpaceBody>().SetVelocity({0, 0, 3});
    // Starts counting from zero again, so that time left over from the previous rate does not add
    // a step.
    Root->GetComponent<SpaceWorld>()->RestartClock();
    for (int i = 0; i < framesPerSecond; ++i) FrameLoop::Step(1.0 / framesPerSecond);
    const float distance = place.Position().Z;
    place.Host().Destroy();
    return distance;
  };
  const float expected = distanceAfterASecond(60);
  EXPECT_NEAR(expected, 3, 1e-4f);
  // Exact equality is intended: the world must take the same fixed steps at any of these rates, so
  // even the rounding is the same.
  for (const int rate : {4, 24, 30, 59, 90, 144}) EXPECT_EQ(distanceAfterASecond(rate), expected) << rate;
}

TEST_F(SpaceTest, AWorldStopsAsSoonAsItIsDestroyed) {
  SceneObject& scene = SceneObject::Create("scene", Root);
  scene.AddComponent<SpaceWorld>();
  SceneObject::Create("thing", &scene).AddComponent<StepCounter>();
  Run(1);
  // The outer world of the fixture is running too, so a count of 1 shows that nested content is
  // stepped once and not by both.
  EXPECT_EQ(std::exchange(StepCounter::Steps, 0), 1);
  scene.Destroy();
  Run(2);
  EXPECT_EQ(StepCounter::Steps, 0);
}

TEST_F(SpaceTest, ShowsThingsInPerspectiveAndDrawsTheNearestLast) {
  // Created inactive, so the view has its camera and its settings before it wakes.
  SceneObject& world = SceneObject::Create("world", Root, false);
  auto& camera = AddPlace("camera", {0, 0, -10});
  auto& view = world.AddComponent<SpaceView>();
  const MemberInfo* field = Type::Of<SpaceView>().FindField("camera");
  // A reference cannot be parsed from text here, so it is set through the field's own Refer.
  field->Value->Refer(field->In(&view), &camera);
  Set(view, "focalLength", "100");
  Set(view, "pixelsPerUnit", "10");
  const auto addBox = [&](const char* name, Vector3 position, const Color& tint) -> SceneObject& {
    SceneObject& object = AddPlace(name, position, &world).Host();
    object.Rect().SetSize({20, 20});
    object.AddComponent<Image>().SetTint(tint);
    return object;
  };
  SceneObject& near = addBox("near", {0, 0, 0}, Red);
  SceneObject& far = addBox("far", {1, 0, 10}, Green);
  SceneObject& behind = addBox("behind", {0, 0, -11}, Blue);
  world.SetActive(true);
  FrameLoop::Step();

  // The centre of the 100 x 200 screen is (50, 100).
  EXPECT_EQ(near.Rect().WorldPosition(), Vector2(50, 100));
  EXPECT_EQ(near.Rect().Scale(), Vector2(1, 1));  // 10 units of the canvas at this distance
  // The far box is 20 units from the camera: 100 / 20 = 5 canvas units for each unit of space,
  // which moves it from 50 to 55 and, against 10 pixels per unit, halves its size.
  EXPECT_EQ(far.Rect().WorldPosition(), Vector2(55, 100));
  EXPECT_EQ(far.Rect().Scale(), Vector2(0.5f, 0.5f));
  EXPECT_LT(behind.Rect().WorldPosition().X, -1000);
  // The near box covers x from 40 to 60 and the far one from 50 to 60, so both include 52 and the
  // drawing order decides the colour.
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 52, 100), Red);

  // At a distance of 9 this box is now closer than the one at 10.
  far.GetComponent<SpaceTransform>()->SetPosition({0, 0, -1});
  FrameLoop::Step();
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 52, 100), Green);
}

}  // namespace

}  // namespace Engine
