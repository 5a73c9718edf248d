#pragma once

#include <optional>

#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"
#include "framework/ui/panels/GamePanelBase.h"

namespace Halvik {

// Shows and closes the game's screens and popups.
class IPanelsManager : public ICustomService {
 public:
  // The topmost one; none while it is switched off.
  virtual GamePanelBase* GetCurrentPanel() const = 0;

  // True when the panel is shown or will be. One with a priority waits while a popup as urgent or more is up, and until
  // the first panel was there; lower ones are more urgent.
  virtual bool ShowPanel(const PanelType& type, PanelConfigPtr config = nullptr, int tabIndex = 0,
                         std::optional<int> priority = {}) = 0;
  virtual void ClosePanel(const PanelType& type, bool closePanelsAbove = true) = 0;

  virtual IWeakObservable<GamePanelBase>& PanelOpenedEvent() = 0;
  virtual IWeakObservable<GamePanelBase>& PanelClosedEvent() = 0;
};

}  // namespace Halvik
