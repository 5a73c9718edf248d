/*
 * Gives the features access to the game's live data, static data and gift rewards. The two models
 * fetch their data from the DataProvider service on first use and keep it, and their getters read
 * through `Live()` or `Configuration()`. The adapter base asks the provider directly. The
 * conversion of gifts stands apart and uses neither model.
 */
#include "game/shell/boot/FerrowModelAdapter.h"

#include <stdexcept>

#include "game/config/StaticData.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/flow/seasons/PlayerSeasonPass.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/league/Season.h"
#include "game/model/player/PlayerMessages.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Setup.h"
#include "parts/core/items/ItemConfig.h"
#include "services/accounts/PlatformAccounts.h"

namespace Zemlo {

namespace {

// Turns a use that comes too early into an exception, so callers can use the reference without a
// null check.
const DataProvider& RequireDataProvider() {
  const auto* provider = FindService<DataProvider>();
  if (!provider) throw std::logic_error("the model adapter was used before the game's data was created");
  return *provider;
}

// Returns null for losses and other types that are not rewards.
std::shared_ptr<IItemConfig> ConfigOfGiftReward(const Gift::GiftRewardConfig& reward) {
  // A negative amount would wrap to a huge unsigned number, so the reward types below need amounts
  // of zero or more.
  const auto amount = static_cast<std::uint64_t>(reward.Amount);
  switch (reward.GiftType) {
    case GiftType::Xp:
    // Each super variant gives the same config class as its plain type, so only the amount can
    // tell them apart afterwards.
    case GiftType::SuperXp:
      return std::make_shared<XpConfig>(amount);
    case GiftType::Energy:
    case GiftType::SuperEnergy:
      return std::make_shared<EnergyConfig>(amount);
    case GiftType::Score:
    case GiftType::SuperScore:
      return std::make_shared<AttackPointsConfig>(amount);
    case GiftType::SeasonPassPoints:
      return std::make_shared<SeasonPointsConfig>(amount);
    case GiftType::Gems:
      return std::make_shared<GemConfig>(amount);
    // A new gift type ends up here and is left out of the rewards until it gets a case of its own.
    default:
      return nullptr;
  }
}

// A gift with one item, an Xp reward of 50 and a loss first gives three entries. The loss is null
// and is removed, which leaves the item and an XpConfig of 50 if both can be shown.
ItemConfigs RewardsOfGift(const Gift& gift) {
  ItemConfigs rewards;
  for (const auto& item : gift.GetItemRewards()) {
    rewards.push_back(std::make_shared<Zemlo::ItemConfig>(item->Id, item->Amount));
  }
  for (const auto& reward : gift.GetRewardConfigs()) rewards.push_back(ConfigOfGiftReward(reward));
  // The null test comes first, so `CanShow` gets only real configs.
  std::erase_if(rewards, [](const auto& reward) { return !reward || !Items::CanShow(reward.get()); });
  // The empty list is still returned, so callers must handle a gift with nothing to show.
  if (rewards.empty()) Services::Log()->Info("missing reward");
  return rewards;
}

}  // namespace

Root& ZemloGameplayModel::Live() const {
  // The first Root is kept, and kept alive, as long as this object exists. If the provider later
  // holds another one, this model does not see it.
  if (!_root) _root = RequireDataProvider().Root;
  return *_root;
}

std::int32_t ZemloGameplayModel::UpdateNumber() const {
  return Live().UpdateNumber();
}

Connection::Model::ServerTimestamp& ZemloGameplayModel::ServerTimestamp() const {
  return Live().ServerTimestamp;
}

std::shared_ptr<IPlayer> ZemloGameplayModel::Player() const {
  return Live().Player;
}

std::shared_ptr<ISeason> ZemloGameplayModel::Season() const {
  return Live().Season;
}

std::shared_ptr<IBattleLog> ZemloGameplayModel::BattleLog() const {
  return Live().BattleLog;
}

std::shared_ptr<ISetup> ZemloGameplayModel::Setup() const {
  return Live().Setup;
}

std::shared_ptr<IPlayerSeasonPassData> ZemloGameplayModel::PlayerSeasonPassData() const {
  // Passes on a missing player as null instead of reading through it.
  return Live().Player ? Live().Player->SeasonPassData : nullptr;
}

std::shared_ptr<IPlayersInfo> ZemloGameplayModel::PlayersInfo() const {
  return Live().PlayersInfo;
}

std::shared_ptr<IPlayerMessages> ZemloGameplayModel::PlayerMessages() const {
  return Live().PlayerMessages;
}

std::shared_ptr<PlatformAccounts> ZemloGameplayModel::PlatformAccounts() const {
  // The type needs its namespace here because the method's own name hides it.
  return Live().Get<Parts::PlatformAccounts>();
}

StaticData& ZemloStaticModel::Configuration() const {
  // Kept after the first use in the same way as the Root in `Live()`.
  if (!_data) _data = RequireDataProvider().StaticData;
  return *_data;
}

Halvik::GraphicFiles* ZemloStaticModel::GraphicFiles() const {
  // The static data keeps ownership, so callers must not delete the pointer.
  return Configuration().GraphicFiles.get();
}

LazyContainer& ZemloStaticModel::GameSettings() const {
  return *Configuration().GameSettings;
}

Data::Root& FerrowModelAdapterBase::GetDataRoot() const {
  // Asks the provider on each call, so unlike `Live()` it follows a change of the Root.
  return *RequireDataProvider().Root;
}

std::function<ItemConfigs(const Gift&)> FerrowModelAdapterBase::GetGiftRewards() const {
  // A plain function without captured state, so the result can outlive the adapter.
  return RewardsOfGift;
}

}  // namespace Zemlo
