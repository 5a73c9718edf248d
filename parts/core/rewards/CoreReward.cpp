/*
 * Binds the members of a reward to their keys in the data and converts the reward to item configs
 * through GetAllFunc.
 */
#include "parts/core/rewards/CoreReward.h"

#include "framework/core/Services.h"
#include "parts/core/items/ItemConfig.h"

namespace Parts {

TYPE(CoreReward, Bridge) {
  Member("skin", &CoreReward::SkinId);
  Member("gems", &CoreReward::Gems);
  Member("en", &CoreReward::Energy);
  Member("xp", &CoreReward::Xp);
  Member("score", &CoreReward::AttackPoints);
  Member("xp_pct", &CoreReward::XpPercent);
  Member("skins", &CoreReward::Skins);
  Member("skins_amount", &CoreReward::SkinsAmount);
  Member("spass_pts", &CoreReward::SeasonPassPoints);
  Member("mgt", &CoreReward::MountOverlayType);
  Member("mgtdays", &CoreReward::MountOverlayDaysDuration);
  Member("skin_amount", &CoreReward::SkinAmount);
  Member("dup_pts", &CoreReward::DuplicatePoints);
  Member("items", &CoreReward::Items);
  Member("items_amount", &CoreReward::ItemsAmount);
  Member("softc", &CoreReward::SoftCurrency);
  Member("feature", &CoreReward::Feature);
  Member("features", &CoreReward::Features);
}

CoreReward::GetAllFunction CoreReward::GetAllFunc = nullptr;

// Uses SkinId and SkinAmount alone and bypasses the cache.
std::shared_ptr<IItemConfig> CoreReward::GetSingleItem() const {
  return std::make_shared<ItemConfig>(SkinId.Value(), SkinAmount.Value());
}

const ItemConfigs& CoreReward::GetAllItems() {
  // An empty result is recomputed, because the reward views may not have been registered yet.
  if (_rewardsCache.empty() && GetAllFunc != nullptr) _rewardsCache = GetAllFunc(*this, false);
  // Reached both when no converter is set and when it returned nothing, and logged again on each
  // such call.
  if (_rewardsCache.empty()) Services::Log()->Info("missing reward");
  // This refers to the cache itself, which the next update or Clear empties. Copy the list to keep
  // it.
  return _rewardsCache;
}

// A filled list wins over the single feature: with Features {a, b} and Feature c, the result is
// {a, b}. If the list is missing or empty, the result is {c}.
std::vector<std::string> CoreReward::GetUnlockedFeatures() const {
  if (Features && !Features->Value().empty()) return Features->Value();
  if (Feature.IsSent()) return {Feature.Value()};
  return {};
}

void CoreReward::Clear() {
  Bridge::Clear();
  // The cache is derived from the members, so it has to go with them.
  _rewardsCache.clear();
}

}  // namespace Parts
