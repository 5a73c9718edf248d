/*
 * Registers the private fields of the stage settings classes under string names, and builds the
 * lists that their interfaces hand out. The second argument of TYPE names the base class whose
 * fields are registered separately, or void. The three getters at the end share WithoutNulls,
 * which turns a stored list of concrete objects into a list of const interface pointers.
 */
#include "parts/dormant/clicker/model/settings/StageSettings.h"

#include "engine/base/Type.h"

namespace Parts::ClickerMiniGames::ModelSettingsAssets {

TYPE(ProgressBarActionElementConfig, void) {
  // The pointers name private fields. Access comes from the friend struct that the class declares
  // under its own name with Type added, so a new settings class needs that friend line as well.
  Member("_type", &ProgressBarActionElementConfig::_type);
  Member("_size", &ProgressBarActionElementConfig::_size);
  Member("_ratingValue", &ProgressBarActionElementConfig::_ratingValue);
}
TYPE(ProgressBarActionConfig, void) {
  Member("_elements", &ProgressBarActionConfig::_elements);
  Member("_cursorStartPositionNormalized01", &ProgressBarActionConfig::_cursorStartPositionNormalized01);
}
TYPE(BonusAmount, void) {
  Member("_type", &BonusAmount::_type);
  Member("_bonus", &BonusAmount::_bonus);
}
TYPE(ListBonusAmount, void) {
  Member("_bonuses", &ListBonusAmount::_bonuses);
}
TYPE(ChangeProgressConfig, void) {
  Member("_timeSeconds", &ChangeProgressConfig::_timeSeconds);
  Member("_changeProgress", &ChangeProgressConfig::_changeProgress);
}
TYPE(ChangeProgressConfigs, void) {
  Member("_changeProgressTime", &ChangeProgressConfigs::_changeProgressTime);
  Member("_progressConfigs", &ChangeProgressConfigs::_progressConfigs);
}
TYPE(LostByTooLongStayAtBar, void) {
  Member("_barType", &LostByTooLongStayAtBar::_barType);
  Member("_durationOnBarType", &LostByTooLongStayAtBar::_durationOnBarType);
}

// The second argument is void although the class implements an interface: only bases with
// registered fields are named here.
TYPE(StageConfigBase, void) {
  Member("_visualizationType", &StageConfigBase::_visualizationType);
  Member("_progressBarActionConfig", &StageConfigBase::_progressBarActionConfig);
  Member("_gameDuration", &StageConfigBase::_gameDuration);
  Member("_maxScoreModifier", &StageConfigBase::_maxScoreModifier);
  // Registered apart from the rule itself, so a rule can stay filled in while the switch makes its
  // getter return null.
  Member("_enableLostByTooLongStayAtBar", &StageConfigBase::_enableLostByTooLongStayAtBar);
  Member("_lostByTooLongStayAtBar", &StageConfigBase::_lostByTooLongStayAtBar);
}
// Lists just the added field; the common ones belong to the entry of StageConfigBase.
TYPE(StageConfigWithBonusBase, StageConfigBase) {
  Member("_bonusCursorStartPositionNormalized01", &StageConfigWithBonusBase::_bonusCursorStartPositionNormalized01);
}
TYPE(StageOneClickConfig, StageConfigBase) {
  Member("_movePerSeconds", &StageOneClickConfig::_movePerSeconds);
  Member("_listBonusAmount", &StageOneClickConfig::_listBonusAmount);
}
TYPE(StageOneClickZonesConfig, StageConfigWithBonusBase) {
  Member("_movePerSeconds", &StageOneClickZonesConfig::_movePerSeconds);
  Member("_cursorBackXTimes", &StageOneClickZonesConfig::_cursorBackXTimes);
  Member("_endGameWhenBonusFull", &StageOneClickZonesConfig::_endGameWhenBonusFull);
  Member("_finishGameWhenReachMaxProgress", &StageOneClickZonesConfig::_finishGameWhenReachMaxProgress);
}
TYPE(StageRepeatingClickConfig, StageConfigWithBonusBase) {
  Member("_tapAddAmount", &StageRepeatingClickConfig::_tapAddAmount);
  Member("_subtractProgressPerSeconds", &StageRepeatingClickConfig::_subtractProgressPerSeconds);
  Member("_finishGameWhenReachMaxProgress", &StageRepeatingClickConfig::_finishGameWhenReachMaxProgress);
}
TYPE(StageRepeatingClickZonesConfig, StageConfigWithBonusBase) {
  Member("_movePerSeconds", &StageRepeatingClickZonesConfig::_movePerSeconds);
  Member("_cursorBackXTimes", &StageRepeatingClickZonesConfig::_cursorBackXTimes);
  Member("_endGameWhenBonusFull", &StageRepeatingClickZonesConfig::_endGameWhenBonusFull);
}
TYPE(StageTapAndHoldConfig, StageConfigWithBonusBase) {
  Member("_moveCursorPerSecondWhenTap", &StageTapAndHoldConfig::_moveCursorPerSecondWhenTap);
  Member("_globalChangeProgressPerSeconds", &StageTapAndHoldConfig::_globalChangeProgressPerSeconds);
  Member("_changeProgressConfigs", &StageTapAndHoldConfig::_changeProgressConfigs);
}

namespace {

// A vector of pointers to a class does not convert to a vector of pointers to its interface, so
// the elements are converted one by one. TItem is deduced, and callers name TInterface only. The
// results share ownership with the stored pointers.
template <class TInterface, class TItem>
std::vector<std::shared_ptr<const TInterface>> WithoutNulls(const std::vector<std::shared_ptr<TItem>>& list) {
  std::vector<std::shared_ptr<const TInterface>> items;
  for (const auto& item : list) {
    // Readers such as ProgressBarActionCache use the elements without a null check. A stored list
    // of A, null, B gives A, B, so an index in the result can differ from the stored one.
    if (item) items.push_back(item);
  }
  return items;
}

}  // namespace

// The vector is new on each call, but it points to the same elements, which lets
// ProgressBarActionCache recognise an element by its address.
ProgressBarActionElements ProgressBarActionConfig::Elements() const {
  return WithoutNulls<IProgressBarActionElementConfig>(_elements);
}

std::vector<std::shared_ptr<const IBonusAmount>> ListBonusAmount::Bonuses() const {
  return WithoutNulls<IBonusAmount>(_bonuses);
}

std::vector<std::shared_ptr<const IChangeProgressConfig>> ChangeProgressConfigs::ChangeProgress() const {
  return WithoutNulls<IChangeProgressConfig>(_progressConfigs);
}

}  // namespace Parts::ClickerMiniGames::ModelSettingsAssets
