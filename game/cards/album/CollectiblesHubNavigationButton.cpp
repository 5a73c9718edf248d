/*
 * Binds the button's parts by name and sends each click to Proceed or OnClickedBlockedButton,
 * asking ButtonEnabled at that moment rather than reading the switch.
 */
#include "game/cards/album/CollectiblesHubNavigationButton.h"

#include "game/model/league/Season.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(CollectiblesHubNavigationButton, Component) {
  Field("_enabledSwitch", &CollectiblesHubNavigationButton::_enabledSwitch);
  Handler("OnClick", &CollectiblesHubNavigationButton::OnClick);
}

void CollectiblesHubNavigationButton::OnClick() {
  if (ButtonEnabled()) {
    Proceed();
  } else {
    OnClickedBlockedButton();
  }
}

}  // namespace Zemlo
