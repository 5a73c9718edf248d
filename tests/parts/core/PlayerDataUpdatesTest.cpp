/*
 * Compares player counters and inventory amounts between updates and checks the events and
 * differences that come out. An update object remembers the last value it saw, so the order of its
 * calls matters.
 */
#include "parts/core/counters/InventoryUpdates.h"
#include "parts/core/counters/PlayerDataUpdates.h"
#include "tests/framework/core/CoreFixture.h"

namespace Parts {
namespace {

using PlayerDataUpdatesTest = CoreTest;

TEST_F(PlayerDataUpdatesTest, EachCounterReportsItsOwnDiff) {
  IPlayer player;
  // The event type cannot be deduced from the arguments, hence the explicit operator() calls
  // below. The first check has no change to report and gives null; going from 50 to 47 then gives
  // -3.
  const auto check = [&]<class TEvent>(PlayerDataUpdateBase&& update, auto& stat, std::string_view name) {
    EXPECT_EQ(update.CheckAndGenerate(*Core->Logger, 10, player), nullptr) << name;
    stat.Update(50);
    EXPECT_NE(update.CheckAndGenerate(*Core->Logger, 11, player), nullptr) << name;
    stat.Update(47);
    const auto event = std::dynamic_pointer_cast<TEvent>(update.CheckAndGenerate(*Core->Logger, 12, player));
    ASSERT_NE(event, nullptr) << name;
    EXPECT_EQ(std::pair(event->Diff.Value, event->UpdateNumber), std::pair(std::int64_t(-3), 12));
    EXPECT_NE(Logged().find(Format("{0} has been updated, update number: 12, diff: -3", name)), std::string::npos);
  };
  check.operator()<PlayerEnergyUpdatedEventData>(PlayerEnergyUpdate(), player.Energy, "PlayerEnergyUpdate");
  check.operator()<PlayerGemsUpdatedEventData>(PlayerGemsUpdate(), player.Gems, "PlayerGemsUpdate");
  check.operator()<PlayerShieldsUpdatedEventData>(PlayerShieldsUpdate(), player.Shields, "PlayerShieldsUpdate");
  check.operator()<PlayerXpUpdatedEventData>(PlayerXpUpdate(), player.Xp, "PlayerXpUpdate");
}

TEST(InventoryDiff, ExtremeAmountsCancelOut) {
  // INT64_MIN has no positive counterpart in 64 bits, yet a diff merged with its reverse must be
  // empty. Three equal diffs must not cancel out, although their sum leaves the range.
  for (const std::int64_t amount : {INT64_MIN, INT64_MAX}) {
    const auto diff = InventoryDiff::CreateSingleItemDiff(7, amount);
    EXPECT_TRUE(diff.Merge(diff.Reversed()).IsEmpty()) << amount;
    EXPECT_NE(diff.Merge(diff).Merge(diff).Of(7), 0) << amount;
  }
}

TEST(DelayEvent, ToStringListsUpdateNumbers) {
  struct Delay : DataUpdateDelayEventData<NumericalDiff> {
    using DataUpdateDelayEventData::DataUpdateDelayEventData;
  };
  // Only the end is compared, which leaves open how the local type's name is qualified.
  EXPECT_TRUE(Delay(std::vector{3, 4}).ToString().ends_with("Delay UpdateNumber: 3,4"));
}

}  // namespace
}  // namespace Parts
