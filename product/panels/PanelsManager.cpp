/*
 * Adds the tutorial's and the battle modules' wishes to the base panel manager, which still
 * decides where they have none. One cached tutorial is shared by preloading, starting and the
 * guild step. PreloadScreens drops it and chooses again, so it must run before the others when the
 * player or the settings change.
 */
#include "product/panels/PanelsManager.h"

#include "framework/core/FindService.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"

namespace Wavecrest {

TYPE(PanelsManager, Zemlo::PanelsManager) {}

std::shared_ptr<IInitialTutorial> PanelsManager::GetTutorial() {
  auto* tutorials = FindService<ITutorialManager>();
  // A null tutorial is not remembered, so the next call tries again.
  if (_tutorial || tutorials == nullptr) return _tutorial;
  auto* settings = StaticGameSettingsExtensions::Find();
  _tutorial = tutorials->CreateInitialTutorial(settings != nullptr && settings->TutorialWithoutGuildEnabled.Value());
  return _tutorial;
}

bool PanelsManager::KeepScreen(const Halvik::PanelType& type) const {
  if (!type) return false;
  const auto* tutorials = FindService<ITutorialManager>();
  // Comes before the battle modules are asked, so they cannot keep this panel while no tutorial is
  // active.
  if (tutorials != nullptr && !tutorials->IsAnyTutorialActive() && type.Name() == "TrainingPanel") return false;
  auto* battles = FindService<IBattleLogic>();
  return (battles != nullptr && battles->ShouldKeepScreen(type)) || Zemlo::PanelsManager::KeepScreen(type);
}

Sequence PanelsManager::PreloadScreens() {
  _tutorial = nullptr;  // another player, or other settings, may need the other tutorial
  std::vector<Halvik::PanelType> types;
  if (const auto tutorial = GetTutorial(); tutorial && !tutorial->IsCompleted()) {
    types.push_back(tutorial->BattlePanelType());
  }
  if (auto* battles = FindService<IBattleLogic>()) {
    std::ranges::copy(battles->GetPanelsToPreload(), std::back_inserter(types));
  }
  // Loads one panel after another, the tutorial's first and the base class's last.
  for (const Halvik::PanelType& type : types) co_await PreloadIfKept(type);
  co_await Zemlo::PanelsManager::PreloadScreens();
}

bool PanelsManager::TryStartTutorial() {
  auto* tutorials = FindService<ITutorialManager>();
  return tutorials != nullptr && !tutorials->IsAnyTutorialActive() && tutorials->StartInitialTutorial(GetTutorial());
}

void PanelsManager::AfterJoinedGuild() {
  const auto tutorial = IsAnyTutorialActive() ? GetTutorial() : nullptr;
  // An active tutorial goes first; the base class acts only if it returns false.
  if (!tutorial || !tutorial->AfterJoinedGuild()) Zemlo::PanelsManager::AfterJoinedGuild();
}

}  // namespace Wavecrest
