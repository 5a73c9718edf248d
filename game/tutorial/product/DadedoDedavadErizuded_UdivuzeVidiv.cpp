/*
 * Gives the first-start tutorial without a guild its own steps, menu and chat templates and start
 * panel. When the main screen should open, ShowStartPanel shows what GetStartPanel finds among the
 * steps up to InitStep.
 */
#include "game/tutorial/product/DadedoDedavadErizuded_UdivuzeVidiv.h"

#include "engine/template/Templates.h"
#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/tutorial/product/VuderiTutorialSteps.h"

namespace Zemlo {

std::unique_ptr<InitialTutorial_Steps> DadedoDedavadErizuded_UdivuzeVidiv::CreateSteps() const {
  return std::make_unique<VuderiTutorialSteps_WithoutGuild>(BattlePanelType());
}

const SceneObject* DadedoDedavadErizuded_UdivuzeVidiv::CustomBottomMenuTemplate() const {
  return Templates::Find("BottomMenuWithoutGuild");
}

const SceneObject* DadedoDedavadErizuded_UdivuzeVidiv::CustomChatNotifierTemplate() const {
  return Templates::Find("ChatNotifierWithoutGuild");
}

void DadedoDedavadErizuded_UdivuzeVidiv::ShowStartPanel() {
  if (!ShouldOpenMainScreen()) return;
  const auto [panel, config] = GetStartPanel();
  if (panel) PanelsManager::Show(panel, config);
}

std::pair<Halvik::PanelType, PanelConfigPtr> DadedoDedavadErizuded_UdivuzeVidiv::GetStartPanel() const {
  std::pair<Halvik::PanelType, PanelConfigPtr> start{VuderiPanelType::HomePanelTutorialWithoutGuild, nullptr};
  // The last step with a panel wins: with panels at steps 2 and 5, starting at 7 opens that of 5,
  // and starting at 1 keeps the home panel.
  for (std::int32_t index = 0; index <= InitStep(); ++index) {
    const auto step = std::dynamic_pointer_cast<VuderiTutorialStep>(GetStep(index));
    if (step && step->InitPanel) start = {step->InitPanel, step->PanelConfig};
  }
  return start;
}

}  // namespace Zemlo
