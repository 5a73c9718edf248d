/*
 * Decides which reward configs count as the same and how two of them are added. Sums go into new
 * objects, since the amounts are const. On a mismatch an item returns itself, while the other
 * kinds here log and return null, so callers must be ready for null.
 */
#include "game/config/rewards/RewardConfigs.h"

#include "engine/math/Saturated.h"
#include "framework/core/Services.h"

namespace Zemlo {

std::shared_ptr<Config> Detail::LogIncompatible(std::string_view error) {
  Services::Log()->Error(error);
  return nullptr;
}

std::shared_ptr<IItemConfig> Config::CombineWith(const IItemConfig& other) {
  // A foreign implementation of the interface becomes null here, so every Add has to accept null.
  return Add(dynamic_cast<const Config*>(&other));
}

bool ItemConfig::IsSameAs(const IItemConfig& other) const {
  const auto* item = dynamic_cast<const ItemConfig*>(&other);
  return item != nullptr && item->Id == Id;
}
std::shared_ptr<Config> ItemConfig::Add(const Config* other) {
  // Returning itself requires that this object is already owned by a shared_ptr.
  if (other == nullptr || !IsSameAs(*other)) return std::static_pointer_cast<Config>(shared_from_this());
  return std::make_shared<ItemConfig>(Id, SaturatedSum(Amount, static_cast<const ItemConfig*>(other)->Amount));
}

bool IconConfig::IsSameAs(const IItemConfig& other) const {
  return dynamic_cast<const IconConfig*>(&other) != nullptr;
}
std::shared_ptr<Config> IconConfig::Add(const Config* other) {
  // A null input stays null through the cast and is rejected below like a different kind.
  const auto* icon = dynamic_cast<const IconConfig*>(other);
  if (icon == nullptr || icon->AssetId != AssetId) return Detail::LogIncompatible();
  return std::make_shared<IconConfig>(AssetId, Amount + icon->Amount);
}

bool FeatureRewardConfig::IsSameAs(const IItemConfig& other) const {
  const auto* feature = dynamic_cast<const FeatureRewardConfig*>(&other);
  return feature != nullptr && feature->Name == Name;
}
std::shared_ptr<Config> FeatureRewardConfig::Add(const Config* other) {
  // A feature has no amount, so adding it to itself yields the same feature once.
  if (other != nullptr && IsSameAs(*other)) return std::make_shared<FeatureRewardConfig>(Name);
  Services::Log()->Warning("cannot add different feature rewards");
  return nullptr;
}

std::shared_ptr<Config> MountOverlayConfig::Add(const Config*) {
  return Detail::LogIncompatible("Cannot add mount overlay configs");
}

}  // namespace Zemlo
