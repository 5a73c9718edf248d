/*
 * Checks the helpers that views share: rectangle geometry, easing curves, object pools,
 * instantiation and persistent settings. The geometry tests place boxes around the middle of a
 * canvas 400 wide and 800 high, whose world coordinates start at the lower left corner. Expected
 * positions follow from that, so another canvas size would change them.
 */
#include "engine/app/Application.h"
#include "framework/ui/base/PersistentSetting.h"
#include "framework/ui/base/PrefabsPools.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TweenEasing.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {

using namespace RectTransformExtensions;

class ViewHelpersTest : public ViewTest {
 protected:
  SceneObject& Box(Vector2 position, Vector2 size) {
    SceneObject& box = SceneObject::Create("box", Root);
    box.Rect().SetSize(size);
    box.Rect().SetAnchoredPosition(position);
    return box;
  }
};

TEST_F(ViewHelpersTest, TouchingEdgesDoNotOverlap) {
  SceneObject& box = Box({0, 0}, {100, 100});
  // Both boxes are 100 wide, so centers 100 apart make the edges meet at 50. One unit less is
  // already an overlap.
  EXPECT_FALSE(Overlaps(box, Box({100, 0}, {100, 100})));
  EXPECT_TRUE(Overlaps(box, Box({99, 0}, {100, 100})));
  // This box spans -50 to 30 and touches the left and lower edges, which count as inside. The next
  // one spans -30 to 50, and the right edge does not.
  EXPECT_TRUE(Contains(box, Box({-10, -10}, {80, 80})));
  EXPECT_FALSE(Contains(box, Box({10, 0}, {80, 80})));  // ends at the right edge
  SceneObject& mirrored = Box({50, 0}, {100, 100});
  mirrored.Rect().SetScale(Vector2{-1, 1});
  EXPECT_FALSE(Overlaps(box, mirrored));
  // A negative scale turns the rectangle inside out; the last argument makes the test accept it.
  EXPECT_TRUE(Overlaps(box, mirrored, true));
}

TEST_F(ViewHelpersTest, RealRectSizeUsesTheParentsFullBounds) {
  SceneObject& parent = Box({0, 0}, {100, 100});
  SceneObject& wide = SceneObject::Create("wide", &parent);
  wide.Rect().SetSize({300, 50});
  SceneObject& stretched = SceneObject::Create("stretched", &parent);
  stretched.Rect().SetAnchors({0, 0}, {1, 0});
  stretched.Rect().SetSizeDelta({-20, 30});
  // The width is the parent's bounds including its children, 300 because of the wide child, plus
  // the size delta of -20. The parent's own width of 100 would give 80.
  EXPECT_EQ(GetRealRectSize(stretched), Vector2(280, 30));
  EXPECT_EQ(GetRealRectSize(wide), Vector2(300, 50));
}

TEST_F(ViewHelpersTest, MovesAnElementJustInsideTheScreen) {
  SceneObject& tip = Box({0, 0}, {100, 60});
  std::optional<Vector2> home = Vector2(10, 0);
  EXPECT_EQ(KeepDynamicRectInScreen(tip, home), ModifiedAxis::None);
  EXPECT_EQ(tip.Rect().AnchoredPosition(), Vector2(10, 0));
  // The center would be at 10 and 795 in world units, so the box would reach from -40 on the left
  // to 825 at the top. It is pushed to 0 and 740, where its top edge is exactly 800.
  home = Vector2(-190, 395);
  EXPECT_EQ(KeepDynamicRectInScreen(tip, home), ModifiedAxis::Both);
  EXPECT_EQ(WorldRect(tip), (Rect{0, 740, 100, 60}));

  SceneObject& badge = Box({190, 0}, {100, 60});
  badge.Rect().SetPivot({0, 0});
  // Both start empty, and the first call remembers the original place in them. They must be passed
  // again so that the second call can go back.
  std::optional<Vector2> place, halfSize;
  // With its pivot at the left edge the badge would span 390 to 490, so it moves 90 to the left.
  EXPECT_EQ(KeepStaticRectInScreen(badge, place, halfSize), ModifiedAxis::Horizontal);
  EXPECT_EQ(WorldRect(badge).Right(), 400);
  EXPECT_EQ(KeepStaticRectInScreen(badge, place, halfSize, &Box({0, 0}, {800, 800})), ModifiedAxis::None);
  EXPECT_EQ(badge.Rect().AnchoredPosition(), Vector2(190, 0)) << "back at its original position";
}

TEST_F(ViewHelpersTest, EasingsFollowTheirRate) {
  // EaseIn raises the time to the rate, 0.5 squared being 0.25; EaseOut uses the inverse exponent,
  // 0.5 to the power of 1.25. Elastic and back curves may leave the range from 0 to 1. A rate of 0
  // for EaseOut and an unknown type both give 1, and a curve type without a curve is linear.
  const struct {
    EasingType Method;
    float Rate;
    float Time;
    float Expected;
  } cases[] = {
      {EasingType::EaseIn, 2, 0.5f, 0.25f},
      {EasingType::EaseOut, 0.8f, 0.5f, 0.42044821f},
      {EasingType::EaseOut, 0, 0.3f, 1},
      {EasingType::EaseInOut, 2, 0.75f, 0.875f},
      {EasingType::ElasticInOut, 0, 0.999f, 1},
      {EasingType::BounceOut, 1, 0.5f, 0.765625f},
      {EasingType::ElasticIn, 0.4f, 0.8f, -0.25f},
      {EasingType::ElasticOut, 0.4f, 0.2f, 1.25f},
      {EasingType::BounceIn, 1, 0.5f, 0.234375f},
      {EasingType::BounceInOut, 1, 0.75f, 0.8828125f},
      {EasingType::BackIn, 1, 0.5f, -0.0876975f},
      {EasingType::BackOut, 1, 0.5f, 1.0876975f},
      {EasingType::BackInOut, 1, 0.25f, -0.0996818f},
      {EasingType::SineIn, 1, 1, 1},
      {EasingType::SineOut, 1, 0.5f, 0.7071068f},
      {EasingType::SineInOut, 1, 0.25f, 0.1464466f},
      {EasingType::ExponentialOut, 10, 0.5f, 0.96875f},
      {static_cast<EasingType>(20), 1, 0.3f, 1},
      {EasingType::ExponentialIn, 10, 0.5f, 0.03125f},
      {EasingType::ExponentialInOut, 10, 0.5f, 0.5f},
      {EasingType::AnimationCurve, 1, 0.3f, 0.3f},
  };
  for (const auto& row : cases) {
    EXPECT_NEAR(TweenEasing::CreateSimple(row.Method, row.Rate).EasedValue(row.Time), row.Expected, 1e-3f)
        << static_cast<int>(row.Method);
  }
}

TEST_F(ViewHelpersTest, PoolsReuseInstances) {
  PrefabsPools pools;
  SceneObject& bullet = SceneObject::Create("bullet");
  const auto pool = pools.GetOrInstantiatePool(&bullet, Root, "bullets");
  // Pools are found by template alone; a different parent or name does not make a second one.
  EXPECT_EQ(pools.GetOrInstantiatePool(&bullet, nullptr, "others"), pool);

  pool->WarmUp(2);
  EXPECT_EQ(Root->Children().size(), 2u);
  SceneObject* first = pool->GetOrCreate(nullptr);
  EXPECT_FALSE(first->IsActive());
  SceneObject& field = SceneObject::Create("field", Root);
  pool->Return(first);
  // The other warmed-up instance is idle too, so this shows that the instance returned last is
  // handed out first.
  EXPECT_EQ(pool->GetOrCreate(&field), first);
  EXPECT_EQ(first->Parent(), &field);

  first->Destroy();  // destroyed outside the pool
  // The pool must not hand out a destroyed instance. One of the two warmed-up objects is left for
  // second, so third has to be created.
  pool->Return(first);
  FrameLoop::Step();
  SceneObject* second = pool->GetOrCreate(&field);
  SceneObject* third = pool->GetOrCreate(&field);
  EXPECT_TRUE(third->IsActive());  // new instances are active like the template
  pool->DestroyPool();
  EXPECT_TRUE(second->IsDestroyed() && third->IsDestroyed());
  const auto next = pools.GetOrInstantiatePool(&bullet, Root, "bullets");
  EXPECT_NE(next, pool);
  // By now the template belongs to the new pool. Destroying the old one again must not remove that
  // registration.
  pool->DestroyPool();  // called again by another user of the pool
  EXPECT_EQ(pools.GetOrInstantiatePool(&bullet, Root, "bullets"), next);
}

TEST_F(ViewHelpersTest, ResourceManagerRaisesInstantiateEvents) {
  struct Observer : Tracked {
    void Before(const std::string& name) {
      Received += "before " + name + " " + std::to_string(Parent->Children().size());
    }
    void After(const std::string& name) {
      Received += " after " + name + " " + std::to_string(Parent->Children().size());
    }
    SceneObject* Parent = nullptr;
    std::string Received;
  } observer;
  observer.Parent = Root;
  ResourceManager::GetInstance().BeforeInstantiate().Subscribe(&observer, &Observer::Before);
  ResourceManager::GetInstance().AfterInstantiate().Subscribe(&observer, &Observer::After);
  ResourceManager::Instantiate(SceneObject::Create("row"), Root);
  // The template has no parent and is not counted: Root has no children before the copy is made
  // and one after.
  EXPECT_EQ(observer.Received, "before row 0 after row 1");
}

TEST_F(ViewHelpersTest, InstantiateCanKeepTheWorldPosition) {
  const Label& original = Box({10, 20}, {50, 50}).AddComponent<Label>();
  SceneObject& parent = Box({100, 0}, {50, 50});
  const auto placeOf = [](const Label& label) { return label.Host().Rect().WorldPosition(); };
  // By default the copy keeps its local position, so it moves along with the parent, 100 to the
  // right. With the flag it stays where the original is.
  EXPECT_EQ(placeOf(ResourceManager::Instantiate(original, &parent)), placeOf(original) + Vector2(100, 0));
  EXPECT_EQ(placeOf(ResourceManager::Instantiate(original, &parent, true)), placeOf(original));
}

TEST_F(ViewHelpersTest, SettingsPersistAcrossInstances) {
  Application::Start({.DataFolder = Folder.Path()});
  Preferences::DeleteAll();
  PersistentSetting<int> setting("volume", 7);
  // The value equals the default, so nothing is written.
  setting.SetValue(7);
  EXPECT_FALSE(Preferences::Has("halvik_utils_volume"));
  setting.SetValue(3);
  EXPECT_EQ(Preferences::GetText("halvik_utils_volume"), R"({"Value":3})");
  // A second instance reads the stored 3 and not its default of 7.
  EXPECT_EQ(PersistentSetting<int>("volume", 7).Value(), 3);
}

}  // namespace Halvik
