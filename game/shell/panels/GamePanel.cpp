/*
 * Gives panels their shared behavior: a refresh that only logs until a panel overrides it, a close
 * that waits for the panel to surface, and click reports to analytics. The first relies on the log
 * service, the others on services that may be absent.
 */
#include "game/shell/panels/GamePanel.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "game/flow/AnalyticsActions.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"

namespace Zemlo {

TYPE(GamePanel, Halvik::GamePanel<GamePanelSettings>) {
  Handler("SendBiClickMessage", &GamePanel::SendBiClickMessage);
}

void GamePanel::RequestRefreshedData() {
  Services::Log()->Info(Format("NOT refreshing panel data: {0}, method not overriden", Type().Name()));
}

bool GamePanel::IsOnTop() const {
  // Without a panels manager no panel counts as being on top, so CloseWhenOnTop goes on waiting.
  const auto* panels = FindService<IPanelsManager>();
  return panels != nullptr && panels->GetCurrentPanel() == this;
}

Sequence GamePanel::CloseWhenOnTop() {
  co_await Until([this] { return IsOnTop(); });
  Close();
}

void GamePanel::SendBiClickMessage(const std::string& playerClick) {
  const auto* gameplay = FindService<Gameplay>();
  if (gameplay == nullptr) return;
  // A panel that was opened by its name does not know its number.
  const std::int64_t number =
      PanelTypeValue() >= 0 ? PanelTypeValue() : EnumTable::Of<PanelType>().Parse(Type().Name()).value_or(0);
  // The type name is that of the derived panel, since typeid looks at the object itself. A panel
  // whose name the enum does not know is reported with the number 0.
  gameplay->AnalyticsActions->SendBiPopupClickMessage(static_cast<std::int32_t>(number),
                                                      std::string(ShortTypeName(typeid(*this))), playerClick);
}

}  // namespace Zemlo
