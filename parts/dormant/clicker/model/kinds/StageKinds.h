#pragma once

#include <cstdint>
#include <memory>
#include <set>

#include "parts/dormant/clicker/model/kinds/StageCaches.h"
#include "parts/dormant/clicker/model/stage/StageGameBase.h"

// The kinds of stages. The rating of a zone is worth that many points a tap or a second.
namespace Parts::ClickerMiniGames {

// The cursor runs across the bar once, and a tap stops it. The zone decides the bonus.
class StageOneClick : public StageGameBase {
 public:
  explicit StageOneClick(std::shared_ptr<const IStageOneClickConfig> config);
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::OneClick; }

 protected:
  void ClickStartInternal() override {}
  void ClickEndInternal() override;
  void InternalTick(float time) override;
  float GetBonus() const override;

 private:
  const std::shared_ptr<const IStageOneClickConfig> _config;
  const BonusListAmountCache _bonusListAmountCache;
};

// Taps hit zones, each of which can be hit once. There are as many tries as there are awesome zones.
class StageOneClickZones : public StageGameWithBonusBase {
 public:
  explicit StageOneClickZones(std::shared_ptr<const IStageOneClickZonesConfig> config);
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::StageOneClickZones; }

 protected:
  void ClickStartInternal() override {}
  void ClickEndInternal() override;
  void InternalTick(float time) override;
  float GetMaxScore() const override { return static_cast<float>(_maxScore); }

 private:
  const std::shared_ptr<const IStageOneClickZonesConfig> _config;
  BouncingCursor _cursor;
  std::set<std::shared_ptr<const IProgressBarActionElementConfig>> _used;
  const std::int32_t _maxScore;
  std::int32_t _triesCount;
};

// Each tap lifts the cursor, which falls back by itself.
class StageRepeatingClick : public StageGameWithBonusBase {
 public:
  explicit StageRepeatingClick(std::shared_ptr<const IStageRepeatingClickConfig> config)
      : StageGameWithBonusBase(config), _config(std::move(config)) {}
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::RepeatingClick; }

 protected:
  void ClickStartInternal() override {}
  void ClickEndInternal() override;
  void InternalTick(float time) override;

 private:
  const std::shared_ptr<const IStageRepeatingClickConfig> _config;
};

// The cursor runs to and fro, and each tap scores the zone under it.
class StageRepeatingClickZones : public StageGameWithBonusBase {
 public:
  explicit StageRepeatingClickZones(std::shared_ptr<const IStageRepeatingClickZonesConfig> config);
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::RepeatingClickZones; }

 protected:
  void ClickStartInternal() override {}
  void ClickEndInternal() override;
  void InternalTick(float time) override;

 private:
  const std::shared_ptr<const IStageRepeatingClickZonesConfig> _config;
  BouncingCursor _cursor;
};

// Holding the button moves the cursor against a drift. The time on each zone scores.
class StageTapAndHold : public StageGameWithBonusBase {
 public:
  explicit StageTapAndHold(std::shared_ptr<const IStageTapAndHoldConfig> config);
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::TapAndHold; }

 protected:
  void ClickStartInternal() override { _isHoldingButton = true; }
  void ClickEndInternal() override { _isHoldingButton = false; }
  void InternalTick(float time) override;

 private:
  const std::shared_ptr<const IStageTapAndHoldConfig> _config;
  ChangeProgressCache _changeProgressCache;
  bool _isHoldingButton = false;
};

}  // namespace Parts::ClickerMiniGames
