/*
 * Holds the settings of the five kinds of stages and of their parts, and offers them through
 * read-only interfaces. Fields are private, have defaults and are filled through the friend
 * structs; the getters return them as const. StageConfigBase carries what the stages have in
 * common, StageConfigWithBonusBase adds the start of a second cursor, and each final class adds
 * its own values and reports its StageType. Nested parts start as default objects instead of null
 * pointers.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "parts/dormant/clicker/model/config/IStageConfigs.h"

// Stage configurations as settings assets have them.
namespace Parts::ClickerMiniGames::ModelSettingsAssets {

class ProgressBarActionElementConfig final : public IProgressBarActionElementConfig {
 public:
  std::int32_t Size() const override { return _size; }
  ProgressBarActionElementType Type() const override { return _type; }
  std::int32_t RatingValue() const override { return _ratingValue; }

 private:
  friend struct ProgressBarActionElementConfigType;

  ProgressBarActionElementType _type = ProgressBarActionElementType::Good;
  // A relative weight, not a length: ProgressBarActionCache divides it by the sum of the sizes.
  // Next to a single zone of size 3, a size of 1 covers a quarter of the bar.
  std::int32_t _size = 1;
  // The score of the zone. The highest rating on the bar also goes into the stage's maximum score.
  std::int32_t _ratingValue = 1;
};

class ProgressBarActionConfig final : public IProgressBarActionConfig {
 public:
  ProgressBarActionElements Elements() const override;
  float CursorStartPositionNormalized01() const override { return _cursorStartPositionNormalized01; }

 private:
  friend struct ProgressBarActionConfigType;

  // May contain null entries, which Elements() leaves out. The order is the order of the zones
  // from left to right.
  std::vector<std::shared_ptr<ProgressBarActionElementConfig>> _elements;
  // StageGameBase clamps it to the range from 0 to 1 when the stage starts.
  float _cursorStartPositionNormalized01 = 0;
};

class BonusAmount final : public IBonusAmount {
 public:
  ProgressBarActionElementType Type() const override { return _type; }
  float Bonus() const override { return _bonus; }

 private:
  friend struct BonusAmountType;

  // Starts as Bad, whereas a bar element starts as Good.
  ProgressBarActionElementType _type = ProgressBarActionElementType::Bad;
  float _bonus = 0;
};

class ListBonusAmount final : public IListBonusAmount {
 public:
  std::vector<std::shared_ptr<const IBonusAmount>> Bonuses() const override;

 private:
  friend struct ListBonusAmountType;
  std::vector<std::shared_ptr<BonusAmount>> _bonuses;
};

class ChangeProgressConfig final : public IChangeProgressConfig {
 public:
  float TimeSeconds() const override { return _timeSeconds; }
  float ChangeProgress() const override { return _changeProgress; }

 private:
  friend struct ChangeProgressConfigType;

  float _timeSeconds = 0;
  // Carries its own sign; the default is a decrease.
  float _changeProgress = -0.05f;
};

class ChangeProgressConfigs final : public IChangeProgressConfigs {
 public:
  float ChangeProgressTime() const override { return _changeProgressTime; }
  std::vector<std::shared_ptr<const IChangeProgressConfig>> ChangeProgress() const override;

 private:
  friend struct ChangeProgressConfigsType;

  float _changeProgressTime = 0.5f;
  // Null entries are left out by ChangeProgress().
  std::vector<std::shared_ptr<ChangeProgressConfig>> _progressConfigs;
};

class LostByTooLongStayAtBar final : public ILostByTooLongStayAtBar {
 public:
  ProgressBarActionElementType BarType() const override { return _barType; }
  float DurationOnBarType() const override { return _durationOnBarType; }

 private:
  friend struct LostByTooLongStayAtBarType;

  // Bad is also what the bar reports outside its zones, so with this default the time spent there
  // counts too.
  ProgressBarActionElementType _barType = ProgressBarActionElementType::Bad;
  // In seconds, compared with an unbroken stay on zones of this type. Moving to another zone of
  // the same type does not restart the count.
  float _durationOnBarType = 3;
};

// Leaves StageType() to the final classes. The interface is a virtual base so that a class which
// also inherits it virtually through its own stage interface has a single IStageConfigBase, served
// by the getters here.
class StageConfigBase : public virtual IStageConfigBase {
 public:
  ClickerMiniGames::VisualizationType VisualizationType() const override { return _visualizationType; }
  std::shared_ptr<const IProgressBarActionConfig> ProgressBarActionConfig() const override {
    return _progressBarActionConfig;
  }
  float GameDuration() const override { return _gameDuration; }
  float MaxScoreModifier() const override { return _maxScoreModifier; }
  std::shared_ptr<const ILostByTooLongStayAtBar> LostByTooLongStayAtBar() const override {
    // Null means that there is no such rule, and StageGameBase then skips the check. The stored
    // settings remain as they are.
    return _enableLostByTooLongStayAtBar ? _lostByTooLongStayAtBar : nullptr;
  }

 protected:
  StageConfigBase() = default;
  // Protected, so that only a subclass can be created or destroyed.
  ~StageConfigBase() = default;

 private:
  friend struct StageConfigBaseType;

  ClickerMiniGames::VisualizationType _visualizationType = {};
  // The qualified name is necessary, because inside this class the plain one means the getter. The
  // default object has no zones but is not null, which matters as ProgressBarActionCache reads it
  // in its constructor.
  std::shared_ptr<ModelSettingsAssets::ProgressBarActionConfig> _progressBarActionConfig =
      std::make_shared<ModelSettingsAssets::ProgressBarActionConfig>();
  // In seconds. Reaching it ends the stage with Success, and it is also a factor of the maximum
  // score, so a longer stage needs more score for the same bonus.
  float _gameDuration = 10;
  // Scales the score that counts as full. With 10 seconds and a best rating of 2, a modifier of 1
  // gives a maximum of 20 and 0.5 gives 10.
  float _maxScoreModifier = 1;
  bool _enableLostByTooLongStayAtBar = false;
  std::shared_ptr<ModelSettingsAssets::LostByTooLongStayAtBar> _lostByTooLongStayAtBar =
      std::make_shared<ModelSettingsAssets::LostByTooLongStayAtBar>();
};

class StageConfigWithBonusBase : public StageConfigBase, public virtual IStageConfigWithBonusBase {
 public:
  float BonusCursorStartPositionNormalized01() const override { return _bonusCursorStartPositionNormalized01; }

 protected:
  StageConfigWithBonusBase() = default;
  ~StageConfigWithBonusBase() = default;

 private:
  friend struct StageConfigWithBonusBaseType;
  // Holds only until the first tick that updates the bonus cursor, which from then on follows the
  // bonus.
  float _bonusCursorStartPositionNormalized01 = 0;
};

// Built on the plain base: it has a list of bonuses by zone type and no start position for a bonus
// cursor.
class StageOneClickConfig final : public StageConfigBase, public IStageOneClickConfig {
 public:
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::OneClick; }
  float MovePerSeconds() const override { return _movePerSeconds; }
  std::shared_ptr<const IListBonusAmount> ListBonusAmount() const override { return _listBonusAmount; }

 private:
  friend struct StageOneClickConfigType;

  float _movePerSeconds = 0.3f;
  // Starts as an empty list, so Bonuses() can be called without any entries being set.
  std::shared_ptr<ModelSettingsAssets::ListBonusAmount> _listBonusAmount =
      std::make_shared<ModelSettingsAssets::ListBonusAmount>();
};

class StageOneClickZonesConfig final : public StageConfigWithBonusBase, public IStageOneClickZonesConfig {
 public:
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::StageOneClickZones; }
  float MovePerSeconds() const override { return _movePerSeconds; }
  std::int32_t CursorBackXTimes() const override { return _cursorBackXTimes; }
  bool EndGameWhenBonusFull() const override { return _endGameWhenBonusFull; }
  bool FinishGameWhenReachMaxProgress() const override { return _finishGameWhenReachMaxProgress; }

 private:
  friend struct StageOneClickZonesConfigType;

  float _movePerSeconds = 0.3f;
  std::int32_t _cursorBackXTimes = 0;
  bool _endGameWhenBonusFull = false;
  // Starts false, while the field of the same name in StageRepeatingClickConfig starts true.
  bool _finishGameWhenReachMaxProgress = false;
};

class StageRepeatingClickConfig final : public StageConfigWithBonusBase, public IStageRepeatingClickConfig {
 public:
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::RepeatingClick; }
  float TapAddAmount() const override { return _tapAddAmount; }
  float SubtractProgressPerSeconds() const override { return _subtractProgressPerSeconds; }
  bool FinishGameWhenReachMaxProgress() const override { return _finishGameWhenReachMaxProgress; }

 private:
  friend struct StageRepeatingClickConfigType;

  float _tapAddAmount = 0.15f;
  // Already negative by default, so the sign is part of the value.
  float _subtractProgressPerSeconds = -0.3f;
  bool _finishGameWhenReachMaxProgress = true;
};

class StageRepeatingClickZonesConfig final : public StageConfigWithBonusBase, public IStageRepeatingClickZonesConfig {
 public:
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::RepeatingClickZones; }
  float MovePerSeconds() const override { return _movePerSeconds; }
  std::int32_t CursorBackXTimes() const override { return _cursorBackXTimes; }
  bool EndGameWhenBonusFull() const override { return _endGameWhenBonusFull; }

 private:
  friend struct StageRepeatingClickZonesConfigType;

  float _movePerSeconds = 0.3f;
  std::int32_t _cursorBackXTimes = 0;
  bool _endGameWhenBonusFull = false;
};

class StageTapAndHoldConfig final : public StageConfigWithBonusBase, public IStageTapAndHoldConfig {
 public:
  ClickerMiniGames::StageType StageType() const override { return ClickerMiniGames::StageType::TapAndHold; }
  float MoveCursorPerSecondWhenTap() const override { return _moveCursorPerSecondWhenTap; }
  float GlobalChangeProgressPerSeconds() const override { return _globalChangeProgressPerSeconds; }
  // The name recurs on three levels: this one returns the group, ChangeProgress() of the group
  // returns its list, and ChangeProgress() of an entry is the number.
  std::shared_ptr<const IChangeProgressConfigs> ChangeProgress() const override { return _changeProgressConfigs; }

 private:
  friend struct StageTapAndHoldConfigType;

  float _moveCursorPerSecondWhenTap = 0.1f;
  float _globalChangeProgressPerSeconds = -0.03f;
  // Needs no qualified name, since the getter is called differently from the class.
  std::shared_ptr<ChangeProgressConfigs> _changeProgressConfigs = std::make_shared<ChangeProgressConfigs>();
};

}  // namespace Parts::ClickerMiniGames::ModelSettingsAssets
