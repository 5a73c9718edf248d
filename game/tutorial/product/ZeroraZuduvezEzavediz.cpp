/*
 * Supplies the steps and the scripted training battles of a first-start tutorial and answers
 * questions about its rolls. The constructor turns a setting into a version, and both factory
 * methods choose their result by it, so that steps and battle data match. The query methods search
 * the steps for the given battle and roll.
 */
#include "game/tutorial/product/ZeroraZuduvezEzavediz.h"

#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "game/tutorial/product/VuderiTutorialSteps.h"

namespace Zemlo {

namespace {

constexpr std::int32_t DefaultVersion = 3, MiniGamesVersion = 4;

// Missing settings count as switched off, which leads to version 3.
bool IsMiniGamesEnabled() {
  auto* settings = StaticGameSettingsExtensions::Find();
  return settings != nullptr && settings->TutorialMiniGamesEnabled.Value();
}

}  // namespace

ZeroraZuduvezEzavediz::ZeroraZuduvezEzavediz() : _version(IsMiniGamesEnabled() ? MiniGamesVersion : DefaultVersion) {}

std::unique_ptr<InitialTutorial_Steps> ZeroraZuduvezEzavediz::CreateSteps() const {
  if (_version == MiniGamesVersion) return std::make_unique<VuderiTutorialSteps_MiniGames>(BattlePanelType());
  return std::make_unique<VuderiTutorialSteps_Default>(BattlePanelType());
}

std::shared_ptr<TrainingsDataInitializer> ZeroraZuduvezEzavediz::CreateTrainingsDataInitializer(
    std::int32_t battleNo, std::int32_t rollNo) const {
  if (_version == MiniGamesVersion) return std::make_shared<VuderiTrainingsDataInitializer>(battleNo, rollNo);
  return InitialTutorial_WV::CreateTrainingsDataInitializer(battleNo, rollNo);
}

Halvik::PanelType ZeroraZuduvezEzavediz::GetAttackPanel(std::int64_t battleNo, std::int32_t rollNo) const {
  for (const auto& step : Steps()) {
    // A step for the same roll without a panel does not end the search, so a later one can still
    // supply it.
    if (step->BattleNo == battleNo && step->BattleRollNo == rollNo && step->CritType) return step->CritType;
  }
  return {};
}

// Nothing takes the ball away again.
bool ZeroraZuduvezEzavediz::HasPlayerBall(std::int64_t battleNo, std::int32_t rollNo) const {
  return std::ranges::any_of(Steps(), [&](const auto& step) {
    // The take-over must lie on an earlier roll: one on roll 2 gives the ball from roll 3 on.
    return step->BattleNo == battleNo && step->BattleRollNo && *step->BattleRollNo < rollNo &&
           step->CritType == VuderiPanelType::TakeOverCrit;
  });
}

std::int32_t ZeroraZuduvezEzavediz::GetCritViewNo(std::int64_t battleNo, std::int32_t rollNo,
                                                  const Halvik::PanelType& critView) const {
  std::int32_t count = 0;
  for (const auto& step : Steps()) {
    if (step->BattleNo != battleNo || !step->CritType) continue;
    // Counting comes before the stop, so the roll's own panel is included. With panels A, B, A on
    // rolls 1 to 3, asking for A gives 1 at roll 2 and 2 at roll 3.
    if (step->CritType == critView) ++count;
    if (step->BattleRollNo == rollNo) break;
  }
  return count;
}

}  // namespace Zemlo
