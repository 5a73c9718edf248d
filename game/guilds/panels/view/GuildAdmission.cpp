#include "framework/ui/base/TextSetter.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Takes the player to the home screen of a new guild that has accepted an application.
class GuildAdmission : public Component,
                       public IEventListener<Player>,
                       public IEventListener<GameStateEventData>,
                       public IEventListener<PlayerLoggedInEventData> {
 public:
  void OnEvent(Player& player) override {
    const std::int64_t previous = std::exchange(_guildId, player.GuildId.Value());
    if (_guildId == 0 || _guildId == previous) return;
    if (_isPlaying) {
      StartSequence(EnterGuild());
    } else {
      _hasJoinedOffline = !IsAnyTutorialActive();
    }
  }
  void OnEvent(GameStateEventData& event) override {
    if (event.Is<GameStatePlayerLoggedIn>()) {
      _isPlaying = true;
      _hasJoinedOffline = _isEntering = false;  // the first screen follows anyway
    }
    if (event.Is<GameStateSoftReloadStarted>() || event.Is<GameStateStartup>()) _isPlaying = false;
  }
  void OnEvent(PlayerLoggedInEventData&) override {  // after a reload
    _isPlaying = true;
    if (std::exchange(_isEntering, false)) ShowGuild();
    if (std::exchange(_hasJoinedOffline, false)) StartSequence(EnterGuild());
  }

 protected:
  void Awake() override {
    GameServices::Subscribe<Player>(this);
    GameServices::Subscribe<GameStateEventData>(this);
    GameServices::Subscribe<PlayerLoggedInEventData>(this);
  }

 private:
  // If the player has joined the guild, the game is reloading by the next frame.
  Sequence EnterGuild() {
    co_await NextFrame();
    Game* game = Game::Instance();
    if (!_isPlaying || game == nullptr) co_return;
    // The messages do not tell which guild they belong to.
    const Root& root = *game->DataProvider->Root;
    if (root.Chat) root.Chat->Clear();
    if (root.ChatPinnedMessage) root.ChatPinnedMessage->Clear();
    _isEntering = true;  // the home screen needs the guild's battles, which come with the login
    game->Reload();
  }

  static void ShowGuild() {
    PanelsManager* panels = PanelsManager::Instance();
    if (panels == nullptr || IsAnyTutorialActive()) return;  // a tutorial goes on by itself
    panels->AfterJoinedGuild();
    const auto guild = FindMyGuild();
    if (guild) ErrorNotifier::ShowAlert("T_GUILD_HAS_ACCEPTED_YOU", PlayerText(guild->Name));
  }

  std::int64_t _guildId = 0;
  bool _isPlaying = false;
  bool _isEntering = false;        // the game is reloading
  bool _hasJoinedOffline = false;  // or the answer to joining got lost
};

TYPE(GuildAdmission, Component) {}

}  // namespace Zemlo
