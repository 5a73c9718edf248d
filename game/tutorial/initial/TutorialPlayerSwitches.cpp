#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/session/Tutorial.h"

namespace Zemlo {

namespace {

bool IsTutorialPlayer() {
  const Root* root = GameServices::Data();
  const bool hasFinished =
      root != nullptr && root->Player && root->Player->IsTutorialUser.IsSent() && !root->Player->IsTutorialUser.Value();
  return IsAnyTutorialActive() && !hasFinished;
}

bool IsWithoutGuild() {
  const Root* root = GameServices::Data();
  return root == nullptr || !root->Player || root->Player->GuildId.Value() == 0;
}

}  // namespace

// On while a new player is in the tutorial.
class IsTutorialPlayerSwitch : public Component, public IEventListener<Player> {
 public:
  void OnEvent(Player&) override { _isTutorialPlayer->SetState(IsTutorialPlayer()); }

 protected:
  void OnEnable() override {
    GameServices::Subscribe<Player>(this);
    _isTutorialPlayer->SetState(IsTutorialPlayer());
  }
  void OnDisable() override { GameServices::Unsubscribe<Player>(this); }

 private:
  friend struct IsTutorialPlayerSwitchType;

  Ref<MultiSwitch> _isTutorialPlayer;
};

TYPE(IsTutorialPlayerSwitch, Component) {
  Field("_isTutorialPlayer", &IsTutorialPlayerSwitch::_isTutorialPlayer);
}

// On while a new player without a guild is in the tutorial.
class IsTutorialPlayerWithoutGuildSwitch : public Component, public IEventListener<Player> {
 public:
  void OnEvent(Player&) override { Refresh(); }

 protected:
  void OnEnable() override {
    GameServices::Subscribe<Player>(this);
    Refresh();
  }
  void OnDisable() override { GameServices::Unsubscribe<Player>(this); }

 private:
  friend struct IsTutorialPlayerWithoutGuildSwitchType;

  void Refresh() { _hasGuildSwitch->SetState(IsTutorialPlayer() && IsWithoutGuild()); }

  Ref<MultiSwitch> _hasGuildSwitch;
};

TYPE(IsTutorialPlayerWithoutGuildSwitch, Component) {
  Field("_hasGuildSwitch", &IsTutorialPlayerWithoutGuildSwitch::_hasGuildSwitch);
}

}  // namespace Zemlo
