/*
 * Expands a reward's separate fields into one list of config objects, ready for display. GetAll
 * builds the list in a fixed order and then filters it by what the registered views can show. It
 * is also handed to CoreReward as a function pointer, so the base class needs no knowledge of the
 * config kinds made here. Get offers a reward's items as the game's own Config type.
 */
#include "game/config/rewards/Reward.h"

#include <algorithm>

#include "engine/math/Saturated.h"
#include "framework/core/ServiceLocator.h"
#include "game/config/rewards/Items.h"

namespace Zemlo {

TYPE(Reward, CoreReward) {}

namespace {

// The variable exists only so that its initializer installs the hook during static initialization.
const bool isInstalled = [] {
  CoreReward::GetAllFunc = Reward::GetAll;
  return true;
}();

template <class T>
std::vector<T> ValuesOf(const std::shared_ptr<Array<T>>& array) {
  return array ? array->Value() : std::vector<T>();
}

// Zero and negative amounts add no entry.
template <class TConfig>
void AddAmount(ItemConfigs& all, auto amount) {
  if (amount > 0) all.push_back(std::make_shared<TConfig>(amount));
}

}  // namespace

ItemConfigs Reward::GetAll(const CoreReward& reward, bool isDuplicate) {
  ItemConfigs all;
  const std::vector<std::uint64_t> items = ValuesOf(reward.Items);
  const std::vector<std::int64_t> amounts = ValuesOf(reward.ItemsAmount);
  for (std::size_t index = 0; index < items.size(); ++index) {
    if (items[index] == 0) continue;
    // Missing amounts and those below 1 count as 1: items 5 and 8 with the single amount 0 give
    // one of each.
    const std::int64_t amount = index < amounts.size() ? std::max<std::int64_t>(amounts[index], 1) : 1;
    all.push_back(std::make_shared<ItemConfig>(items[index], amount));
  }
  AddAmount<AttackPointsConfig>(all, reward.AttackPoints.Value());
  AddAmount<GemConfig>(all, reward.Gems.Value());
  AddAmount<EnergyConfig>(all, reward.Energy.Value());
  AddAmount<XpConfig>(all, reward.Xp.Value());
  AddAmount<XpPercentConfig>(all, reward.XpPercent.Value());
  AddAmount<SeasonPointsConfig>(all, reward.SeasonPassPoints.Value());
  AddAmount<SoftCurrencyConfig>(all, reward.SoftCurrency.Value());
  for (const std::string& feature : reward.GetUnlockedFeatures()) {
    if (!feature.empty()) all.push_back(std::make_shared<FeatureRewardConfig>(feature));
  }
  // The list holds the interface type, while the flag lives in Config. The cast holds because
  // every entry added so far derives from Config; the mount overlay joins later and keeps its
  // default.
  for (const auto& config : all) static_cast<Config&>(*config).Duplicate = isDuplicate;

  const std::string& overlay = reward.MountOverlayType.Value();
  const std::int32_t days = reward.MountOverlayDaysDuration.Value();
  // An overlay needs both a type and a positive duration, and goes before everything else.
  if (!overlay.empty() && days > 0) all.insert(all.begin(), std::make_shared<MountOverlayConfig>(overlay, days));

  // The qualified name is needed because the inherited member Items hides the class.
  std::erase_if(all, [](const auto& config) { return !Zemlo::Items::CanShow(config.get()); });
  return all;
}

Configs Reward::Get() {
  Configs configs;
  // The cast is unchecked, so each item must derive from Config, as those built by GetAll do.
  for (const auto& config : GetAllItems()) configs.push_back(std::static_pointer_cast<Config>(config));
  return configs;
}

std::vector<std::uint64_t> Reward::GetItems() const {
  return ValuesOf(Items);
}
std::vector<std::int64_t> Reward::GetItemAmounts() const {
  return ValuesOf(ItemsAmount);
}

std::int64_t Reward::GetExactXpFromXpPercent(std::int64_t xpForCurrentLevel, std::int64_t xpForNextLevel) const {
  const double percent = XpPercent.Value();
  // With level bounds 1000 and 1500, 20 percent is 500 * 20 / 100 = 100 points.
  return Saturated(static_cast<double>(xpForNextLevel - xpForCurrentLevel) * percent / 100);
}

}  // namespace Zemlo
