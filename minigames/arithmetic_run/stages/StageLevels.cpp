/*
 * Ties the short keys of the stage data to the fields of the records, and declares the three
 * static data groups and the root member that hold them. Lookups start in the group containers: a
 * level is found by its id as text, rewards by their row key, and obstacles come as the whole
 * list. Absent arrays, rows and multipliers turn into empty lists, null or 1, so sparse data needs
 * no special handling by the caller.
 */
#include "minigames/arithmetic_run/stages/StageLevels.h"

#include <charconv>

#include "framework/data/BoolConverter.h"
#include "framework/data/RootMembers.h"
#include "framework/staticdata/StaticData.h"

namespace Zemlo::ArithmeticRun {

TYPE(StaticArithmeticRunPlayer, Bridge) {
  Member("spawn", &StaticArithmeticRunPlayer::_spawnPositionValues);
  Member("speed", &StaticArithmeticRunPlayer::_maxSpeed);
  Member("init_s", &StaticArithmeticRunPlayer::_initialScore);
  Member("acc", &StaticArithmeticRunPlayer::_acceleration);
  Member("dec", &StaticArithmeticRunPlayer::_deceleration);
  Member("a2", &StaticArithmeticRunPlayer::_playerAssetId);
  Member("w", &StaticArithmeticRunPlayer::_initialWeaponConfigId);
  Member("ams", &StaticArithmeticRunPlayer::_armyMaxSize);
  Member("asut", &StaticArithmeticRunPlayer::_armySpawnUnitThreshold);
  Member("mps", &StaticArithmeticRunPlayer::_maxPlayerScore);
  Member("cbdp", &StaticArithmeticRunPlayer::_crowdBehindDamagePlayer).Read<BoolConverter>();
}
// The keys are unique only within one record type: here w is the width of the level, while in the
// player record it is the initial weapon.
TYPE(StaticArithmeticRunLevel, Bridge) {
  Member("l", &StaticArithmeticRunLevel::_length);
  Member("w", &StaticArithmeticRunLevel::_width);
  Member("fldo", &StaticArithmeticRunLevel::_finishLineDistanceOffset);
  Member("p", &StaticArithmeticRunLevel::_playerValue);
  Member("obs", &StaticArithmeticRunLevel::_obstaclesValues);
  Member("ss", &StaticArithmeticRunLevel::_showScore).Read<BoolConverter>();
  Member("cmaf", &StaticArithmeticRunLevel::_continueMovementAfterLevelFinished).Read<BoolConverter>();
  Member("agam", &StaticArithmeticRunLevel::_arithmeticGateAdditionMultiplier);
  Member("agmm", &StaticArithmeticRunLevel::_arithmeticGateMultiplicationMultiplier);
  Member("agdm", &StaticArithmeticRunLevel::_arithmeticGateDivisionMultiplier);
}
TYPE(StaticArithmeticRunObstacle, Bridge) {
  Member("t", &StaticArithmeticRunObstacle::_type);
  Member("a", &StaticArithmeticRunObstacle::_assetId);
}
TYPE(StaticArithmeticRunsReward, Bridge) {
  Member("s", &StaticArithmeticRunsReward::StageNo);
  Member("reward", &StaticArithmeticRunsReward::Reward);
}
TYPE(PlayerArithmeticRun, Bridge) {
  Member("en", &PlayerArithmeticRun::UsedEnergy);
  Member("f_reset", &PlayerArithmeticRun::ResetTimestamp);
  Member("s", &PlayerArithmeticRun::StagesCompleted);
  Member("rewards", &PlayerArithmeticRun::StaticArithmeticRunRewardIds);
}

static const Data::StaticGroup<StaticArithmeticRuns> stageLevels("static_arithmeticruns");
static const Data::StaticGroup<StaticArithmeticRunObstacles> stageObstacles("static_arithmeticrunobstacles");
static const Data::StaticGroup<StaticArithmeticRunsRewards> stageRewards("static_arithmeticrunsrewards");
static const Data::RootMember<PlayerArithmeticRun> stageProgress("player_arithmetic_run");

// The template is created on the first call and shared by later calls until it has failed. While
// one is held, fileId is not looked at, so the owner has to call Clear when the id may have
// changed.
std::shared_ptr<ITemplateAsset> RecordAsset::Get(std::uint64_t fileId) const {
  if (!_asset || _asset->HasFailed()) _asset = std::make_shared<RemoteAsset<SceneObject>>(fileId);
  return _asset;
}

// The text is stored because Id() returns a reference to it. Key 7 gives the id "7", the same text
// that LevelIds builds for that key.
void StaticArithmeticRunLevel::SetKey(std::int32_t key) {
  _key = key;
  _id = std::to_string(key);
}

std::vector<std::shared_ptr<const IObstacleSpawnData>> StaticArithmeticRunLevel::Obstacles() const {
  // The array is null if the level has no obs value, and the level then counts as having no
  // obstacles.
  if (!_obstaclesValues) return {};
  return {_obstaclesValues->Value().begin(), _obstaclesValues->Value().end()};
}

float StaticArithmeticRunLevel::GetProjectileDamageMultiplier(ArithmeticGateOperationType type) const {
  // A multiplier that was not sent counts as 1 and leaves the damage as it is, while a sent 0
  // stays 0.
  const auto valueOf = [](const Primitive<float>& multiplier) { return multiplier.IsSent() ? multiplier.Value() : 1; };
  switch (type) {
    case ArithmeticGateOperationType::Addition:
      return valueOf(_arithmeticGateAdditionMultiplier);
    case ArithmeticGateOperationType::Multiplication:
      return valueOf(_arithmeticGateMultiplicationMultiplier);
    case ArithmeticGateOperationType::Division:
      return valueOf(_arithmeticGateDivisionMultiplier);
    default:
      return 1;
  }
}

std::vector<std::string> StaticArithmeticRuns::LevelIds() const {
  std::vector<std::string> ids;
  for (const std::int32_t key : Keys()) ids.push_back(std::to_string(key));
  return ids;
}

std::shared_ptr<const IStaticLevel> StaticArithmeticRuns::GetLevel(std::string_view levelId) const {
  std::int32_t key = 0;
  const auto [end, error] = std::from_chars(levelId.data(), levelId.data() + levelId.size(), key);
  // The whole text must be a number that fits the key. "12" finds level 12, but "12a" stops before
  // the end, and an empty or too large number reports an error, so these give null.
  return error == std::errc() && end == levelId.data() + levelId.size() ? Get(key) : nullptr;
}

StaticObstacleList StaticArithmeticRunObstacles::GetObstacles() const {
  const auto all = GetAll();
  return {all.begin(), all.end()};
}

ItemConfigs StaticArithmeticRunsRewards::GetRewards(std::int32_t id) const {
  // The id is the key of the reward row. StageNo is not compared here.
  const auto& row = Get(id);
  return row && row->Reward ? row->Reward->GetAllItems() : ItemConfigs();
}

}  // namespace Zemlo::ArithmeticRun
