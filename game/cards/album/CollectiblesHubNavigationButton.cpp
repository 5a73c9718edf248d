#include "game/cards/album/CollectiblesHubNavigationButton.h"

#include "game/flow/GameServices.h"
#include "game/model/league/Season.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(CollectiblesHubNavigationButton, Component) {
  Field("_enabledSwitch", &CollectiblesHubNavigationButton::_enabledSwitch);
  Handler("OnClick", &CollectiblesHubNavigationButton::OnClick);
}

void CollectiblesHubNavigationButton::OnEnable() {
  GameServices::Subscribe<Player>(this);
  GameServices::Subscribe<Season>(this);
  GameServices::Subscribe<CollectibleEventUpdateData>(this);
  Refresh();
}

void CollectiblesHubNavigationButton::OnDisable() {
  GameServices::Unsubscribe<Player>(this);
  GameServices::Unsubscribe<Season>(this);
  GameServices::Unsubscribe<CollectibleEventUpdateData>(this);
}

void CollectiblesHubNavigationButton::OnClick() {
  if (ButtonEnabled()) {
    Proceed();
  } else {
    OnClickedBlockedButton();
  }
}

}  // namespace Zemlo
