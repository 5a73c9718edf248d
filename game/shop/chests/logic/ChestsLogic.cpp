/*
 * Works out which chests the player can open, which keys fit them and which of them are new, and
 * sends the request to open one. Get is the basis: it joins the live offers of the season and of
 * AdditionalChests with the static chest data, and the searches and the checks for novelty build
 * on its list. OpenChest takes the price in gems at once, sends the request and leaves the outcome
 * to a strategy. The ids of seen chests are kept in the local data.
 */
#include "game/shop/chests/logic/ChestsLogic.h"

#include "framework/core/FindService.h"
#include "framework/ui/panels/InputOverlay.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/Root.h"
#include "game/model/league/Season.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/appearance/AppearanceArbiter.h"
#include "game/shop/chests/logic/GemsPayment.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Zemlo {

TYPE(ChestsLogic, Component) {
  Field("_openingStrategyProvider", &ChestsLogic::_openingStrategyProvider);
}

void ChestsLogic::Awake() {
  Season::GetChests = [](Season& season) { return SeasonExtensions::Chests(season); };
  if (Services::Initialized()) Services::Core()->AddSceneService<ChestsLogic>(this);
}

void ChestsLogic::OnDestroy() {
  // Another object may have taken over as the service, and this one must not remove it.
  if (FindService<ChestsLogic>() == this) Services::Core()->RemoveService<ChestsLogic>();
}

// A chest is listed only if the present time is within its period, the static data knows it and
// its level requirement is met. Without a player the list is empty. The season's chests come first
// and duplicates are not removed, so Find returns the season's entry if both sources offer the
// same id.
ChestsLogic::Chests ChestsLogic::Get(bool ignoreLevelConstrain) const {
  const Root& root = Live();
  if (!root.Player) return {};
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  Chests available;
  const auto addIfAvailable = [&](const std::shared_ptr<SeasonChest>& chest) {
    if (!chest || !chest->AreRequirementsMet(now)) return;
    const auto known = ChestsDataProvider::GetChest(chest->Id.Value());
    if (known && known->IsLevelRequirementMet(root.Player->Level.Value(), ignoreLevelConstrain)) {
      available.push_back(chest);
    }
  };
  if (const auto offered = root.Season ? SeasonExtensions::Chests(*root.Season) : nullptr) {
    for (const auto& [id, chest] : offered->Value()) addIfAvailable(chest);
  }
  if (AdditionalChests) std::ranges::for_each(AdditionalChests->Get(), addIfAvailable);
  return available;
}

std::shared_ptr<SeasonChest> ChestsLogic::Find(std::int64_t chestId) const {
  const Chests available = Get(false);
  const auto found = std::ranges::find(available, chestId, [](const auto& chest) { return chest->Id.Value(); });
  return found == available.end() ? nullptr : *found;
}

std::int64_t ChestsLogic::GetKeysAmount(const SeasonChest& chest) {
  const auto known = ChestsDataProvider::GetChest(chest.Id.Value());
  if (!known) return 0;
  // An event chest takes its key from the season's offer, any other chest from the static data.
  const std::uint64_t key = known->IsEventChest() ? chest.ChestKey.Value() : known->KeyToOpen();
  // Zero means that no key is named. An event chest then has no keys, while another chest accepts
  // every kind: 2 keys of one kind and 3 of another count as 5.
  if (key == 0) return known->IsEventChest() ? 0 : GetKeysAmount();
  const auto held = GetOrDefault(Live().PlayerItems, key);
  return held ? held->Amount : 0;
}

std::int64_t ChestsLogic::GetKeysAmount() {
  const auto& items = Live().PlayerItems;
  return items ? items->GetAmount(GameServices::StaticData()->StaticItems.get(), ItemType::ChestKey) : 0;
}

bool ChestsLogic::HasKeyFor(const SeasonChest& chest) {
  const auto known = ChestsDataProvider::GetChest(chest.Id.Value());
  // Event chests do not need the offer's flag for keys, but other chests do.
  return known && (known->IsEventChest() || chest.CanBeOpenedForKeys()) && GetKeysAmount(chest) > 0;
}

std::shared_ptr<StaticItem> ChestsLogic::KeyFor(const SeasonChest& chest) {
  const auto known = ChestsDataProvider::GetChest(chest.Id.Value());
  const StaticData* data = GameServices::StaticData();
  if (!known || data == nullptr) return nullptr;
  const std::uint64_t key = known->IsEventChest() ? chest.ChestKey.Value() : known->KeyToOpen();
  if (key != 0 || known->IsEventChest()) return data->StaticItems->GetItem(key);
  const Root& root = Live();
  if (!root.PlayerItems) return nullptr;
  const auto keys = root.PlayerItems->GetAllStaticItems(data->StaticItems.get(), ItemType::ChestKey);
  // Any chest key would do here, so the first one held stands for all of them. It is null if the
  // player holds none.
  return keys.empty() ? nullptr : keys.front();
}

bool ChestsLogic::HasKeyForAnyChest() const {
  return std::ranges::any_of(Get(false), [](const auto& chest) {
    // Get has already dropped the chests that the static data does not know, so the lookup finds
    // this one. Chests without a gem price do not count.
    return ChestsDataProvider::GetChest(chest->Id.Value())->Price > 0 && HasKeyFor(*chest);
  });
}

std::shared_ptr<IChestOpeningStrategy> ChestsLogic::OpeningStrategy() const {
  const auto strategy = _openingStrategyProvider->Get();
  return strategy ? strategy : ChestOpeningStrategy::Default();
}

namespace {

// Returns zero for whatever is not paid in gems, which makes GemsPayment do nothing. PriceX10 is
// the price of the whole batch and is not multiplied: with a Price of 100 and a PriceX10 of 900,
// one opening costs 100 and ten cost 900.
std::int64_t PriceInGems(std::int64_t chestId, std::int32_t amount, ChestsLogic::OpenType openType) {
  const auto chest = ChestsDataProvider::GetChest(chestId);
  if (!chest || chest->IsEventChest() || openType != ChestsLogic::OpenType::PremiumCurrency) return 0;
  return amount == 1 ? chest->Price : chest->PriceX10;
}

}  // namespace

// The strategy must not be null. It receives `onFinish` wrapped together with the outcome, so it
// can call the wrapper without knowing whether the caller passed a callback.
void ChestsLogic::OpenChest(std::int64_t chestId, std::int32_t amount, OpenType openType,
                            const std::shared_ptr<IChestOpeningStrategy>& strategy, Finished onFinish) {
  strategy->BeforeRequest(chestId);
  // What the previous opening contained must not be taken for the contents of this one.
  if (const auto result = ChestsDataProvider::ChestResult()) result->Clear();
  const auto finishing = [onFinish](bool isSuccess) {
    return [onFinish, isSuccess] {
      if (onFinish) onFinish(isSuccess);
    };
  };
  // Shared, because the failure callback needs it after this function has returned.
  const auto payment = std::make_shared<GemsPayment>(PriceInGems(chestId, amount, openType));
  const auto answer = SendRequest<Messages::PlayerOpenChestMessage>(chestId, amount, openType);
  answer.Then([=](ServerAnswer merged) { strategy->OnSuccess(chestId, merged, finishing(true)); });
  answer.Catch([=] {
    // The gems come back before the strategy hears of the failure, so that `onFinish` already sees
    // the restored amount.
    payment->Undo();
    strategy->OnFail(chestId, finishing(false));
  });
}

bool ChestsLogic::MayOpenByItself() {
  return !InputOverlay::IsAnyShown() && AppearanceArbiter::MayAppear(Appearance::Popup);
}

bool ChestsLogic::IsNew(std::int64_t chestId) {
  return std::ranges::count(GameServices::LocalData()->SeenChests->Get(), chestId) == 0;
}

void ChestsLogic::MarkAsSeen(std::int64_t chestId) {
  // Keeps each id in the list once and avoids writing the setting when nothing changes.
  if (!IsNew(chestId)) return;
  const auto& setting = GameServices::LocalData()->SeenChests;
  LocalDataManager::Ids seen = setting->Get();
  seen.push_back(chestId);
  setting->Set(seen);
}

bool ChestsLogic::IsSomethingNew(std::int64_t keysAmount) const {
  return keysAmount > 0 && std::ranges::any_of(Get(false), [](const auto& chest) { return IsNew(chest->Id.Value()); });
}

// With 1, 2 and 3 stored and 2, 3 and 5 available, 2 and 3 remain stored and 5 is still new.
// Chests above the player's level are not in the list either, so they are forgotten too.
void ChestsLogic::UpdateSeenNewChests() const {
  const auto& setting = GameServices::LocalData()->SeenChests;
  const Chests available = Get(false);
  LocalDataManager::Ids seen = setting->Get();
  const std::size_t gone = std::erase_if(seen, [&](std::int64_t id) {
    return std::ranges::none_of(available, [id](const auto& chest) { return chest->Id.Value() == id; });
  });
  if (gone > 0) setting->Set(seen);
}

}  // namespace Zemlo
