/*
 * Defines the state and the flow common to the stages, and leaves the reaction to the button, the
 * work per tick and the bonus formula to subclasses. Callers use the public ClickStart, ClickEnd
 * and Tick, which pass on to the internal versions only while the stage is in progress. Subclasses
 * change state through the protected setters, where a new score also renews the bonus.
 * StageGameWithBonusBase adds a cursor that follows that bonus.
 */
#pragma once

#include <memory>
#include <optional>

#include "parts/dormant/clicker/model/stage/IStageGame.h"
#include "parts/dormant/clicker/model/stage/ProgressBarActionCache.h"
#include "parts/dormant/clicker/model/stage/StageEvents.h"

namespace Parts::ClickerMiniGames {

// The rules that all kinds of stages share. A stage must be owned by a shared_ptr, because its events refer to it.
class StageGameBase : public virtual IStageGameBase, public std::enable_shared_from_this<StageGameBase> {
 public:
  bool IsStarted() const override { return _isStarted; }
  bool IsEnded() const override { return _isEnded; }
  float ActionCursorPosition() const override { return _actionCursorPosition; }
  float Score() const override { return _score; }
  float Bonus() const override { return _bonus; }
  float TotalTime() const override { return _totalTime; }
  StageGameEndResult EndGameResult() const override { return _endGameResult; }
  const IStageConfigBase& Config() const override { return *_config; }
  // Worked out from the cursor on each call, so it cannot lag behind the position.
  ProgressBarActionElementType CurrentProgressBarActionElementType() const override {
    return _progressBarActionCache.GetType(_actionCursorPosition);
  }
  const ClickerMiniGames::ProgressBarActionCache& ProgressBarActionCache() const override {
    return _progressBarActionCache;
  }

  IWeakObservable<float>& OnActionCursorPositionChange() override { return _onActionCursorPositionChange; }
  IWeakObservable<IStageGameBase>& OnStartedEvent() override { return _onStartedEvent; }
  IWeakObservable<IStageGameBase>& OnEndedEvent() override { return _onEndedEvent; }
  IWeakObservable<float>& ScoreChangedEvent() override { return _scoreChangedEvent; }
  IWeakObservable<float>& BonusChangedEvent() override { return _bonusChangedEvent; }
  IWeakObservable<ProgressBarActionElementType>& CurrentProgressBarActionType() override {
    return _currentProgressBarActionType;
  }
  IWeakObservable<float>& TotalTimeChangedEvent() override { return _totalTimeChangedEvent; }

  void ClickStart() override;
  void ClickEnd() override;
  void Tick(float time) override;
  bool IsInProgress() const override { return _isStarted && !_isEnded; }
  void StartGame() override;

 protected:
  explicit StageGameBase(std::shared_ptr<const IStageConfigBase> config);

  virtual void ClickStartInternal() = 0;
  virtual void ClickEndInternal() = 0;
  virtual void InternalTick(float time) = 0;
  // SetScore calls it after storing the score and clamps the result to the range from 0 to 1.
  virtual float GetBonus() const = 0;
  // An override must not return a negative value, because SetScore uses it as an upper bound.
  virtual float GetMaxScore() const;

  void SetActionCursorPosition(float value);
  void SetScore(float value);
  void SetBonus(float value);
  // Only the first end counts.
  void EndGame(StageGameEndResult result);

  template <class TEvent, class... TArguments>
  void Publish(const TArguments&... arguments) {
    // Picks the private overload, since TEvent cannot be deduced from the argument.
    // shared_from_this throws if no shared_ptr owns the stage yet, so neither this nor the setters
    // that publish may be used in a constructor.
    Publish(std::make_shared<TEvent>(shared_from_this(), arguments...));
  }

 private:
  static void Publish(std::shared_ptr<IEventData> event);
  void SetTotalTime(float value);
  void CheckGameEndCondition(float time);

  // Has to stay declared before the cache: members are initialised in this order, and the cache is
  // built from this pointer.
  const std::shared_ptr<const IStageConfigBase> _config;
  const ClickerMiniGames::ProgressBarActionCache _progressBarActionCache;
  StageGameEndResult _endGameResult = StageGameEndResult::None;

  WeakEvent<float> _onActionCursorPositionChange;
  WeakEvent<IStageGameBase> _onStartedEvent;
  WeakEvent<IStageGameBase> _onEndedEvent;
  WeakEvent<float> _scoreChangedEvent;
  WeakEvent<float> _bonusChangedEvent;
  WeakEvent<float> _totalTimeChangedEvent;
  WeakEvent<ProgressBarActionElementType> _currentProgressBarActionType;

  float _actionCursorPosition = 0;
  float _score = 0;
  float _bonus = 0;
  bool _isStarted = false;
  // Nothing clears it once set, so calling StartGame again cannot bring the stage back into
  // progress.
  bool _isEnded = false;
  float _totalTime = 0;

  // How long the cursor has stayed on zones of one type.
  std::optional<ProgressBarActionElementType> _lastTimeProgressBarType;
  // Counted only while the config supplies a stay rule.
  float _totalTimeAtBar = 0;
};

// A stage whose bonus is its score as a fraction of the maximum.
class StageGameWithBonusBase : public StageGameBase, public IStageWithBonusBase {
 public:
  const IStageConfigWithBonusBase& Config() const override { return *_config; }
  float BonusCursorPosition() const override { return _bonusCursorPosition; }
  IWeakObservable<float>& OnBonusCursorPositionChange() override { return _onBonusCursorPositionChange; }

  void StartGame() override;

 protected:
  // The base gets a copy before the pointer is moved into this class, so both hold the same
  // config.
  explicit StageGameWithBonusBase(std::shared_ptr<const IStageConfigWithBonusBase> config)
      : StageGameBase(config), _config(std::move(config)) {}

  // Moves the bonus cursor to the current score. Subclasses call it at the end of their own tick.
  void InternalTick(float time) override;
  // A score above 0 implies a maximum above 0, because SetScore clamps to it, so the division is
  // never by zero. A score of 15 out of 30 gives 0.5.
  float GetBonus() const override { return Score() <= 0 ? 0 : Score() / GetMaxScore(); }

 private:
  void SetBonusCursorPosition(float value);

  // Keeps the derived type, which lets Config() return it without a cast; the pointer in the base
  // is private and knows only the common part.
  const std::shared_ptr<const IStageConfigWithBonusBase> _config;
  WeakEvent<float> _onBonusCursorPositionChange;
  float _bonusCursorPosition = 0;
};

}  // namespace Parts::ClickerMiniGames
