/*
 * Checks how tooltips open, replace each other, close and stay within the screen. The fixture
 * registers a fixed panel manager as a scene service and gives each opener a tooltip template. A
 * test then calls ShowHome, opens tooltips through TooltipsManager and reads them back as children
 * of the current panel. Shown reads that panel without a check, so ShowHome must come before it.
 */
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/LineGroup.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/panels/PanelsManagerBase.h"
#include "framework/ui/panels/VolatilePopup.h"
#include "parts/core/items/ItemConfig.h"
#include "parts/view/tooltips/KeepRectInScreen.h"
#include "parts/view/tooltips/TooltipsManager.h"
#include "parts/view/widgets/GameViews.h"
#include "tests/framework/ui/ViewTest.h"

namespace Parts {
namespace {

class HomePanel : public GamePanel<> {};
TYPE(HomePanel, GamePanel<>) {}

// Reports whatever panel Current refers to and ignores requests to show or close one, so a test
// alone decides which panel is open.
class OnePanel : public Component, public IPanelsManager {
 public:
  GamePanelBase* GetCurrentPanel() const override { return Current.Get(); }
  bool IsPanelDue() const override { return false; }
  bool ShowPanel(const PanelType&, PanelConfigPtr, int, std::optional<int>) override { return false; }
  void ClosePanel(const PanelType&, bool) override {}
  IWeakObservable<GamePanelBase>& PanelOpenedEvent() override { return Changed; }
  IWeakObservable<GamePanelBase>& PanelClosedEvent() override { return Changed; }

  Ref<GamePanelBase> Current;
  WeakEvent<GamePanelBase> Changed;
};
TYPE(OnePanel, Component) {}

class AmountSlot : public GenericItemSlot {
 public:
  void Setup(const std::shared_ptr<IItemConfig>& reward) override {
    // Keeps the amount for the test to read; the reward must be an ItemConfig.
    Shown = std::dynamic_pointer_cast<ItemConfig>(reward)->Amount;
  }
  std::int64_t Shown = 0;
};
TYPE(AmountSlot, Component) {}

// Tooltips are 100 x 40, with a screen margin of 10.
class TooltipsTest : public ViewTest {
 protected:
  TooltipsTest() {
    Core->AddSceneService<IPanelsManager>(&Panels);
    auto& manager = Add<TooltipsManager>("tooltips");
    Texts = &Add<TextTooltipOpener>("texts");
    Items = &Add<ItemsTooltipOpener>("items");
    Refer(manager, "_textTooltipOpener", *Texts);
    Refer(manager, "_itemsTooltipOpener", *Items);

    auto& text = MakeTemplate<TextTooltip>(*Texts);
    // The Label is also how Shown tells the two kinds apart: a tooltip without one is listed as
    // items.
    text.Host().AddComponent<Label>();
    Refer(text, "_trophyPlaceText", text.Host().AddComponent<TextSetter>());

    auto& items = MakeTemplate<ItemsTooltip>(*Items);
    // The template lives under Prototypes, so a search below Root finds the slots of opened
    // tooltips and not the template itself.
    SceneObject& slot = SceneObject::Create("slot", &SceneTree::Prototypes());
    slot.AddComponent<AmountSlot>();
    auto& slots = SceneObject::Create("slots", &items.Host()).AddComponent<Slots>();
    Refer(slots, "_slotTemplate", slot);
    Refer(items, "_itemSlots", slots);
  }
  template <class T>
  T& MakeTemplate(auto& opener) {
    SceneObject& object = SceneObject::Create("tooltip", &SceneTree::Prototypes());
    object.Rect().SetSizeDelta({100, 40});
    object.AddComponent<Image>();
    object.AddComponent<VolatilePopup>();
    auto& keeper = object.AddComponent<KeepRectInScreen>();
    Write(keeper, "_padding", "10");
    T& tooltip = object.AddComponent<T>();
    Refer(tooltip, "_keepRectInScreen", keeper);
    Refer(opener, "_tooltipTemplate", object);
    return tooltip;
  }
  // Returns each tooltip and its centre, e.g. "text@60,30 items@...".
  std::string Shown() const {
    std::string shown;
    for (const auto& child : Panels.Current->Host().Children()) {
      const Vector2 at = child->Rect().WorldPosition();
      const Label* label = child->GetComponent<Label>();
      shown += Format("{0}@{1},{2} ", label == nullptr ? "items" : label->Text(), at.X, at.Y);
    }
    return shown;
  }

  // Initialized before the constructor body, which registers it as a service.
  OnePanel& Panels = Add<OnePanel>("panels");
  TextTooltipOpener* Texts;
  ItemsTooltipOpener* Items;

  void ShowHome() {
    SceneObject& home = SceneObject::Create("home", Root);
    home.Rect().SetAnchors({0, 0}, {1, 1});
    home.AddComponent<GraphicRaycaster>();
    Panels.Current = &home.AddComponent<HomePanel>();
  }
};

TEST_F(TooltipsTest, ShowsOnePerKindUntilATapElsewhere) {
  const auto* manager = FindService<TooltipsManager>();
  ASSERT_NE(manager, nullptr);
  manager->TextTooltipOpener()->OpenTooltipAtCurrentPanel({200, 400}, "place");  // no panel is open
  ShowHome();
  Localization->Texts["place"] = "Place {0}";
  manager->TextTooltipOpener()->OpenTooltipAtCurrentPanel({200, 400}, "place", nullptr, 2);
  // The second text tooltip replaces the first, while the items tooltip can stay beside it: one of
  // each kind.
  manager->TextTooltipOpener()->OpenTooltipAtCurrentPanel({200, 500}, "place", nullptr, 3);
  manager->ItemsTooltipOpener()->OpenTooltipAtCurrentPanel(
      {100, 300}, {std::make_shared<ItemConfig>(1, 5), std::make_shared<ItemConfig>(2, 6)});
  FrameLoop::Step();
  EXPECT_EQ(Shown(), "Place 3@200,500 items@100,300 ");
  std::string amounts;
  for (const auto* slot : Root->GetComponentsInChildren<AmountSlot>()) amounts += std::to_string(slot->Shown) + " ";
  EXPECT_EQ(amounts, "5 6 ");

  Tap({200, 500});
  EXPECT_EQ(Shown(), "Place 3@200,500 ") << "tapping one tooltip closes the other";
  Tap({200, 100});
  EXPECT_EQ(Shown(), "");

  manager->TextTooltipOpener()->OpenTooltipAtCurrentPanel({200, 400}, "place", nullptr, 4);
  // Destroying the opener must also remove the tooltip it opened, which is checked two frames
  // later.
  Texts->Host().Destroy();
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_EQ(Shown(), "");
}

TEST_F(TooltipsTest, StayOnTheScreen) {
  ShowHome();
  struct Case {
    Vector2 Size;
    Vector2 At;
    Vector2 Shown;
  };
  // The screen is 400 x 800, and a box moves just far enough to keep the padding of 10. At {0, 0}
  // the centre becomes 10 + 50 and 10 + 20; at {400, 800} it becomes 400 - 10 - 50 and 800 - 10 -
  // 20. The last box is too large to fit, so its left and bottom edges get the padding: 10 + 300
  // and 10 + 450.
  for (const auto& [size, at, shown] : {Case{{100, 40}, {200, 400}, {200, 400}},  //
                                        Case{{100, 40}, {0, 0}, {60, 30}},        //
                                        Case{{100, 40}, {400, 800}, {340, 770}},  //
                                        Case{{600, 900}, {200, 400}, {310, 460}}}) {
    SceneObject& object = SceneObject::Create("box", Root);
    object.Rect().SetSizeDelta(size);
    object.Rect().SetWorldPosition(at);
    auto& keeper = object.AddComponent<KeepRectInScreen>();
    Write(keeper, "_padding", "10");
    keeper.KeepInScreen();
    EXPECT_EQ(object.Rect().WorldPosition(), shown) << at.X;
  }
}

TEST_F(TooltipsTest, UseTheCustomAlignment) {
  ShowHome();
  auto& tooltip = Add<ItemsTooltip>("tooltip", &Panels.Current->Host());
  SceneObject& box = SceneObject::Create("box", &tooltip.Host());
  SceneObject& arrow = SceneObject::Create("arrow", &tooltip.Host());
  arrow.Rect().SetSizeDelta({8, 1});
  Refer(tooltip, "_customAlignmentTarget", box);
  Refer(tooltip, "_arrow", arrow);
  // The alignment to copy: anchored to the top middle of its parent, with its own bottom middle 30
  // above that point.
  SceneObject& above = SceneObject::Create("above", Root);
  above.Rect().SetAnchors({0.5f, 1}, {0.5f, 1});
  above.Rect().SetPivot({0.5f, 0});
  above.Rect().SetAnchoredPosition({0, 30});

  // The box takes over the pivot and offset of above. The arrow fills the gap: anchored at the top
  // edge, it keeps its width of 8 and grows from 1 to 30 high.
  tooltip.ShowAtPosition({}, {200, 400}, &above);
  EXPECT_EQ(box.Rect().Pivot(), Vector2(0.5f, 0));
  EXPECT_EQ(box.Rect().AnchoredPosition(), Vector2(0, 30));
  EXPECT_EQ(arrow.Rect().AnchorMin(), Vector2(0.5f, 1));
  EXPECT_EQ(arrow.Rect().SizeDelta(), Vector2(8, 30));
}

}  // namespace
}  // namespace Parts
