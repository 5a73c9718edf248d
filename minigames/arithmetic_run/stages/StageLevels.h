/*
 * Holds the typed records behind the stages and the keyed containers that find them. The
 * containers implement the interfaces of the stage contracts, so a level taken from
 * StaticArithmeticRuns serves both as the mini game and as the level to run. A level hands out its
 * player and obstacles. Player and obstacle records create their templates on demand through
 * RecordAsset and drop them when the record is updated.
 */
#pragma once

#include <string>
#include <string_view>

#include "framework/staticdata/LazyMap.h"
#include "minigames/arithmetic_run/stages/MiniGamesContracts.h"
#include "minigames/arithmetic_run/stages/StageObstacles.h"
#include "parts/core/rewards/CoreReward.h"

// The stages' levels, obstacles and rewards in the static data, and the player's progress in the live data.
namespace Zemlo::ArithmeticRun {

// A template that comes with a record. It is loaded anew after a failure.
class RecordAsset {
 public:
  std::shared_ptr<ITemplateAsset> Get(std::uint64_t fileId) const;
  // Drops only this reference. Whoever still holds the template from an earlier Get keeps it
  // alive.
  void Clear() { _asset = nullptr; }

 private:
  // Mutable because the records ask for their template in const getters, and the first request has
  // to store it.
  mutable std::shared_ptr<RemoteAsset<SceneObject>> _asset;
};

class StaticArithmeticRunPlayer : public Bridge, public IStaticPlayer {
 public:
  Vector2 SpawnPosition() const override { return ToVector(_spawnPositionValues); }
  float MaxSpeed() const override { return _maxSpeed; }
  std::int32_t InitialScore() const override { return _initialScore; }
  float Acceleration() const override { return _acceleration; }
  float Deceleration() const override { return _deceleration; }
  std::shared_ptr<ITemplateAsset> Asset() const override { return _asset.Get(_playerAssetId); }
  std::int32_t InitialWeaponId() const override { return _initialWeaponConfigId; }
  std::int32_t ArmyMaxSize() const override { return _armyMaxSize; }
  std::int32_t ArmySpawnUnitThreshold() const override { return _armySpawnUnitThreshold; }
  std::int32_t MaxPlayerScore() const override { return _maxPlayerScore; }
  bool CrowdBehindDamagePlayer() const override { return _crowdBehindDamagePlayer; }

 protected:
  // The update may bring another asset id. Without the reset, Get would go on returning the
  // template of the old id.
  void OnUpdate() override { _asset.Clear(); }

 private:
  friend struct StaticArithmeticRunPlayerType;

  RecordAsset _asset;
  // May be null, in which case ToVector makes the spawn position zero.
  FloatPair _spawnPositionValues;
  float _maxSpeed = 0;
  std::int32_t _initialScore = 0;
  float _acceleration = 0;
  float _deceleration = 0;
  std::uint64_t _playerAssetId = 0;
  // The initial values of these fields are what the getters return when the data leaves the key
  // out, so changing one changes levels that rely on it.
  std::int32_t _initialWeaponConfigId = -1;
  std::int32_t _armyMaxSize = 100;
  std::int32_t _armySpawnUnitThreshold = 1;
  std::int32_t _maxPlayerScore = -1;
  bool _crowdBehindDamagePlayer = false;
};

// One object plays three roles: the level, the entry of the mini game list and the settings for
// its own arithmetic gates.
class StaticArithmeticRunLevel : public Bridge,
                                 public IStaticLevel,
                                 public IMiniGameData,
                                 public IStaticArithmeticGatesSettings,
                                 public std::enable_shared_from_this<StaticArithmeticRunLevel> {
 public:
  // Must run before Id() is used, because the id is not among the members read from the data and
  // is empty until then.
  void SetKey(std::int32_t key);
  std::int32_t Key() const { return _key; }

  const std::string& Id() const override { return _id; }
  std::int32_t Length() const override { return _length; }
  std::int32_t Width() const override { return _width; }
  float FinishLineDistanceOffset() const override { return _finishLineDistanceOffset; }
  std::vector<std::shared_ptr<const IObstacleSpawnData>> Obstacles() const override;
  // Null if the level's data has no player.
  std::shared_ptr<const IStaticPlayer> Player() const override { return _playerValue; }
  bool ShowScore() const override { return _showScore; }
  bool ContinueMovementAfterLevelFinished() const override { return _continueMovementAfterLevelFinished; }
  std::shared_ptr<const IStaticArithmeticGatesSettings> ArithmeticGatesSettings() const override {
    // Shares ownership with the level, so the settings keep the level alive. This needs a level
    // that is already owned by a shared_ptr, otherwise shared_from_this throws.
    return shared_from_this();
  }
  float GetProjectileDamageMultiplier(ArithmeticGateOperationType type) const override;

 private:
  friend struct StaticArithmeticRunLevelType;

  std::int32_t _key = 0;
  std::string _id;  // the key as text
  std::int32_t _length = 0;
  std::int32_t _width = 0;
  float _finishLineDistanceOffset = 0;
  std::shared_ptr<StaticArithmeticRunPlayer> _playerValue;
  std::shared_ptr<ArithmeticRunLevelObstacles> _obstaclesValues;
  bool _showScore = false;
  bool _continueMovementAfterLevelFinished = false;
  // Primitive remembers whether a value was sent, which a plain float could not do: a missing
  // multiplier has to become 1 and not 0.
  Primitive<float> _arithmeticGateAdditionMultiplier;
  Primitive<float> _arithmeticGateMultiplicationMultiplier;
  Primitive<float> _arithmeticGateDivisionMultiplier;
};

class StaticArithmeticRunObstacle : public Bridge, public IStaticObstacle {
 public:
  // The key is not one of the members bound to the data, so it has to be handed in. It becomes the
  // Id() of the obstacle.
  void SetKey(std::int32_t key) { _key = key; }

  std::int32_t Id() const override { return _key; }
  ObstacleType Type() const override { return _type; }
  std::shared_ptr<ITemplateAsset> Asset() const override { return _asset.Get(_assetId); }

 protected:
  // As with the player record, a changed asset id must not leave the old template in use.
  void OnUpdate() override { _asset.Clear(); }

 private:
  friend struct StaticArithmeticRunObstacleType;

  RecordAsset _asset;
  std::int32_t _key = 0;
  ObstacleType _type = ObstacleType::ArithmeticGate;
  std::uint64_t _assetId = 0;
};

class StaticArithmeticRunsReward : public Bridge {
 public:
  std::int32_t StageNo = 0;
  // May be null. GetRewards then returns an empty list.
  std::shared_ptr<CoreReward> Reward;
};

// GetGame and GetLevel reach the same records, one by the numeric key and the other by its text
// form.
class StaticArithmeticRuns : public LazyMap<std::int32_t, StaticArithmeticRunLevel>, public IMiniGamesData {
 public:
  using LazyMap::LazyMap;

  std::shared_ptr<IMiniGameData> GetGame(std::int32_t id) const override { return Get(id); }
  std::vector<std::string> LevelIds() const;
  std::shared_ptr<const IStaticLevel> GetLevel(std::string_view levelId) const;  // null if there is none
};

class StaticArithmeticRunObstacles : public LazyMap<std::int32_t, StaticArithmeticRunObstacle>,
                                     public IMiniGamesObstacles {
 public:
  using LazyMap::LazyMap;

  // Collects the records of the whole map into a new list, so the caller's list does not follow
  // later changes of the map.
  StaticObstacleList GetObstacles() const override;
};

class StaticArithmeticRunsRewards : public LazyMap<std::int32_t, StaticArithmeticRunsReward>, public IMiniGamesRewards {
 public:
  using LazyMap::LazyMap;

  // Empty if the row is missing or has no reward.
  ItemConfigs GetRewards(std::int32_t id) const override;
};

// The fields are inherited and get filled through the binding in StageLevels.cpp. The separate
// type gives the root member and the listeners of its changes something to name.
class PlayerArithmeticRun : public IMiniGamesPlayer {};

}  // namespace Zemlo::ArithmeticRun
