/*
 * Sends rewards through an item spawner and checks which view appears and what it says. Show sets
 * the config, lets a frame pass and returns the view found below the slot, while Shown turns that
 * view into one string. The tests share one slot, so a later reward also has to replace or reuse
 * the view of the earlier one. Surprises, the slot for features and the marking of seen items are
 * checked with the same game and server.
 */
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/shell/items/ItemExtensions.h"
#include "game/shell/items/ItemLookElement.h"
#include "game/shell/items/ItemSlot.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/items/ZemloItemSlot.h"
#include "parts/core/items/ItemConfig.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

constexpr std::uint64_t Key = 101, RareHorn = 203, EpicBanner = 204, XpScroll = 303, Surprise = 421, Fisher = 1013;

// The real views and items. The player's level spans 1000 points of experience.
class ItemViewsTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("ItemViews", &canvas);
    Slot = Templates::Create("RewardSlot", &canvas).GetComponent<ItemSpawner>();
  }
  // Hides the fixture's login. The pushed bounds 500 and 1500 give the level its span of 1000,
  // from which the expected texts of experience rewards follow.
  void LogIn() {
    ShellTest::LogIn();
    Push(R"({"player":{"xp0":500,"xp1":1500}})");
  }

  // T cannot be deduced from the arguments, so a call that passes a ready config takes the other
  // overload.
  template <class T, class... TArgs>
  ItemBase* Show(TArgs... arguments) {
    return Show(std::make_shared<T>(arguments...));
  }
  ItemBase* Show(const std::shared_ptr<IItemConfig>& config) {
    Slot->Setup(config);
    Frame();
    return Slot->Host().GetComponentInChildren<ItemBase>();
  }
  // The view and its shown texts, e.g. "GemItem 50".
  std::string Shown() const {
    const ItemBase* view = Slot->Host().GetComponentInChildren<ItemBase>();
    // An empty string means that no view was made, which the table of rewards uses as an expected
    // result.
    if (view == nullptr) return "";
    std::string text = view->Host().Name();
    for (const std::string& one : OnScreen::AllTextsOf(view->Host())) text += one.empty() ? "" : " " + one;
    return text;
  }

  Ref<ItemSpawner> Slot;
};

std::shared_ptr<ItemConfig> MakeItems(std::uint64_t id, std::int64_t amount, bool showsSingleAmount, bool hasPlus) {
  auto config = std::make_shared<ItemConfig>(id, amount);
  config->ShowSingleAmount = showsSingleAmount;
  config->PlusPrefix = hasPlus;
  return config;
}

TEST_F(ItemViewsTest, EveryKindOfRewardHasItsView) {
  ExpectError("cannot find service: Parts.PartsContainer");  // no feature offers an icon
  LogIn();
  // Experience is measured against the span of 1000: 15.5 percent gives 155, and 150 percent gives
  // 1 500. 2000 points or 200.7 percent read as two whole levels. The number on a slot need not be
  // the amount: 50 of XpScroll read ×500.
  const std::pair<std::shared_ptr<IItemConfig>, std::string> cases[] = {
      {std::make_shared<EnergyConfig>(25), "EnergyItem 25"},
      {std::make_shared<GemConfig>(12345), "GemItem 12.35k"},
      {std::make_shared<SeasonPointsConfig>(40), "SeasonPointsItem 40"},
      {std::make_shared<SoftCurrencyConfig>(7), "SoftCurrencyItem 7"},
      {std::make_shared<AttackPointsConfig>(250), "AttackPointsItem 250"},
      {std::make_shared<AttackPointsConfig>(250, 900), "AttackPointsItem 250 900"},
      {std::make_shared<IconConfig>(101, 3), "IconSlot 3"},
      {std::make_shared<FeatureRewardConfig>("Kitchen"), "FeatureRewardItem Kitchen"},
      {std::make_shared<XpConfig>(1500), "XpItem 1 500"},
      {std::make_shared<XpConfig>(2000), "XpItem +2 levels"},
      {std::make_shared<XpConfig>(0), "XpItem 0"},
      {std::make_shared<XpPercentConfig>(15.5f), "XpItem 155"},
      {std::make_shared<XpPercentConfig>(0.5f), "XpItem 5"},
      {std::make_shared<XpPercentConfig>(200.7f), "XpItem +2 levels"},
      {std::make_shared<XpPercentConfig>(150.f), "XpItem 1 500"},
      {MakeItems(Key, 1, false, false), "ItemSlot"},
      {MakeItems(Key, 1, true, false), "ItemSlot ×1"},
      {MakeItems(Key, 2, false, false), "ItemSlot ×2"},
      {MakeItems(Key, 2, false, true), "ItemSlot +2"},
      {MakeItems(XpScroll, 50, false, false), "ItemSlot ×500"},
      {MakeItems(99999, 2, false, false), ""},
      {std::make_shared<MountOverlayConfig>("fire", 3), ""},
  };
  for (const auto& [config, expected] : cases) {
    Show(config);
    EXPECT_EQ(Shown(), expected);
    // An unknown item and a mount overlay get no view, and the slot must then report that nothing
    // is loaded.
    EXPECT_EQ(Slot->HasLoadedReward(), !expected.empty()) << expected;
  }
}

TEST_F(ItemViewsTest, AViewIsReusedForRewardsOfItsKind) {
  LogIn();
  const Ref<ItemBase> gems = Show<GemConfig>(1);
  EXPECT_EQ(Show<GemConfig>(2), gems.Get());
  // The view has to be stretched to the size of its slot.
  EXPECT_EQ(gems->Host().Rect().Size(), Slot->Host().Rect().Size());
  EXPECT_NE(Show<EnergyConfig>(3), gems.Get());
  // Show has let one frame pass already. After this second one the replaced view must be
  // destroyed, which makes the Ref test false.
  Frame();
  EXPECT_FALSE(gems);
  EXPECT_EQ(Show(std::shared_ptr<IItemConfig>()), nullptr);
  EXPECT_FALSE(Slot->HasLoadedReward());
}

TEST_F(ItemViewsTest, MarksTellWhatIsSpecialAboutAnItem) {
  LogIn();
  Show<ItemConfig>(EpicBanner, 1);
  EXPECT_TRUE(IsShown("golden"));
  Show<ItemConfig>(RareHorn, 1);
  EXPECT_FALSE(IsShown("golden"));

  // The same config object is changed between the calls, so each setup has to read its flags
  // again. The duplicate text takes the place of the new one.
  const auto skin = std::make_shared<ItemConfig>(Fisher, 1);
  Show(skin);
  EXPECT_EQ(Shown(), "CollectibleSlot " + Translated("T_NEW"));
  skin->Duplicate = true;
  Show(skin);
  EXPECT_EQ(Shown(), "CollectibleSlot " + Translated("T_DUPLICATE"));
  skin->Duplicate = false;
  skin->IsTaken = true;
  // The item has to be seen before the next check, or the text for new items could return once the
  // duplicate flag is cleared.
  Play().PlayerInventory->MarkItemAsSeen(Fisher);
  Show(skin);
  EXPECT_EQ(Shown(), "CollectibleSlot");
  EXPECT_TRUE(IsShown("stamp"));
}

TEST_F(ItemViewsTest, TheServerPicksTheContentOfASurprise) {
  LogIn();
  // The answer maps Surprise to Fisher. The delay of two seconds keeps the box visible and leaves
  // the request open while the slot shows gems and comes back.
  Server->Faults.AnswerWith("player/addpredefineditem", {{"predefined_items", {{"421", Fisher}}}});
  Server->Faults.DelayFrames(std::chrono::seconds(2));
  Show<ItemConfig>(Surprise, 1);
  EXPECT_TRUE(IsShown("box"));
  Show<GemConfig>(1);
  Show<ItemConfig>(Surprise, 1);  // asks nothing while the first request is unanswered
  Settle();
  EXPECT_FALSE(IsShown("box"));
  EXPECT_TRUE(IsShown("CollectibleSlot"));
  // The content is known by now, so showing the surprise again must reveal it at once and send no
  // second request.
  Show<GemConfig>(1);
  Show<ItemConfig>(Surprise, 1);
  EXPECT_TRUE(IsShown("CollectibleSlot"));
  EXPECT_EQ(CountRequests("player/addpredefineditem"), 1);

  Push(R"({"predefined_items":{"421":421}})");
  Show<ItemConfig>(Surprise, 1);  // must not look itself up forever
  EXPECT_FALSE(IsShown("CollectibleSlot"));
}

TEST_F(ItemViewsTest, FeaturesShowPlainItems) {
  LogIn();
  SceneObject& object = Templates::Create("ZemloItemSlot", Slot->Host().Parent());
  // This config type comes from Parts, not from the game's own items, and the slot has to accept
  // it just the same.
  object.GetComponent<GenericItemSlot>()->Setup(std::make_shared<Parts::ItemConfig>(Key, 4));
  EXPECT_EQ(OnScreen::TextOf(object), "×4");
}

TEST_F(ItemViewsTest, SelectingAnItemMarksItAsSeen) {
  LogIn();
  SceneObject& object = SceneObject::Create("element", Slot->Host().Parent());
  auto& element = object.AddComponent<BasicItemLookElement>();
  // The element is added in code and not by a template, so its slot is filled in through
  // reflection. This has to happen before the setup, which shows the item.
  const FieldInfo* slot = Type::Of<BasicItemLookElement>().FindField("_slot");
  slot->Value->Refer(slot->In(static_cast<void*>(&element)),
                     Templates::Create("ItemSlot", &object).GetComponent<ItemSlot>());
  const auto item = FindStaticItem(ItemConfig(Fisher, 1));
  int selections = 0;
  element.Setup(item, false, [&] { ++selections; }, true);
  // Selecting calls the callback, but an item that the player does not own stays new. After the
  // push gives the player one Fisher, the second selection clears the mark.
  element.Select();
  EXPECT_TRUE(element.IsNew()) << "not received yet";
  Push(R"({"player_items":{"1013":{"id":1013,"c":1}}})");
  element.Select();
  EXPECT_FALSE(element.IsNew());
  EXPECT_EQ(selections, 2);
  // Selecting reports through the callback and does not itself turn the element into the selected
  // one.
  EXPECT_FALSE(element.IsSelected());
  // A null item hides the whole element.
  element.Setup(nullptr, false, {}, true);
  EXPECT_FALSE(object.IsActive());
}

}  // namespace
}  // namespace Zemlo
