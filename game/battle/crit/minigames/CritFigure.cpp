#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/heroes/HeroFigure.h"
#include "game/shell/identity/UserAvatarCollectable.h"

namespace Zemlo {

// Shows the player of an avatar from head to toe, or as a dummy of a training battle.
class CritFigure : public UserAvatarCollectable {
  friend struct CritFigureType;

  void Setup(const std::optional<UserAvatarConfig>& /*config*/, bool /*initialSetup*/) override {
    _isDummy->SetState(PlayerId() < 0);
    _figure->ShowPlayer(PlayerId());
  }

  Ref<HeroFigure> _figure;
  Ref<MultiSwitch> _isDummy;
};

TYPE(CritFigure, UserAvatarCollectable) {
  Field("_figure", &CritFigure::_figure);
  Field("_isDummy", &CritFigure::_isDummy);
}

}  // namespace Zemlo
