/*
 * Supplies the steps that chest tests share: building the chest features in the scene, giving the
 * hero items, reading what the game holds and walking through the opening panel. Items are changed
 * directly in the test server's world and then fetched by the client, so the model is updated from
 * server data. WatchOpening leaves the panel at its end, where CloseOpening expects it.
 */
#include "tests/game/shop/ChestsFixture.h"

#include "engine/template/Templates.h"
#include "framework/core/FindService.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/boot/FerrowModelAdapter.h"
#include "game/shop/chests/ChestsPanelType.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/StaticChests.h"
#include "game/shop/chests/preview/ChestPreviewPanelConfig.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/counters/InventoryDataHandler.h"
#include "parts/core/counters/PlayerDataHandler.h"
#include "server/game/World.h"

namespace Zemlo {

namespace {

// Looks everything up in the live data on each call and keeps nothing itself, so it follows the
// data that is current at that moment.
class ChestsGameplay : public ZemloGameplayModel {
 public:
  std::shared_ptr<IChestResult> ChestResult() const override { return Live().Get<Zemlo::ChestResult>(); }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return Live().PlayerItems; }
};
class ChestsStatics : public ZemloStaticModel {
 public:
  IStaticChests* Chests() const override { return &Configuration().Get<StaticChests>(); }
  IStaticItems* Items() const override { return Configuration().StaticItems.get(); }
};
class ChestsAdapter : public FerrowModelAdapter<ChestsGameplay, ChestsStatics> {};

}  // namespace

void ChestsTest::OnSceneCreated(SceneObject& canvas) {
  Templates::Create("ItemViews", &canvas);
  // The object starts inactive so that nothing in it wakes before the container has its adapter.
  // Activating it must therefore stay after all the parts are added.
  SceneObject& features = SceneObject::Create("Features", nullptr, false);
  auto& adapter = features.AddComponent<ChestsAdapter>();
  features.AddComponent<InventoryDataHandler>();
  features.AddComponent<PlayerDataHandler>();
  Templates::Create(FeaturesTemplate(), &features);
  features.AddComponent<PartsContainer>().Adapter = &adapter;
  features.SetActive(true);
  Items = std::make_unique<PlayerInventoryUpdatesProcessor>(Services::Log());
}

void ChestsTest::LogInWith(const std::map<std::uint64_t, int>& items, int gems, int level) {
  LogIn();
  Server->WithWorld([&](Server::World& world) {
    auto& me = world.Players[MyId()];
    me.Gems = gems;
    me.Level = level;
    for (const auto& [id, count] : items) me.Items[static_cast<Server::Int>(id)] = count;
  });
  Phone->Game.UpdatePlayerData();
  // The level is the sign that the new data has arrived, so it should differ from the one the hero
  // logs in with; otherwise the wait ends at once.
  ASSERT_TRUE(FramesUntil([&] { return Live().Player->Level.Value() == level; }));
  Settle();
  Pass(1);
}

void ChestsTest::Receive(std::uint64_t item, int count) {
  // The count replaces what the hero had: receiving 2 and then 3 of an item leaves 3.
  Server->WithWorld([&](Server::World& world) { world.Players[MyId()].Items[static_cast<Server::Int>(item)] = count; });
  Phone->Game.UpdatePlayerData();
  Settle();
}

std::int64_t ChestsTest::Held(std::uint64_t item) const {
  const auto held = Live().PlayerItems->Get(item);
  return held ? held->Amount : 0;
}

const ChestsLogic& ChestsTest::Logic() {
  return *FindService<ChestsLogic>();
}

std::string ChestsTest::Available(bool ignoreLevel) {
  std::string ids;
  // Each id is followed by a space, so chests 5 and 7 give "5 7 " with a space at the end.
  for (const auto& chest : Logic().Get(ignoreLevel)) ids += std::to_string(chest->Id.Value()) + " ";
  return ids;
}

void ChestsTest::Preview(std::int64_t chest) {
  Open(ChestsPanelType::ChestPreviewPanel, std::make_shared<ChestPreviewPanelConfig>(Logic().Find(chest)));
}

void ChestsTest::WatchOpening() {
  WaitForPanel(ChestsPanelType::ChestOpeningPanel);
  Pass(6);
  Pass(12);
  // The number of legendary screens depends on what the chest held, so the button is pressed until
  // it no longer shows, with two seconds for the next screen to come up.
  while (IsShown("ChestOpeningPanel/legendary/next")) {
    Press("ChestOpeningPanel/legendary/next");
    Pass(2);
  }
  // A failed assertion returns from this helper only, and the test that called it goes on.
  ASSERT_TRUE(IsShown("ChestOpeningPanel/over"));
}

void ChestsTest::CloseOpening() {
  Press("ChestOpeningPanel/over");
  Settle();
  Pass(1);
}

}  // namespace Zemlo
