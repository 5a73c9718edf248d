/*
 * Looks up the game's central services for callers that hold no reference to them. The root and
 * the static data are reached through the registered DataProvider, the other services directly
 * through the locator, so a result reflects what is registered at the moment of the call.
 */
#include "game/flow/GameServices.h"

#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/text/ILocalization.h"
#include "game/config/StaticData.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

// Null without a provider and also while the provider holds no root. The raw pointer does not keep
// the root alive.
Root* GameServices::Data() {
  const auto* provider = GetService<DataProvider>();
  return provider ? provider->Root.get() : nullptr;
}

StaticData* GameServices::StaticData() {
  const auto* provider = GetService<DataProvider>();
  return provider ? provider->StaticData.get() : nullptr;
}

Gameplay* GameServices::Game() {
  return GetService<Gameplay>();
}

LocalDataManager* GameServices::LocalData() {
  return GetService<LocalDataManager>();
}

ILocalization* GameServices::Localization() {
  return GetService<ILocalization>();
}

ICoroutineRunner* GameServices::CoroutineRunner() {
  return GetService<ICoroutineRunner>();
}

IBattleLogic* GameServices::BattleLogic() {
  return GetService<IBattleLogic>();
}

// Without a root there is no server clock to ask, so the device's clock answers instead.
std::int64_t GameServices::GetCurrentTimestamp() {
  const Root* root = Data();
  return root ? root->ServerTimestamp.GetCurrentTimestamp() : Connection::Model::ServerTimestamp::GetLocalTimestamp();
}

}  // namespace Zemlo
