/*
 * Builds a level that has one obstacle more than the level it wraps: a bonus bar just before the
 * finish line. Create reads the bar's settings from the BonusBarBehaviour of a template and copies
 * them into the parameter classes here. The level then hands them out as ordinary spawn data,
 * which ObstaclesFactory turns into a BonusBarObstacle.
 */
#include "minigames/arithmetic_run/host/LevelWithBonusBar.h"

#include "engine/template/Templates.h"
#include "minigames/arithmetic_run/host/BonusBarBehaviour.h"

namespace Zemlo::ArithmeticRun {

namespace {

// That entry must have the type BonusBar, because ObstaclesFactory picks the expected parameters
// by the entry's type and throws if they do not fit.
constexpr std::int32_t BonusBarId = 12;      // in content/settings/run/DataObject.json
constexpr float DistanceFromFinishLine = 4;  // units of length

class BonusConfig : public IBonusBarParameters::IBonusBatBonusConfig {
 public:
  explicit BonusConfig(const BonusBarBehaviour::BonusData& row)
      : _percentage(row.Percentage), _value(row.Value), _color(row.Color.ToText()) {}
  float Percentage() const override { return _percentage; }
  std::int32_t Value() const override { return _value; }
  const std::string& ColorHex() const override { return _color; }

 private:
  const float _percentage;
  const std::int32_t _value;
  const std::string _color;
};

class BonusBarParameters : public IBonusBarParameters {
 public:
  explicit BonusBarParameters(const BonusBarBehaviour& bar)
      : _isBouncing(bar.Bouncing()), _animationTime(bar.AnimationTime()) {
    for (const auto& row : bar.Rows()) _bonuses.push_back(std::make_shared<BonusConfig>(row));
  }
  bool Bouncing() const override { return _isBouncing; }
  float AnimationTime() const override { return _animationTime; }
  std::vector<std::shared_ptr<const IBonusBatBonusConfig>> Bonuses() const override { return _bonuses; }

 private:
  const bool _isBouncing;
  const float _animationTime;
  std::vector<std::shared_ptr<const IBonusBatBonusConfig>> _bonuses;
};

class BonusBarSpawnData : public IObstacleSpawnData {
 public:
  BonusBarSpawnData(float distance, const BonusBarBehaviour& bar)
      : _distance(distance), _parameters(std::make_shared<BonusBarParameters>(bar)) {}
  std::int32_t ObstacleConfigId() const override { return BonusBarId; }
  Vector2 SpawnPosition() const override { return {0.5f, _distance}; }
  std::shared_ptr<const IObstacleMovement> BaseMovement() const override { return nullptr; }
  std::shared_ptr<const IObstacleParameters> Parameters() const override { return _parameters; }

 private:
  const float _distance;
  const std::shared_ptr<const IObstacleParameters> _parameters;
};

}  // namespace

std::shared_ptr<const IStaticLevel> LevelWithBonusBar::Create(std::shared_ptr<const IStaticLevel> level,
                                                              std::string_view barTemplate) {
  const auto* bar = Templates::Get(barTemplate).GetComponent<BonusBarBehaviour>();
  // A null level comes back as null, and a template without a BonusBarBehaviour leaves the level
  // as it was, without an error.
  if (!level || bar == nullptr) return level;
  // With a length of 100 and an offset of 10 the finish line is at 90, and the bar stands at 86.
  // This has to be worked out before the level is moved away below.
  const float finishLine = static_cast<float>(level->Length()) - level->FinishLineDistanceOffset();
  auto longer = std::make_shared<LevelWithBonusBar>();
  longer->_bar = std::make_shared<BonusBarSpawnData>(finishLine - DistanceFromFinishLine, *bar);
  longer->_level = std::move(level);
  return longer;
}

std::vector<std::shared_ptr<const IObstacleSpawnData>> LevelWithBonusBar::Obstacles() const {
  auto obstacles = _level->Obstacles();
  // The bar goes last, so the level's own obstacles keep their instance ids, which
  // ObstaclesFactory counts in list order. The list is a copy, and the wrapped level stays
  // unchanged.
  obstacles.push_back(_bar);
  return obstacles;
}

}  // namespace Zemlo::ArithmeticRun
