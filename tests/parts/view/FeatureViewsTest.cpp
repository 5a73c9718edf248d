#include "framework/assets/IAssetImage.h"
#include "framework/realm/IZoneUI.h"
#include "framework/ui/switches/MultiSwitchSceneObjectActive.h"
#include "parts/view/loading/AssetImageLoader.h"
#include "parts/view/loading/IsLoadedElements.h"
#include "parts/view/widgets/HomeIconsManager.h"
#include "tests/framework/ui/ViewTest.h"

namespace Parts {
namespace {

// An image whose loads are completed manually by the test.
class SlowImage : public Component, public IAssetImage {
 public:
  void LoadAssetAsync(std::uint64_t fileId, OnLoaded onLoaded) override {
    Asked += std::to_string(fileId) + " ";
    Waiting.push_back(std::move(onLoaded));
  }
  std::string Asked;
  std::vector<OnLoaded> Waiting;
};
TYPE(SlowImage, Component) {}

class FeatureViewsTest : public ViewTest {};

TEST_F(FeatureViewsTest, ImageLoaderResolvesWhenTheFileLoads) {
  auto& image = Add<SlowImage>("image");
  auto& loader = Add<AssetImageLoader>("loader");
  EXPECT_TRUE(loader.Setup(3).IsResolved()) << "there is no image to wait for";
  Refer(loader, "_image", image.Host());

  const Promise<> first = loader.Setup(7);
  const Promise<> second = loader.Setup(8);
  EXPECT_TRUE(first.IsResolved()) << "a superseded request resolves";
  image.Waiting[0](nullptr);
  EXPECT_TRUE(second.IsPending());
  image.Waiting[1](nullptr);
  EXPECT_TRUE(second.IsResolved());

  EXPECT_TRUE(loader.SetupDefault().IsPending()) << "without a default image, id 0 is loaded normally";
  auto& picture = Add<MultiSwitchSceneObjectActive>("switch");
  Refer(loader, "_defaultImage", picture);
  EXPECT_TRUE(loader.SetupDefault().IsResolved());
  EXPECT_EQ(picture.State(), 1);
  loader.Setup(9);
  EXPECT_EQ(picture.State(), 0);
  EXPECT_EQ(image.Asked, "7 8 0 9 ");
}

class TestZone : public Component, public IZoneUI {
 public:
  void Create(std::function<void(SceneObject*)> onFinished) override { onFinished(nullptr); }
  bool IsCreated() const override { return IsThere; }
  IWeakObservable<>& Created() override { return CreatedEvent; }
  bool IsThere = false;
  WeakEvent<> CreatedEvent;
};
TYPE(TestZone, Component) {}

class LoadingView : public Component {
 public:
  IsLoadedElements Elements;
};
TYPE(LoadingView, Component) {
  Field("Elements", &LoadingView::Elements);
}

TEST_F(FeatureViewsTest, LoadResolvesWhenAllElementsAreLoaded) {
  auto& view = Add<LoadingView>("view");
  EXPECT_TRUE(view.Elements.Load().IsResolved());

  auto& zone = Add<TestZone>("zone");
  auto& element = Add<IsLoadedElementZoneUI>("element");
  Refer(element, "_zoneUI", zone.Host());
  const MemberInfo& elements = *Type::Of<IsLoadedElements>().FindField("_elements");
  elements.Value->Refer(elements.In(&view.Elements), &element);

  const Promise<> loaded = view.Elements.Load();
  Wait(0.1);
  EXPECT_TRUE(loaded.IsPending());
  zone.CreatedEvent.Raise();
  zone.CreatedEvent.Raise();
  FrameLoop::Step();
  EXPECT_TRUE(loaded.IsPending());
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_TRUE(loaded.IsResolved());
  EXPECT_TRUE(view.Elements.Load().IsResolved());
}

class NumberIcon : public Component, public IHomeIcon<int> {
 public:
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
  EXPECT_EQ(show({1, 2, 3}), ".123|");
  EXPECT_EQ(show({4}), ".4..|");
  EXPECT_EQ(show({5, 6, 7, 8}), ".5678|");
}

}  // namespace
}  // namespace Parts
