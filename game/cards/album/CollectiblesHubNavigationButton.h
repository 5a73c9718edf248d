/*
 * Gives the album's buttons one enabled switch and one click flow, while a subclass supplies the
 * condition and both outcomes.
 */
#pragma once

#include "framework/ui/switches/MultiSwitch.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/flow/RefreshedOn.h"

namespace Zemlo {

class Player;
class Season;

// The base of the album's buttons that lead elsewhere.
class CollectiblesHubNavigationButton : public RefreshedOn<Component, Player, Season, CollectibleEventUpdateData> {
 protected:
  virtual bool ButtonEnabled() const = 0;
  virtual void Proceed() = 0;
  virtual void OnClickedBlockedButton() = 0;

 private:
  friend struct CollectiblesHubNavigationButtonType;

  // Only changes the look; OnClick checks the condition again for itself.
  void Refresh() override { _enabledSwitch->SetState(ButtonEnabled()); }
  void OnClick();

  Ref<MultiSwitch> _enabledSwitch;
};

}  // namespace Zemlo
