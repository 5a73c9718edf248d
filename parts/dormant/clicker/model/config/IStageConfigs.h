#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "parts/dormant/clicker/model/config/StageEnums.h"

// How a stage is configured. Positions are fractions of the bar, from 0 to 1, and speeds are such fractions per second.
// Lists contain no null entries.
namespace Parts::ClickerMiniGames {

class IProgressBarActionElementConfig {
 public:
  virtual std::int32_t Size() const = 0;  // relative to the other zones
  virtual ProgressBarActionElementType Type() const = 0;
  virtual std::int32_t RatingValue() const = 0;

 protected:
  ~IProgressBarActionElementConfig() = default;
};

using ProgressBarActionElements = std::vector<std::shared_ptr<const IProgressBarActionElementConfig>>;

class IProgressBarActionConfig {
 public:
  virtual ProgressBarActionElements Elements() const = 0;  // from left to right
  virtual float CursorStartPositionNormalized01() const = 0;

 protected:
  ~IProgressBarActionConfig() = default;
};

class IBonusAmount {
 public:
  virtual ProgressBarActionElementType Type() const = 0;
  virtual float Bonus() const = 0;

 protected:
  ~IBonusAmount() = default;
};

class IListBonusAmount {
 public:
  virtual std::vector<std::shared_ptr<const IBonusAmount>> Bonuses() const = 0;

 protected:
  ~IListBonusAmount() = default;
};

// Pulls the cursor to a position, beginning at a time of the stage.
class IChangeProgressConfig {
 public:
  virtual float TimeSeconds() const = 0;
  virtual float ChangeProgress() const = 0;

 protected:
  ~IChangeProgressConfig() = default;
};

class IChangeProgressConfigs {
 public:
  virtual float ChangeProgressTime() const = 0;  // the duration of each pull in seconds
  virtual std::vector<std::shared_ptr<const IChangeProgressConfig>> ChangeProgress() const = 0;

 protected:
  ~IChangeProgressConfigs() = default;
};

// The stage is lost when the cursor stays on zones of this type for that long.
class ILostByTooLongStayAtBar {
 public:
  virtual ProgressBarActionElementType BarType() const = 0;
  virtual float DurationOnBarType() const = 0;

 protected:
  ~ILostByTooLongStayAtBar() = default;
};

class IStageConfigBase {
 public:
  virtual ClickerMiniGames::StageType StageType() const = 0;
  virtual ClickerMiniGames::VisualizationType VisualizationType() const = 0;
  virtual std::shared_ptr<const IProgressBarActionConfig> ProgressBarActionConfig() const = 0;
  virtual float GameDuration() const = 0;
  virtual float MaxScoreModifier() const = 0;
  virtual std::shared_ptr<const ILostByTooLongStayAtBar> LostByTooLongStayAtBar() const = 0;  // null: no such rule

 protected:
  ~IStageConfigBase() = default;
};

class IStageConfigWithBonusBase : public virtual IStageConfigBase {
 public:
  virtual float BonusCursorStartPositionNormalized01() const = 0;

 protected:
  ~IStageConfigWithBonusBase() = default;
};

class IStageOneClickConfig : public virtual IStageConfigBase {
 public:
  virtual float MovePerSeconds() const = 0;
  virtual std::shared_ptr<const IListBonusAmount> ListBonusAmount() const = 0;

 protected:
  ~IStageOneClickConfig() = default;
};

class IStageOneClickZonesConfig : public virtual IStageConfigWithBonusBase {
 public:
  virtual float MovePerSeconds() const = 0;
  virtual std::int32_t CursorBackXTimes() const = 0;  // how often the cursor turns at an end of the bar
  virtual bool EndGameWhenBonusFull() const = 0;
  virtual bool FinishGameWhenReachMaxProgress() const = 0;

 protected:
  ~IStageOneClickZonesConfig() = default;
};

class IStageRepeatingClickConfig : public virtual IStageConfigWithBonusBase {
 public:
  virtual float TapAddAmount() const = 0;
  virtual float SubtractProgressPerSeconds() const = 0;  // negative: the cursor falls back
  virtual bool FinishGameWhenReachMaxProgress() const = 0;

 protected:
  ~IStageRepeatingClickConfig() = default;
};

class IStageRepeatingClickZonesConfig : public virtual IStageConfigWithBonusBase {
 public:
  virtual float MovePerSeconds() const = 0;
  virtual std::int32_t CursorBackXTimes() const = 0;
  virtual bool EndGameWhenBonusFull() const = 0;

 protected:
  ~IStageRepeatingClickZonesConfig() = default;
};

class IStageTapAndHoldConfig : public virtual IStageConfigWithBonusBase {
 public:
  virtual float MoveCursorPerSecondWhenTap() const = 0;
  virtual float GlobalChangeProgressPerSeconds() const = 0;
  virtual std::shared_ptr<const IChangeProgressConfigs> ChangeProgress() const = 0;

 protected:
  ~IStageTapAndHoldConfig() = default;
};

}  // namespace Parts::ClickerMiniGames
