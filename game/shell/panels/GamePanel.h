#pragma once

#include <string>

#include "framework/ui/panels/ConfiguredPanel.h"
#include "game/shell/contracts/PanelType.h"
#include "game/shell/panels/GamePanelSettings.h"

namespace Zemlo {

// The base of every screen and popup of the game. Its type is the name of its template.
//
//   class HelpPanel : public GamePanel {};
//   TYPE(HelpPanel, GamePanel) {}
class GamePanel : public Halvik::GamePanel<GamePanelSettings> {
 public:
  // Called on active panels after the game has logged in again. Override it to request the panel's data anew.
  virtual void RequestRefreshedData();

  // False while another panel lies above this one, even if that leaves some of it in sight.
  bool IsOnTop() const;
  // Closes the panel as soon as it is on top. Close would also close the panels above it.
  Sequence CloseWhenOnTop();

  // Reports a click, such as "Buy" or "Close", to analytics.
  void SendBiClickMessage(const std::string& playerClick);

 protected:
  GamePanel() = default;
};

// A game panel that is shown with a config. Name TBase in its TYPE.
template <class TConfig, class TBase = GamePanel>
using ConfiguredPanel = Halvik::ConfiguredPanel<TConfig, TBase>;

}  // namespace Zemlo

namespace Wavecrest {
using Zemlo::ConfiguredPanel;
using Zemlo::GamePanel;
}  // namespace Wavecrest
