#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/shell/binding/PlayerProperties.h"

namespace Zemlo {

// On if the hero is the player's own. Wire it to a HeroIdProperty.
class IsMyHeroSwitch : public Collectable {
  friend struct IsMyHeroSwitchType;

  void OnPropertyChanged(Ref<HeroIdProperty> property) {
    _switch->SetState(property && property->Value() != 0 && property->Value() == MyPlayerId());
  }

  Ref<MultiSwitch> _switch;
};

TYPE(IsMyHeroSwitch, Collectable) {
  Field("_switch", &IsMyHeroSwitch::_switch);
  Handler("OnPropertyChanged", &IsMyHeroSwitch::OnPropertyChanged);
}

}  // namespace Zemlo
