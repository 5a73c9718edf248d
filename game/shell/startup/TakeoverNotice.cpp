#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/shell/startup/ConnectionErrors.h"

namespace Zemlo {

// Covers the game after another device has taken the account over. Only the player reconnects, because otherwise two
// devices would keep logging each other out.
class TakeoverNotice : public Component,
                       public IEventListener<ErrorEventData>,
                       public IEventListener<GameStateEventData> {
 public:
  // The other device may have used up what this one still shows, so everything is loaded anew.
  void Reconnect() { Game::Instance()->Restart(); }

  // After every other connection error the client has already begun to reconnect.
  void OnEvent(ErrorEventData& error) override {
    if (IsConnectionError(error) && !Game::Instance()->ConnectionStatus().IsConnectionCreated()) {
      _notice->SetActive(true);
    }
  }

  void OnEvent(GameStateEventData& event) override {
    if (event.Is<GameStateStartup>() || event.Is<GameStateSoftReloadStarted>() ||
        event.Is<GameStateBackgroundRestoreStarted>()) {
      _notice->SetActive(false);
    }
  }

 protected:
  void Awake() override {
    GameServices::Subscribe<ErrorEventData>(this);
    GameServices::Subscribe<GameStateEventData>(this);
  }

 private:
  friend struct TakeoverNoticeType;

  Ref<SceneObject> _notice;
};

TYPE(TakeoverNotice, Component) {
  Field("_notice", &TakeoverNotice::_notice);
  Handler("Reconnect", &TakeoverNotice::Reconnect);
}

}  // namespace Zemlo
