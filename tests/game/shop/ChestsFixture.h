#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "game/shop/chests/logic/ChestsLogic.h"
#include "parts/core/counters/InventoryUpdates.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {

// The game with its chests.
class ChestsTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override;
  virtual std::string_view FeaturesTemplate() const { return "ChestServices"; }

  void LogInWith(const std::map<std::uint64_t, int>& items, int gems = 5000, int level = 9);
  // Changes the player's items without a request for them.
  void Receive(std::uint64_t item, int count);
  std::int64_t Held(std::uint64_t item) const;

  static const ChestsLogic& Logic();
  static std::string Available(bool ignoreLevel = false);  // ids, each with a space behind it
  void Preview(std::int64_t chest);
  // Waits for an opening and lets it end. Without an asset server the rewards appear without the chest.
  void WatchOpening();
  void CloseOpening();

  std::unique_ptr<PlayerInventoryUpdatesProcessor> Items;
};

}  // namespace Zemlo
