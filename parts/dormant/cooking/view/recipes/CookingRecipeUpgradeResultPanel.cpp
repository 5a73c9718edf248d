/*
 * Presents a cooked dish in two steps. ShowStart puts the counters at their start values and
 * schedules PlayCountersAnimation, which moves them to the final ones and reveals a failure. Both
 * accept a missing result and then show zeros. The winnings are released when the panel is
 * disabled.
 */
#include "parts/dormant/cooking/view/recipes/CookingRecipeUpgradeResultPanel.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/GamePanelBase.h"

namespace Parts {

TYPE(DishResultPanel, GamePanel<PartsPanelSettings>) {
  Field("_slot", &DishResultPanel::_slot).Optional();
  Field("_stars", &DishResultPanel::_stars);
  Field("_score", &DishResultPanel::_score).Optional();
  Field("_bonus", &DishResultPanel::_bonus).Optional();
  Field("_softCurrencyReward", &DishResultPanel::_softCurrencyReward).Optional();
  Field("_isScoreGreaterThanPrevious", &DishResultPanel::_isScoreGreaterThanPrevious);
  Field("_failed", &DishResultPanel::_failed);
  Field("_delayBeforeCounterStartChangeSeconds", &DishResultPanel::_delayBeforeCounterStartChangeSeconds);
}
// Adds no fields and names DishResultPanel as its base, not the template between them.
TYPE(CookingRecipeUpgradeResultPanel, DishResultPanel) {}

void DishResultPanel::ShowStart(const CookingMiniGameResult* result) {
  const PlayerMiniGameResult* verdict = result == nullptr ? nullptr : result->Result.get();
  const PlayerMiniGames* start = result == nullptr ? nullptr : result->StartingConfig.get();
  const bool isFailed = result != nullptr && result->Failed;
  const std::int32_t score = verdict == nullptr ? 0 : verdict->ScoreGame;
  if (_slot) _slot->Setup(result == nullptr ? std::nullopt : result->Recipe, /*isSelected=*/false);
  _stars = verdict == nullptr ? 0 : verdict->ScoreStars;
  // A failed dish starts at its final score, so its counter has nowhere to go. Otherwise, with a
  // base score of 40 and a final score of 65, it starts at 40 and later gets 65.
  if (_score) _score->ForceSetValue(isFailed ? score : start == nullptr ? 0 : start->BaseScore.Value());
  if (_softCurrencyReward) _softCurrencyReward->SetText(verdict == nullptr ? 0 : verdict->SoftCurrencyReward);
  if (_bonus) _bonus->ForceSetValue(0);
  _isScoreGreaterThanPrevious = result != nullptr && result->IsScoreGreaterThanPrevious();
  // Held back until the counters move, so the start does not give the failure away.
  _failed = false;
  if (auto* runner = FindService<ICoroutineRunner>()) {
    // The panel may be closed during the delay, hence WhileAlive. Without a runner the start
    // values stay.
    runner->ScheduleWithSeconds(WhileAlive(this, [this] { PlayCountersAnimation(); }),
                                _delayBeforeCounterStartChangeSeconds);
  }
}

// The coins fly from the button on which they were shown.
void DishResultPanel::OnDisable() {
  const CookingMiniGameResult* result = Result();
  if (result != nullptr && result->Winnings) {
    result->Winnings->Release(_softCurrencyReward ? std::optional(_softCurrencyReward->Host().Rect().WorldPosition())
                                                  : std::nullopt);
  }
  GamePanel::OnDisable();
}

void DishResultPanel::PlayCountersAnimation() {
  // Read again here, so the values belong to the config the panel has at this moment.
  const CookingMiniGameResult* result = Result();
  _failed = result != nullptr && result->Failed;
  if (_score) _score->SetValue(result != nullptr && result->Result ? result->Result->ScoreGame : 0);
  if (_bonus) _bonus->SetValue(result == nullptr ? 0 : result->BonusPercent);
}

}  // namespace Parts
