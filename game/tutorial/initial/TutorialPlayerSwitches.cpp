#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/Root.h"
#include "game/model/session/Tutorial.h"

namespace Zemlo {

namespace {

bool IsTutorialPlayer() {
  const Root& root = Live();
  const bool hasFinished = root.Player && root.Player->IsTutorialUser.IsSent() && !root.Player->IsTutorialUser.Value();
  return IsAnyTutorialActive() && !hasFinished;
}

bool IsWithoutGuild() {
  const Root& root = Live();
  return !root.Player || root.Player->GuildId.Value() == 0;
}

}  // namespace

// The base of switches that follow the player and the tutorial.
class TutorialPlayerSwitch : public RefreshedOn<Component, Player, TutorialStoppedEventData> {};

TYPE(TutorialPlayerSwitch, Component) {}

// On while a new player is in the tutorial.
class IsTutorialPlayerSwitch : public TutorialPlayerSwitch {
  friend struct IsTutorialPlayerSwitchType;

  void Refresh() override { _isTutorialPlayer->SetState(IsTutorialPlayer()); }

  Ref<MultiSwitch> _isTutorialPlayer;
};

TYPE(IsTutorialPlayerSwitch, TutorialPlayerSwitch) {
  Field("_isTutorialPlayer", &IsTutorialPlayerSwitch::_isTutorialPlayer);
}

// On while a new player without a guild is in the tutorial.
class IsTutorialPlayerWithoutGuildSwitch : public TutorialPlayerSwitch {
  friend struct IsTutorialPlayerWithoutGuildSwitchType;

  void Refresh() override { _hasGuildSwitch->SetState(IsTutorialPlayer() && IsWithoutGuild()); }

  Ref<MultiSwitch> _hasGuildSwitch;
};

TYPE(IsTutorialPlayerWithoutGuildSwitch, TutorialPlayerSwitch) {
  Field("_hasGuildSwitch", &IsTutorialPlayerWithoutGuildSwitch::_hasGuildSwitch);
}

}  // namespace Zemlo
