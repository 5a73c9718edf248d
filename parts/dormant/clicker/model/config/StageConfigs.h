/*
 * Holds stage configurations read from JSON and exposes them through read-only interfaces.
 * StageConfigType carries just the kind of stage, StageConfigBase adds the settings common to all
 * kinds, and the concrete classes add those of their own kind, four of them by way of
 * StageConfigWithBonusBase. The private members are filled by the TYPE blocks in the .cpp file.
 * They start at zero, false or null, so an object has defined values before it is read.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Array.h"
#include "parts/dormant/clicker/model/config/IStageConfigs.h"

// Stage configurations as the static data has them, in JSON.
namespace Parts::ClickerMiniGames {

// One zone of the bar. Its size is a weight and not a length: zones of sizes 1, 2 and 1 take up a
// quarter, a half and a quarter of the bar.
class ProgressBarActionElementConfig : public Bridge, public IProgressBarActionElementConfig {
 public:
  std::int32_t Index = 0;  // position in the bar
  void SetIndex(std::int32_t index) { Index = index; }

  std::int32_t Size() const override { return _size; }
  ProgressBarActionElementType Type() const override { return _type; }
  std::int32_t RatingValue() const override { return _ratingValue; }

 private:
  // Gives the TYPE block access to the private members. The friend is declared in this namespace,
  // so the block has to be there too. The other classes with private members follow the same
  // pattern.
  friend struct ProgressBarActionElementConfigType;

  std::int32_t _size = 0;
  ProgressBarActionElementType _type = {};
  std::int32_t _ratingValue = 0;
};

class ProgressBarActionConfig : public Bridge, public IProgressBarActionConfig {
 public:
  ProgressBarActionElements Elements() const override;
  float CursorStartPositionNormalized01() const override { return _cursorStartPositionNormalized01; }

 private:
  friend struct ProgressBarActionConfigType;

  // Null if the data has no list. Elements() then returns an empty vector.
  std::shared_ptr<Array<ProgressBarActionElementConfig>> _elements;
  float _cursorStartPositionNormalized01 = 0;
};

class BonusAmount : public Bridge, public IBonusAmount {
 public:
  // Not part of IBonusAmount, so users of the interface see only the order of the list.
  std::int32_t Index = 0;
  void SetIndex(std::int32_t index) { Index = index; }

  ProgressBarActionElementType Type() const override { return _type; }
  float Bonus() const override { return _bonus; }

 private:
  friend struct BonusAmountType;

  ProgressBarActionElementType _type = {};
  float _bonus = 0;
};

class ListBonusAmount : public Bridge, public IListBonusAmount {
 public:
  std::vector<std::shared_ptr<const IBonusAmount>> Bonuses() const override;

 private:
  friend struct ListBonusAmountType;
  std::shared_ptr<Array<BonusAmount>> _bonuses;
};

class ChangeProgressConfig : public Bridge, public IChangeProgressConfig {
 public:
  std::int32_t Index = 0;
  void SetIndex(std::int32_t index) { Index = index; }

  float TimeSeconds() const override { return _timeSeconds; }
  float ChangeProgress() const override { return _changeProgress; }

 private:
  friend struct ChangeProgressConfigType;

  float _timeSeconds = 0;
  float _changeProgress = 0;
};

// The duration is stored once for all pulls, while each entry has its own start and target. With a
// ChangeProgressTime of 0.5, an entry with time 2 and target 0.8 pulls the cursor towards 0.8 from
// second 2 to second 2.5.
class ChangeProgressConfigs : public Bridge, public IChangeProgressConfigs {
 public:
  float ChangeProgressTime() const override { return _changeProgressTime; }
  std::vector<std::shared_ptr<const IChangeProgressConfig>> ChangeProgress() const override;

 private:
  friend struct ChangeProgressConfigsType;

  float _changeProgressTime = 0;
  std::shared_ptr<Array<ChangeProgressConfig>> _changeProgress;
};

// There is no flag to switch the rule off. A stage without it has a null pointer in place of this
// object.
class LostByTooLongStayAtBar : public Bridge, public ILostByTooLongStayAtBar {
 public:
  ProgressBarActionElementType BarType() const override { return _barType; }
  float DurationOnBarType() const override { return _durationOnBarType; }

 private:
  friend struct LostByTooLongStayAtBarType;

  ProgressBarActionElementType _barType = {};
  float _durationOnBarType = 0;
};

// Read first, to find out which class the rest needs.
class StageConfigType : public Bridge {
 public:
  // Public, so that the class can be chosen from it. StageConfigBase inherits the field and
  // returns it from StageType().
  ClickerMiniGames::StageType KindOfStage = {};
};

// The interface is a virtual base because a concrete stage reaches it twice, through this class
// and through its own interface. With one shared copy, the overrides here serve both paths.
// Otherwise the concrete classes would stay abstract.
class StageConfigBase : public StageConfigType, public virtual IStageConfigBase {
 public:
  ClickerMiniGames::StageType StageType() const override { return KindOfStage; }
  // The enum is qualified because the plain name would find this method inside the class. The
  // members below qualify their types for the same reason.
  ClickerMiniGames::VisualizationType VisualizationType() const override { return _visualizationType; }
  // Lets the type given by an item's stage entry replace the configured one. Call it after
  // reading, since reading sets the same member.
  void SetVisualizationType(ClickerMiniGames::VisualizationType type) { _visualizationType = type; }
  std::shared_ptr<const IProgressBarActionConfig> ProgressBarActionConfig() const override { return _bar; }
  float GameDuration() const override { return _gameDuration; }
  float MaxScoreModifier() const override { return _maxScoreModifier; }
  std::shared_ptr<const ILostByTooLongStayAtBar> LostByTooLongStayAtBar() const override { return _lostByStaying; }

 private:
  friend struct StageConfigBaseType;

  ClickerMiniGames::VisualizationType _visualizationType = {};
  // Null if the data has no bar, and the accessor passes that null on to the caller.
  std::shared_ptr<ClickerMiniGames::ProgressBarActionConfig> _bar;
  float _gameDuration = 0;
  float _maxScoreModifier = 0;
  std::shared_ptr<ClickerMiniGames::LostByTooLongStayAtBar> _lostByStaying;
};

// Base of the kinds with a separate start position for the bonus cursor. StageOneClickConfig does
// not derive from it and has a list of bonuses instead.
class StageConfigWithBonusBase : public StageConfigBase, public virtual IStageConfigWithBonusBase {
 public:
  float BonusCursorStartPositionNormalized01() const override { return _bonusCursorStartPositionNormalized01; }

 private:
  friend struct StageConfigWithBonusBaseType;
  float _bonusCursorStartPositionNormalized01 = 0;
};

class StageOneClickConfig : public StageConfigBase, public IStageOneClickConfig {
 public:
  // At 0.5 the cursor needs two seconds to cross the whole bar.
  float MovePerSeconds() const override { return _movePerSeconds; }
  // May be null, unlike the vector that Bonuses() returns, so check it first.
  std::shared_ptr<const IListBonusAmount> ListBonusAmount() const override { return _listBonusAmount; }

 private:
  friend struct StageOneClickConfigType;

  float _movePerSeconds = 0;
  std::shared_ptr<ClickerMiniGames::ListBonusAmount> _listBonusAmount;
};

class StageOneClickZonesConfig : public StageConfigWithBonusBase, public IStageOneClickZonesConfig {
 public:
  float MovePerSeconds() const override { return _movePerSeconds; }
  std::int32_t CursorBackXTimes() const override { return _cursorBackXTimes; }
  bool EndGameWhenBonusFull() const override { return _endGameWhenBonusFull; }
  bool FinishGameWhenReachMaxProgress() const override { return _finishGameWhenReachMaxProgress; }

 private:
  friend struct StageOneClickZonesConfigType;

  float _movePerSeconds = 0;
  // Counts turns, not passes: 0 means a single pass over the bar, and 1 means one there and one
  // back.
  std::int32_t _cursorBackXTimes = 0;
  bool _endGameWhenBonusFull = false;
  bool _finishGameWhenReachMaxProgress = false;
};

// Has no steady speed like the OneClick kinds: the cursor advances by an amount per tap, and a
// signed change per second works alongside.
class StageRepeatingClickConfig : public StageConfigWithBonusBase, public IStageRepeatingClickConfig {
 public:
  float TapAddAmount() const override { return _tapAddAmount; }
  float SubtractProgressPerSeconds() const override { return _subtractProgressPerSeconds; }
  bool FinishGameWhenReachMaxProgress() const override { return _finishGameWhenReachMaxProgress; }

 private:
  friend struct StageRepeatingClickConfigType;

  float _tapAddAmount = 0;
  float _subtractProgressPerSeconds = 0;
  bool _finishGameWhenReachMaxProgress = false;
};

// Has the same settings as StageOneClickZonesConfig except for FinishGameWhenReachMaxProgress,
// which its interface does not offer either.
class StageRepeatingClickZonesConfig : public StageConfigWithBonusBase, public IStageRepeatingClickZonesConfig {
 public:
  float MovePerSeconds() const override { return _movePerSeconds; }
  std::int32_t CursorBackXTimes() const override { return _cursorBackXTimes; }
  bool EndGameWhenBonusFull() const override { return _endGameWhenBonusFull; }

 private:
  friend struct StageRepeatingClickZonesConfigType;

  float _movePerSeconds = 0;
  std::int32_t _cursorBackXTimes = 0;
  bool _endGameWhenBonusFull = false;
};

// Combines two speeds, both in fractions of the bar per second, with an optional list of timed
// pulls.
class StageTapAndHoldConfig : public StageConfigWithBonusBase, public IStageTapAndHoldConfig {
 public:
  float MoveCursorPerSecondWhenTap() const override { return _moveCursorPerSecondWhenTap; }
  float GlobalChangeProgressPerSeconds() const override { return _globalChangeProgressPerSeconds; }
  std::shared_ptr<const IChangeProgressConfigs> ChangeProgress() const override { return _changeProgress; }

 private:
  friend struct StageTapAndHoldConfigType;

  float _moveCursorPerSecondWhenTap = 0;
  float _globalChangeProgressPerSeconds = 0;
  // Null if the stage has no pulls, so check it before asking for their duration.
  std::shared_ptr<ChangeProgressConfigs> _changeProgress;
};

}  // namespace Parts::ClickerMiniGames
