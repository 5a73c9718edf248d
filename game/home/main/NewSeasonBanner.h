#pragma once

#include "framework/core/IEventListener.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

// Shown while the player's guild has no season battle: counts down to the next season.
class NewSeasonBanner : public Component, public IEventListener<Guilds> {
 public:
  void Setup();

  void OnEvent(Guilds&) override { Setup(); }

 protected:
  void OnDisable() override;

 private:
  friend struct NewSeasonBannerType;

  Ref<GenericTimerBehaviour> _timer;
};

}  // namespace Zemlo
