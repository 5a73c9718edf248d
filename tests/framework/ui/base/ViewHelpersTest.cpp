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

TEST_F(ViewHelpersTest, CommonEdgesAreNoOverlap) {
  SceneObject& box = Box({0, 0}, {100, 100});
  EXPECT_FALSE(Overlaps(box, Box({100, 0}, {100, 100})));
  EXPECT_TRUE(Overlaps(box, Box({99, 0}, {100, 100})));
  EXPECT_TRUE(Contains(box, Box({-10, -10}, {80, 80})));
  EXPECT_FALSE(Contains(box, Box({10, 0}, {80, 80})));  // ends at the right edge
  SceneObject& mirrored = Box({50, 0}, {100, 100});
  mirrored.Rect().SetScale(Vector2{-1, 1});
  EXPECT_FALSE(Overlaps(box, mirrored));
  EXPECT_TRUE(Overlaps(box, mirrored, true));
}

TEST_F(ViewHelpersTest, StretchedElementsAreMeasuredByAllThatTheirParentHolds) {
  SceneObject& parent = Box({0, 0}, {100, 100});
  SceneObject& wide = SceneObject::Create("wide", &parent);
  wide.Rect().SetSize({300, 50});
  SceneObject& stretched = SceneObject::Create("stretched", &parent);
  stretched.Rect().SetAnchors({0, 0}, {1, 0});
  stretched.Rect().SetSizeDelta({-20, 30});
  EXPECT_EQ(GetRealRectSize(stretched), Vector2(280, 30));
  EXPECT_EQ(GetRealRectSize(wide), Vector2(300, 50));
}

TEST_F(ViewHelpersTest, AnElementIsMovedNoFurtherThanIntoTheScreen) {
  SceneObject& tip = Box({0, 0}, {100, 60});
  EXPECT_EQ(KeepDynamicRectInScreen(tip, {10, 0}), ModifiedAxis::None);
  EXPECT_EQ(tip.Rect().AnchoredPosition(), Vector2(10, 0));
  EXPECT_EQ(KeepDynamicRectInScreen(tip, {-190, 395}), ModifiedAxis::Both);
  EXPECT_EQ(WorldRect(tip), (Rect{0, 740, 100, 60}));
}

TEST_F(ViewHelpersTest, EasingsFollowTheirRate) {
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
      {EasingType::SineIn, 1, 1, 1},
      {EasingType::ExponentialIn, 10, 0.5f, 0.03125f},
      {EasingType::ExponentialInOut, 10, 0.5f, 0.5f},
      {EasingType::AnimationCurve, 1, 0.3f, 0.3f},
  };
  for (const auto& row : cases) {
    EXPECT_NEAR(TweenEasing::CreateSimple(row.Method, row.Rate).EasedValue(row.Time), row.Expected, 1e-3f)
        << static_cast<int>(row.Method);
  }
}

TEST_F(ViewHelpersTest, PoolsUseCopiesAgain) {
  PrefabsPools pools;
  SceneObject& bullet = SceneObject::Create("bullet");
  const auto pool = pools.GetOrInstantiatePool(&bullet, Root, "bullets");
  EXPECT_EQ(pools.GetOrInstantiatePool(&bullet, nullptr, "others"), pool);

  pool->WarmUp(2);
  EXPECT_EQ(Root->Children().size(), 2u);
  SceneObject* first = pool->GetOrCreate(nullptr);
  EXPECT_FALSE(first->IsActive());
  SceneObject& field = SceneObject::Create("field", Root);
  pool->Return(first);
  EXPECT_EQ(pool->GetOrCreate(&field), first);
  EXPECT_EQ(first->Parent(), &field);

  first->Destroy();  // by somebody else
  pool->Return(first);
  FrameLoop::Step();
  SceneObject* second = pool->GetOrCreate(&field);
  SceneObject* third = pool->GetOrCreate(&field);
  EXPECT_TRUE(third->IsActive());  // new ones are as the template is
  pool->DestroyPool();
  EXPECT_TRUE(second->IsDestroyed() && third->IsDestroyed());
  EXPECT_NE(pools.GetOrInstantiatePool(&bullet, Root, "bullets"), pool);
}

TEST_F(ViewHelpersTest, ResourceManagerTellsOfEachCopy) {
  struct Observer : Tracked {
    void Before(const std::string& name) {
      Heard += "before " + name + " " + std::to_string(Parent->Children().size());
    }
    void After(const std::string& name) { Heard += " after " + name + " " + std::to_string(Parent->Children().size()); }
    SceneObject* Parent = nullptr;
    std::string Heard;
  } observer;
  observer.Parent = Root;
  ResourceManager::GetInstance().BeforeInstantiate().Subscribe(&observer, &Observer::Before);
  ResourceManager::GetInstance().AfterInstantiate().Subscribe(&observer, &Observer::After);
  ResourceManager::Instantiate(SceneObject::Create("row"), Root);
  EXPECT_EQ(observer.Heard, "before row 0 after row 1");
}

TEST_F(ViewHelpersTest, SettingsOutliveTheirOwner) {
  Application::Start({.DataFolder = Folder.Path()});
  Preferences::DeleteAll();
  PersistentSetting<int> setting("volume", 7);
  setting.SetValue(7);
  EXPECT_FALSE(Preferences::Has("halvik_utils_volume"));
  setting.SetValue(3);
  EXPECT_EQ(Preferences::GetText("halvik_utils_volume"), R"({"Value":3})");
  EXPECT_EQ(PersistentSetting<int>("volume", 7).Value(), 3);
}

}  // namespace Halvik
