#pragma once

#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/cards/core/model/CardEventUpdates.h"

namespace Zemlo {

class Player;
class Season;

// The base of the album's buttons that lead elsewhere.
class CollectiblesHubNavigationButton : public Component,
                                        public IEventListener<Player>,
                                        public IEventListener<Season>,
                                        public IEventListener<CollectibleEventUpdateData> {
 public:
  void OnEvent(Player&) override { Refresh(); }
  void OnEvent(Season&) override { Refresh(); }
  void OnEvent(CollectibleEventUpdateData&) override { Refresh(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

  virtual bool ButtonEnabled() const = 0;
  virtual void Proceed() = 0;
  virtual void OnClickedBlockedButton() = 0;

 private:
  friend struct CollectiblesHubNavigationButtonType;

  void Refresh() { _enabledSwitch->SetState(ButtonEnabled()); }
  void OnClick();

  Ref<MultiSwitch> _enabledSwitch;
};

}  // namespace Zemlo
