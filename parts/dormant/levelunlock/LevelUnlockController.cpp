/*
 * Answers whether a reward's level is reached, which rewards exist and which icon a feature has,
 * from the player model and the static data. Without static data the list is empty and the icon is
 * 0.
 */
#include "parts/dormant/levelunlock/LevelUnlockController.h"

#include "engine/base/Type.h"
#include "parts/core/contracts/PlayerContracts.h"

namespace Parts {

TYPE(LevelUnlockController, PartControllerBase) {}

bool LevelUnlockController::IsRewardUnlocked(const FeatureReward* feature) const {
  const auto player = GameplayModel()->Player();
  // An unknown player or a null reward counts as locked. Reaching the level exactly is enough:
  // level 5 opens a reward that requires 5.
  return feature != nullptr && player && std::int64_t{player->Level.Value()} >= std::int64_t{feature->RequiredLevel};
}

std::vector<std::shared_ptr<FeatureReward>> LevelUnlockController::GetAllRewards() const {
  const auto* model = StaticModel();
  return model == nullptr ? std::vector<std::shared_ptr<FeatureReward>>() : model->FeatureRewards().GetAllSorted();
}

std::uint64_t LevelUnlockController::GetFeatureIconId(std::string_view featureName) const {
  const auto* model = StaticModel();
  const auto reward = model == nullptr ? nullptr : model->FeatureRewards().Find(featureName);
  return reward ? reward->FeatureIconId : 0;
}

}  // namespace Parts
