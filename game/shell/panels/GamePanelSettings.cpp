/*
 * Loads the HUD choices of a panel and narrows the one for the bottom menu by the config of each
 * showing.
 */
#include "game/shell/panels/GamePanelSettings.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

TYPE(GamePanelSettings, PanelSettings) {
  Field("_showsTopMenu", &GamePanelSettings::_showsTopMenu);
  Field("_showsBottomMenu", &GamePanelSettings::_showsBottomMenu);
  Field("_showsChatNotifier", &GamePanelSettings::_showsChatNotifier);
}
TYPE(ShowBottomMenuCondition, Component) {}

void GamePanelSettings::GenerateSettings(const PanelConfig& config, const SceneObject& panel) {
  PanelSettings::GenerateSettings(config, panel);
  // The condition is asked only if the menu is wanted at all. Without one the result is true,
  // which also clears a refusal left by an earlier config.
  const auto* condition = _showsBottomMenu ? panel.GetComponent<ShowBottomMenuCondition>() : nullptr;
  _isBottomMenuAllowed = condition == nullptr || condition->GetCondition(config);
}

}  // namespace Zemlo
