/*
 * Checks that a set of elements reports loaded once its zone exists, that a failed zone can be
 * tried again, and that home icons are reused between refreshes. Loading waits for a zone but does
 * not create it, so the tests call Create themselves and then step frames. The icon test reads a
 * row's children in order and turns them into a short text.
 */
#include "engine/scene/Scenes.h"
#include "framework/realm/RealmManager.h"
#include "parts/view/loading/IsLoadedElements.h"
#include "parts/view/widgets/HomeIconsManager.h"
#include "tests/framework/ui/ViewTest.h"

namespace Parts {
namespace {

class FeatureViewsTest : public ViewTest {};

class LoadingView : public Component {
 public:
  IsLoadedElements Elements;
};
TYPE(LoadingView, Component) {
  Field("Elements", &LoadingView::Elements);
}

TEST_F(FeatureViewsTest, LoadResolvesWhenAllElementsAreLoaded) {
  auto& view = Add<LoadingView>("view");
  // With no elements there is nothing to wait for, so the promise resolves at once.
  EXPECT_TRUE(view.Elements.Load().IsResolved());

  Scenes::Register("EmptyZone", [](SceneObject&) {});
  Add<RealmManager>("realm");
  auto& zone = Add<ZoneUI>("zone");
  Write(zone, "_zoneScene", "EmptyZone");
  auto& element = Add<IsLoadedElementZoneUI>("element");
  Refer(element, "_zoneUI", zone);
  // The list is reached through type information, and the reference is written into the view's own
  // Elements member.
  const MemberInfo& elements = *Type::Of<IsLoadedElements>().FindField("_elements");
  elements.Value->Refer(elements.In(&view.Elements), &element);

  const Promise<> loaded = view.Elements.Load();
  Wait(0.1);
  EXPECT_TRUE(loaded.IsPending());
  zone.Create();
  // A second Create before the first has finished must do no harm.
  zone.Create();
  FrameLoop::Step();
  ASSERT_TRUE(zone.IsCreated());
  // A created zone is not yet a loaded one: the promise stays pending for another frame and
  // resolves within the two after that.
  FrameLoop::Step();
  EXPECT_TRUE(loaded.IsPending());
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_TRUE(loaded.IsResolved());
  EXPECT_TRUE(view.Elements.Load().IsResolved());
}

TEST_F(FeatureViewsTest, LoadFailsWithItsZoneAndCanBeTriedAgain) {
  Add<RealmManager>("realm");
  auto& zone = Add<ZoneUI>("zone");
  Write(zone, "_zoneScene", "MissingZone");
  auto& element = Add<IsLoadedElementZoneUI>("element");
  Refer(element, "_zoneUI", zone);
  const Promise<> failed = element.Load();
  zone.Create();
  Wait(0.1);
  EXPECT_TRUE(failed.IsRejected());

  // The scene becomes known only now. The rejected promise stays rejected, so a new Load is needed
  // along with a new Create.
  Scenes::Register("MissingZone", [](SceneObject&) {});
  const Promise<> loaded = element.Load();
  zone.Create();
  Wait(0.2);
  EXPECT_TRUE(loaded.IsResolved());
}

class NumberIcon : public Component, public IHomeIcon<int> {
 public:
  // Keeps the callback so that a test can trigger a refresh from the icon itself.
  void Setup(const int& data, std::function<void()> refresh) override {
    Number = data;
    Refresh = std::move(refresh);
  }
  int Number = 0;
  std::function<void()> Refresh;
};
class NumberIcons : public HomeIconsManager<NumberIcon, int> {
 public:
  std::vector<int> Numbers;

 private:
  std::vector<int> GetData() const override { return Numbers; }
};
TYPE(NumberIcon, Component) {}
TYPE(NumberIcons, HomeIconsManagerBase) {}

TEST_F(FeatureViewsTest, HomeIconsAreReused) {
  SceneObject& row = SceneObject::Create("row", Root);
  auto& original = Add<NumberIcon>("icon", &row);
  original.Host().SetActive(false);
  SceneObject::Create("last", &row);
  auto& icons = Add<NumberIcons>("icons");
  Refer(icons, "_icon", original.Host());
  const auto show = [&](std::vector<int> numbers) {
    icons.Numbers = std::move(numbers);
    // At first the second child is the "last" object, so the manager refreshes directly. Later it
    // is an icon, and the refresh goes through the callback that icon was given.
    row.Children()[1]->GetComponent<NumberIcon>() == nullptr ? icons.Refresh()
                                                             : row.Children()[1]->GetComponent<NumberIcon>()->Refresh();
    std::string shown;
    for (const auto& child : row.Children()) {
      const auto* icon = child->GetComponent<NumberIcon>();
      if (icon == nullptr) {
        shown += "|";
      } else {
        shown += child->IsActive() ? std::to_string(icon->Number) : ".";
      }
    }
    return shown;
  };
  // The dot is the inactive original, which serves as the pattern and stays first; new icons go
  // between it and the last child.
  EXPECT_EQ(show({1, 2, 3}), ".123|");
  // Surplus icons are hidden, not removed, so four numbers afterwards need just one new icon.
  EXPECT_EQ(show({4}), ".4..|");
  EXPECT_EQ(show({5, 6, 7, 8}), ".5678|");
}

}  // namespace
}  // namespace Parts
