#pragma once

#include <memory>

#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Zemlo {

// The yes/no dialog.
//
//   ConfirmPanel::Show({WhileAlive(this, [this](bool yes) { ... }), "T_EXIT_GAME_WARNING"});
class ConfirmPanel : public GamePanel {
 public:
  using Config = ConfirmPanelConfig;

  // Returns false if the stack refuses the dialog.
  static bool Show(Config config);

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void Confirm() { Answer(true); }
  void Decline() { Answer(false); }

 private:
  friend struct ConfirmPanelType;

  void Answer(bool isConfirmed);

  Ref<Label> _messageLabel;
  Ref<Image> _confirmButton;
  Ref<Image> _cancelButton;

  std::shared_ptr<const Config> _config;
};

// The same dialog with a look of its own.
class ConfirmLowerDivisionTransfer : public ConfirmPanel {};

}  // namespace Zemlo
