/*
 * Wraps a level and passes its properties on unchanged, except that Obstacles adds a bonus bar to
 * the level's own. Use Create to make one: it sets both members, and the getters rely on a level
 * being there.
 */
#pragma once

#include <memory>
#include <string_view>

#include "minigames/arithmetic_run/model/StaticContracts.h"

namespace Zemlo::ArithmeticRun {

// A level with a bonus bar before its finish line.
class LevelWithBonusBar : public IStaticLevel {
 public:
  // `barTemplate` is a template with a BonusBarBehaviour.
  static std::shared_ptr<const IStaticLevel> Create(std::shared_ptr<const IStaticLevel> level,
                                                    std::string_view barTemplate);

  // The string belongs to the wrapped level, which _level keeps alive as long as this object.
  const std::string& Id() const override { return _level->Id(); }
  std::int32_t Length() const override { return _level->Length(); }
  std::int32_t Width() const override { return _level->Width(); }
  // Create places the bar by this offset and Length, so both have to stay those of the wrapped
  // level.
  float FinishLineDistanceOffset() const override { return _level->FinishLineDistanceOffset(); }
  std::vector<std::shared_ptr<const IObstacleSpawnData>> Obstacles() const override;
  std::shared_ptr<const IStaticPlayer> Player() const override { return _level->Player(); }
  bool ShowScore() const override { return _level->ShowScore(); }
  bool ContinueMovementAfterLevelFinished() const override { return _level->ContinueMovementAfterLevelFinished(); }
  std::shared_ptr<const IStaticArithmeticGatesSettings> ArithmeticGatesSettings() const override {
    return _level->ArithmeticGatesSettings();
  }

 private:
  std::shared_ptr<const IStaticLevel> _level;
  std::shared_ptr<const IObstacleSpawnData> _bar;
};

}  // namespace Zemlo::ArithmeticRun
