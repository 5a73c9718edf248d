#pragma once

#include <optional>

#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"
#include "framework/ui/panels/GamePanelBase.h"

namespace Halvik {

// Shows and closes the game's screens and popups.
class IPanelsManager : public ICustomService {
 public:
  // Returns the topmost panel, or null if it is inactive.
  virtual GamePanelBase* GetCurrentPanel() const = 0;
  // Returns true if another panel opens in a moment: it is loading, or first in the queue with nothing in its way that
  // lasts. Games wait for it.
  virtual bool IsPanelDue() const = 0;

  // Returns true if the panel is shown or queued. A panel with a priority waits until the first panel has been shown
  // and no popup of equal or greater urgency is open. Lower values are more urgent.
  virtual bool ShowPanel(const PanelType& type, PanelConfigPtr config = nullptr, int tabIndex = 0,
                         std::optional<int> priority = {}) = 0;
  virtual void ClosePanel(const PanelType& type, bool closePanelsAbove = true) = 0;

  virtual IWeakObservable<GamePanelBase>& PanelOpenedEvent() = 0;
  virtual IWeakObservable<GamePanelBase>& PanelClosedEvent() = 0;
};

}  // namespace Halvik
