/*
 * Binds the stage configuration classes to their JSON keys and lists the value names of their
 * enums. Each type names its base class, so the settings that stages share are bound once. The
 * accessors at the end present the lists that were read through their interfaces, all by way of
 * ItemsOf, which drops null entries.
 */
#include "parts/dormant/clicker/model/config/StageConfigs.h"

#include "framework/data/BoolConverter.h"

namespace Parts::ClickerMiniGames {

// For these three enums an unknown value is read as zero. The members of these types also start at
// zero, so a misspelt name looks the same as a missing key.
ENUM(StageType, Null, RepeatingClick, OneClick, TapAndHold, RepeatingClickZones, StageOneClickZones).UnknownIsZero();
ENUM(VisualizationType, Null, ReadingBook, Slicing, PanCooking).UnknownIsZero();
ENUM(ProgressBarActionElementType, Bad, Ok, Good, Awesome).UnknownIsZero();

TYPE(ProgressBarActionElementConfig, Bridge) {
  Member("__index", &ProgressBarActionElementConfig::Index);
  Member("Size", &ProgressBarActionElementConfig::_size);
  Member("Type", &ProgressBarActionElementConfig::_type);
  Member("RatingValue", &ProgressBarActionElementConfig::_ratingValue);
}
TYPE(ProgressBarActionConfig, Bridge) {
  Member("Elements", &ProgressBarActionConfig::_elements);
  Member("CursorStartPositionNormalized01", &ProgressBarActionConfig::_cursorStartPositionNormalized01);
}
TYPE(BonusAmount, Bridge) {
  Member("__index", &BonusAmount::Index);
  Member("Type", &BonusAmount::_type);
  Member("Bonus", &BonusAmount::_bonus);
}
TYPE(ListBonusAmount, Bridge) {
  Member("Bonuses", &ListBonusAmount::_bonuses);
}
TYPE(ChangeProgressConfig, Bridge) {
  Member("__index", &ChangeProgressConfig::Index);
  Member("TimeSeconds", &ChangeProgressConfig::_timeSeconds);
  Member("ChangeProgress", &ChangeProgressConfig::_changeProgress);
}
TYPE(ChangeProgressConfigs, Bridge) {
  Member("ChangeProgressTime", &ChangeProgressConfigs::_changeProgressTime);
  // The key ChangeProgress occurs at three levels: as an object in the tap and hold stage, as this
  // list inside that object, and as a number in each entry of the list.
  Member("ChangeProgress", &ChangeProgressConfigs::_changeProgress);
}
TYPE(LostByTooLongStayAtBar, Bridge) {
  Member("BarType", &LostByTooLongStayAtBar::_barType);
  Member("DurationOnBarType", &LostByTooLongStayAtBar::_durationOnBarType);
}

TYPE(StageConfigType, Bridge) {
  Member("StageType", &StageConfigType::KindOfStage);
}
TYPE(StageConfigBase, StageConfigType) {
  Member("VisualizationType", &StageConfigBase::_visualizationType);
  Member("ProgressBarActionConfig", &StageConfigBase::_bar);
  Member("GameDuration", &StageConfigBase::_gameDuration);
  Member("MaxScoreModifier", &StageConfigBase::_maxScoreModifier);
  // Without this key the pointer stays null, which the interface defines as having no such rule.
  Member("LostByTooLongStayAtBar", &StageConfigBase::_lostByStaying);
}
TYPE(StageConfigWithBonusBase, StageConfigBase) {
  Member("BonusCursorStartPositionNormalized01", &StageConfigWithBonusBase::_bonusCursorStartPositionNormalized01);
}
TYPE(StageOneClickConfig, StageConfigBase) {
  Member("MovePerSeconds", &StageOneClickConfig::_movePerSeconds);
  Member("ListBonusAmount", &StageOneClickConfig::_listBonusAmount);
}
TYPE(StageOneClickZonesConfig, StageConfigWithBonusBase) {
  Member("MovePerSeconds", &StageOneClickZonesConfig::_movePerSeconds);
  Member("CursorBackXTimes", &StageOneClickZonesConfig::_cursorBackXTimes);
  // The bool members of the stage classes are all read through BoolConverter, so a new flag should
  // be bound the same way.
  Member("EndGameWhenBonusFull", &StageOneClickZonesConfig::_endGameWhenBonusFull).Read<BoolConverter>();
  Member("FinishGameWhenReachMaxProgress", &StageOneClickZonesConfig::_finishGameWhenReachMaxProgress)
      .Read<BoolConverter>();
}
TYPE(StageRepeatingClickConfig, StageConfigWithBonusBase) {
  Member("TapAddAmount", &StageRepeatingClickConfig::_tapAddAmount);
  // The value keeps its sign: -0.2 lets the cursor fall back by a fifth of the bar each second.
  Member("SubtractProgressPerSeconds", &StageRepeatingClickConfig::_subtractProgressPerSeconds);
  Member("FinishGameWhenReachMaxProgress", &StageRepeatingClickConfig::_finishGameWhenReachMaxProgress)
      .Read<BoolConverter>();
}
TYPE(StageRepeatingClickZonesConfig, StageConfigWithBonusBase) {
  Member("MovePerSeconds", &StageRepeatingClickZonesConfig::_movePerSeconds);
  Member("CursorBackXTimes", &StageRepeatingClickZonesConfig::_cursorBackXTimes);
  Member("EndGameWhenBonusFull", &StageRepeatingClickZonesConfig::_endGameWhenBonusFull).Read<BoolConverter>();
}
TYPE(StageTapAndHoldConfig, StageConfigWithBonusBase) {
  Member("MoveCursorPerSecondWhenTap", &StageTapAndHoldConfig::_moveCursorPerSecondWhenTap);
  Member("GlobalChangeProgressPerSeconds", &StageTapAndHoldConfig::_globalChangeProgressPerSeconds);
  Member("ChangeProgress", &StageTapAndHoldConfig::_changeProgress);
}

namespace {

// Returns the items of a list that may be missing, without null entries.
template <class TInterface, class TItem>
std::vector<std::shared_ptr<const TInterface>> ItemsOf(const std::shared_ptr<Array<TItem>>& list) {
  std::vector<std::shared_ptr<const TInterface>> items;
  // A missing list gives the same result as an empty one, so callers of the accessors need no null
  // check.
  if (!list) return items;
  // The pointers are shared and the items are not copied, so an item stays alive while a caller
  // holds it.
  for (const auto& item : list->Value()) {
    // Dropping a null moves the later items forward: {a, null, c} becomes {a, c}, with c at
    // position 1 instead of 2. A position in the result can therefore differ from one in the data.
    if (item) items.push_back(item);
  }
  return items;
}

}  // namespace

// Builds a new vector on each call, so keep the result instead of calling this repeatedly.
ProgressBarActionElements ProgressBarActionConfig::Elements() const {
  return ItemsOf<IProgressBarActionElementConfig>(_elements);
}

std::vector<std::shared_ptr<const IBonusAmount>> ListBonusAmount::Bonuses() const {
  // The interface is named explicitly because it cannot be deduced from the argument.
  return ItemsOf<IBonusAmount>(_bonuses);
}

// Does not sort by TimeSeconds: the entries come in the order of the list.
std::vector<std::shared_ptr<const IChangeProgressConfig>> ChangeProgressConfigs::ChangeProgress() const {
  return ItemsOf<IChangeProgressConfig>(_changeProgress);
}

}  // namespace Parts::ClickerMiniGames
