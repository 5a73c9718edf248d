#include "game/shell/panels/HomePopup.h"

namespace Zemlo {

TYPE(HomePopup, GamePanel) {}
TYPE(HomePopupOpener, Component) {}

void HomePopup::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  if (const auto* own = dynamic_cast<const Config*>(config.get())) _onClose = own->OnClose;
}

void HomePopup::Close() {
  const auto onClose = std::exchange(_onClose, nullptr);  // closing may show this popup again, with another action
  GamePanel::Close();
  if (onClose) onClose();
}

// A popup that closes during its setup is never enabled. It is only cleaned or destroyed.
void HomePopup::Clean() {
  GamePanel::Clean();
  RunCloseAction();
}

void HomePopup::OnDisable() {
  RunCloseAction();
}

void HomePopup::OnDestroy() {
  GamePanel::OnDestroy();
  RunCloseAction();
}

void HomePopup::RunCloseAction() {
  if (const auto onClose = std::exchange(_onClose, nullptr)) onClose();
}

}  // namespace Zemlo
