#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Object.h"
#include "framework/core/WeakEvent.h"
#include "parts/dormant/clicker/model/config/IStageConfigs.h"

// What the views see of a stage. Positions and bonuses are fractions from 0 to 1, times are seconds.
namespace Parts::ClickerMiniGames {

struct BarSpan {
  float Position = 0;
  float Size = 0;
};

// The zones of a stage's bar, laid out by their sizes.
class IProgressBarActionCache {
 public:
  virtual ProgressBarActionElementType GetType(float cursorPosition) const = 0;  // Bad outside all zones
  virtual const IProgressBarActionConfig& Config() const = 0;
  virtual std::int32_t GetMaxScore() const = 0;
  virtual std::int32_t GetScore(float cursorPosition) const = 0;
  // A boundary belongs to the zone on its left. Returns null outside all zones.
  virtual std::shared_ptr<const IProgressBarActionElementConfig> GetBarElement(float cursorPosition) const = 0;
  virtual BarSpan GetPositionAndSizeNormalized01(const IProgressBarActionElementConfig& element) const = 0;

 protected:
  ~IProgressBarActionCache() = default;
};

// One stage of a mini-game: a cursor on a bar, steered with a single button. Each stage is played once. It is an object
// so that templates can pass it on.
class IStageGameBase : public Object {
 public:
  virtual ClickerMiniGames::StageType StageType() const = 0;
  virtual bool IsStarted() const = 0;  // and not ended
  virtual bool IsEnded() const = 0;
  virtual float ActionCursorPosition() const = 0;
  virtual float Score() const = 0;
  virtual float Bonus() const = 0;
  virtual float TotalTime() const = 0;
  virtual StageGameEndResult EndGameResult() const = 0;  // None until the end
  virtual const IStageConfigBase& Config() const = 0;
  virtual ProgressBarActionElementType CurrentProgressBarActionElementType() const = 0;  // the zone under the cursor
  virtual const IProgressBarActionCache& ProgressBarActionCache() const = 0;

  // Raised after each assignment, even of the same value.
  virtual IWeakObservable<float>& OnActionCursorPositionChange() = 0;
  virtual IWeakObservable<IStageGameBase>& OnStartedEvent() = 0;
  virtual IWeakObservable<IStageGameBase>& OnEndedEvent() = 0;
  virtual IWeakObservable<float>& ScoreChangedEvent() = 0;
  virtual IWeakObservable<float>& BonusChangedEvent() = 0;
  virtual IWeakObservable<ProgressBarActionElementType>& CurrentProgressBarActionType() = 0;
  virtual IWeakObservable<float>& TotalTimeChangedEvent() = 0;

  // The button. Ignored unless the stage is in progress, as is Tick.
  virtual void ClickStart() = 0;
  virtual void ClickEnd() = 0;
  virtual void Tick(float time) = 0;
  virtual bool IsInProgress() const = 0;
  virtual void StartGame() = 0;
};

// A stage with a second cursor, which shows the bonus.
class IStageWithBonusBase : public virtual IStageGameBase {
 public:
  const IStageConfigWithBonusBase& Config() const override = 0;
  virtual float BonusCursorPosition() const = 0;
  virtual IWeakObservable<float>& OnBonusCursorPositionChange() = 0;
};

}  // namespace Parts::ClickerMiniGames
