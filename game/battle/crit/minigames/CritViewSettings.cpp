/*
 * Chooses the pitch layout for a battle and fills it with opponents. Init derives a training
 * number and a view number, switches each layout on or off by them and keeps the first that fits
 * in `_chosen`. Its opponents come from the training service or else from the other team of the
 * battle. Later calls are passed on to `_chosen`, so before Init, or if no layout fits, there are
 * no obstacles and no win area.
 */
#include "game/battle/crit/minigames/CritViewSettings.h"

#include <cstdlib>

#include "engine/animation/TweenAnimation.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "game/battle/scene/match/BattleHeroMovement.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/contracts/services/ITutorialManager.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

TYPE(CritMiniGameBattleHero, Component) {
  Field("_avatar", &CritMiniGameBattleHero::_avatar);
  Field("_name", &CritMiniGameBattleHero::_name);
}
TYPE(CritViewSetting, Component) {
  Field("_winArea", &CritViewSetting::_winArea).Optional();
  Field("_obstacles", &CritViewSetting::_obstacles);
  Field("_trainingNo", &CritViewSetting::_trainingNo);
  Field("_viewNo", &CritViewSetting::_viewNo);
}
TYPE(CritViewSettings, Component) {
  Field("_settings", &CritViewSettings::_settings);
}

namespace {

std::int32_t ViewNoOf(std::int64_t battleId, std::int32_t trainingNo, const Halvik::PanelType& panelType) {
  const auto* trainings = FindService<ICritTrainings>();
  if (trainings == nullptr) return 0;
  const auto* tutorials = FindService<ITutorialManager>();
  const auto rollStep = tutorials == nullptr ? std::nullopt : tutorials->PlayButtonStepNo(battleId);
  // The step is passed on counted from 0: step 3 becomes 2, and a missing step becomes -1.
  return trainings->GetCritViewNo(trainingNo, rollStep.value_or(0) - 1, panelType);
}

std::vector<ICritTrainings::Fighter> OpponentsOf(std::int64_t battleId) {
  if (const auto* trainings = FindService<ICritTrainings>()) {
    auto fighters = trainings->GetFighters(battleId);
    // Training fighters win over the teams of the battle, which are asked only if this list is
    // empty.
    if (!fighters.empty()) return fighters;
  }
  std::vector<ICritTrainings::Fighter> opponents;
  BattleActionsBase* queries = QueriesOf(FindBattle(battleId));
  if (queries == nullptr) return opponents;
  const auto teams = queries->GetTeams();
  for (const auto& fighter : queries->IsMyTeamLeft() ? teams.Team2 : teams.Team1) {
    opponents.push_back({fighter->Id.Value(), fighter->Name()});
  }
  return opponents;
}

}  // namespace

void CritMiniGameBattleHero::Setup(const ICritTrainings::Fighter& fighter) {
  _avatar->Setup(UserAvatarConfig(fighter.Id, /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
  _name->SetText(PlayerText(fighter.Name));
}

bool CritViewSetting::Fits(std::int32_t trainingNo, std::int32_t viewNo) const {
  // -1 is a wildcard only if both numbers have it. A setting with training 7 and view -1 fits just
  // that exact pair.
  return (_trainingNo == -1 && _viewNo == -1) || (_trainingNo == trainingNo && _viewNo == viewNo);
}

void CritViewSetting::SetupPlayers(std::vector<ICritTrainings::Fighter> fighters) {
  for (CritMiniGameBattleHero* hero : Host().GetComponentsInChildren<CritMiniGameBattleHero>(/*withInactive=*/true)) {
    // If there are more heroes than fighters, the rest are set up with a default fighter instead
    // of being skipped.
    if (fighters.empty()) {
      hero->Setup({});
      continue;
    }
    // The chosen fighter is erased from this method's own copy of the list, so no entry is given
    // to two heroes.
    const auto chosen = fighters.begin() + Random::Shared().Integer(0, static_cast<int>(fighters.size()));
    hero->Setup(*chosen);
    fighters.erase(chosen);
  }
}

void CritViewSetting::SetPaused(bool isPaused) {
  for (TweenAnimation* animation : Host().GetComponentsInChildren<TweenAnimation>()) animation->SetPaused(isPaused);
}

void CritViewSetting::StopAnimations() {
  for (TweenAnimation* animation : Host().GetComponentsInChildren<TweenAnimation>()) animation->Kill();
  for (BattleHeroMovement* movement : Host().GetComponentsInChildren<BattleHeroMovement>()) movement->SetEnabled(false);
}

void CritViewSettings::Init(std::int64_t battleId, const Halvik::PanelType& panelType) {
  // Battle -7 gives training 7. Only this number loses the sign; the lookups of the step and the
  // opponents get the id as it is.
  const auto trainingNo = static_cast<std::int32_t>(std::abs(battleId));
  const std::int32_t viewNo = ViewNoOf(battleId, trainingNo, panelType);
  _chosen = nullptr;
  for (const Ref<CritViewSetting>& setting : _settings) {
    const bool fits = setting->Fits(trainingNo, viewNo);
    setting->Host().SetActive(fits);
    // If several settings fit, their order in the list decides which one gets the opponents.
    if (fits && !_chosen) _chosen = setting;
  }
  if (_chosen) _chosen->SetupPlayers(OpponentsOf(battleId));
}

std::vector<Ref<SceneObject>> CritViewSettings::GetObstacles() const {
  return _chosen ? _chosen->Obstacles() : std::vector<Ref<SceneObject>>();
}
SceneObject* CritViewSettings::GetWinArea() const {
  return _chosen ? _chosen->WinArea() : nullptr;
}
void CritViewSettings::SetPaused(bool isPaused) {
  // The animations are searched only when the state changes, so this can be called in every frame.
  if (std::exchange(_isPaused, isPaused) != isPaused && _chosen) _chosen->SetPaused(isPaused);
}
void CritViewSettings::StopAnimations() {
  if (_chosen) _chosen->StopAnimations();
}

}  // namespace Zemlo
