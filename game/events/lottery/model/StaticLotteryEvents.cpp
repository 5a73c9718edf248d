/*
 * Describes how the configured lottery events, their stages and their ranking rewards are read
 * from the static data. The type blocks bind short data keys to members, and the group objects
 * bind named groups to container types. GetStage then turns a stage number into its entry,
 * including the repetition of the last stage in unlimited events.
 */
#include "game/events/lottery/model/StaticLotteryEvents.h"

#include "framework/data/BoolConverter.h"
#include "framework/staticdata/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Zemlo {

TYPE(StaticLotteryEventStage, Bridge) {
  Member("c", &StaticLotteryEventStage::ChestsAmount);
  Member("reward", &StaticLotteryEventStage::Rewards);
}
// The strings are the keys in the data: a member can be renamed freely, but a changed string no
// longer matches.
TYPE(StaticLotteryEvent, Bridge) {
  Member("nt", &StaticLotteryEvent::NameTag);
  Member("s", &StaticLotteryEvent::Stages);
  Member("c", &StaticLotteryEvent::ChestId);
  Member("k", &StaticLotteryEvent::KeyId);
  Member("is_un", &StaticLotteryEvent::IsUnlimited).Read<BoolConverter>();
  Member("a1", &StaticLotteryEvent::HomeIconAssetId);
  Member("a2", &StaticLotteryEvent::MainBackgroundAssetId);
  Member("a3", &StaticLotteryEvent::EventScoreAssetId);
  Member("a4", &StaticLotteryEvent::FinishedBackgroundAssetId);
  Member("a5", &StaticLotteryEvent::OpenAnimationAssetId);
  Member("m", &StaticLotteryEvent::UnlimitedMultiOfferGroupId);
  Member("rcs", &StaticLotteryEvent::RandomChestSelection).Read<BoolConverter>();
  Member("g_rew", &StaticLotteryEvent::GlobalRankingRewardsId);
  Member("r", &StaticLotteryEvent::GroupRankingRewardsId);
  Member("ch_c", &StaticLotteryEvent::ChestTintColorHex);
}
TYPE(StaticLotteryEventReward, Bridge) {
  Member("reward_ranking", &StaticLotteryEventReward::RewardRanking);
}

// Nothing here refers to these objects by name; they take effect through their construction.
static const Data::StaticGroup<StaticLotteryEvents> LotteryEventsGroup("static_lotteryevents");
static const Data::StaticGroup<StaticLotteryEventGroupRewards> LotteryGroupRewardsGroup("static_lotteryeventrewards");
static const Data::StaticGroup<StaticLotteryEventGlobalRewards> LotteryGlobalRewardsGroup(
    "static_lotteryeventglobalrewards");
static const SettingsExtension<LotteryGameSettings> LotterySettings;

std::shared_ptr<StaticLotteryEventStage> StaticLotteryEvent::GetStage(std::int32_t stageNo) const {
  // An event without stages must leave here, because the lines below dereference Stages and may
  // call back() on the list.
  if (stageNo < 1 || StagesCount() == 0) return nullptr;
  const auto& stages = Stages->Value();
  // With 3 stages, number 3 reads index 2, and number 4 falls through to the next line.
  if (stageNo <= StagesCount()) return stages[static_cast<std::size_t>(stageNo) - 1];
  return IsUnlimited ? stages.back() : nullptr;
}

std::vector<StaticChestExtensions::StageQuantities> StaticChestExtensions::StagesItemQuantities(
    const StaticChest& chest) {
  return chest.GetExtensionData<std::vector<StageQuantities>>("s_quan");
}

}  // namespace Zemlo
