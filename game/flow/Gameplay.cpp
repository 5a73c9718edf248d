/*
 * Builds the action groups, initializes them with a logger and tracks whether a third-party
 * sign-in is running. The constructor creates every group and subscribes to game state events;
 * Initialize is a separate, later step that needs all groups to exist.
 */
#include "game/flow/Gameplay.h"

#include "framework/core/ServiceLocator.h"
#include "game/flow/AnalyticsActions.h"
#include "game/flow/Game.h"
#include "game/flow/GameStates.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/chat/ChatSomebodyIsTypingController.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/flow/shop/ShopActions.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/ServerActions.h"

namespace Zemlo {

// Each group receives this object while it is still being built, so a group's constructor may
// store the reference but must not use groups declared after it.
Gameplay::Gameplay(Zemlo::Game& game)
    : GameActions(std::make_unique<Zemlo::GameActions>(*this, game)),
      PlayerActions(std::make_unique<Zemlo::PlayerActions>(*this, game)),
      GuildActions(std::make_unique<Zemlo::GuildActions>(*this, game)),
      ChatActions(std::make_unique<Zemlo::ChatActions>(*this, game)),
      BattleActions(std::make_unique<Logic::BattleActions>(*this, game)),
      SeasonActions(std::make_unique<Zemlo::SeasonActions>(*this, game)),
      SocialActions(std::make_unique<Zemlo::SocialActions>(*this, game)),
      ShopActions(std::make_unique<Zemlo::ShopActions>(*this, game)),
      ServerActions(std::make_unique<Zemlo::ServerActions>(*this, game)),
      AnalyticsActions(std::make_unique<Zemlo::AnalyticsActions>(*this, game)),
      ChatSomebodyIsTypingController(std::make_unique<Zemlo::ChatSomebodyIsTypingController>(game)),
      PlayersCache(std::make_unique<Zemlo::PlayersCache>(game)),
      _game(game) {
  // The service locator must already exist here, as there is no check for it.
  Services::Core()->EventsHub->Subscribe<GameStateEventData>(this);
}

// Defined here because destroying the unique_ptr members needs the complete classes, which the
// header only declares.
Gameplay::~Gameplay() = default;

void Gameplay::Initialize(const std::shared_ptr<ILogger>& logger) {
  // A new action group must be added to this list too, or its Initialize is not called from here.
  // The typing controller and the players cache are built from the game alone and are left out.
  const std::initializer_list<Actions*> all = {
      GameActions.get(),   PlayerActions.get(), GuildActions.get(), ChatActions.get(),   BattleActions.get(),
      SeasonActions.get(), SocialActions.get(), ShopActions.get(),  ServerActions.get(), AnalyticsActions.get()};
  for (Actions* actions : all) actions->Initialize(logger);
  // Registers the same object under its interface; ownership stays with the PlayerActions member.
  Services::Core()->AddSceneService<IPlayersProfiles>(PlayerActions.get());
}

std::int32_t Gameplay::RequestsInProgressCount() const {
  return _game.ConnectionStatus().WaitingForRequestsCount();
}

// Other states leave the flag as it is, so it stays true from the started state until the finished
// one is entered.
void Gameplay::OnEvent(GameStateEventData& event) {
  if (event.Is<GameStateSocialLoggingStarted>()) LoggingBySocials = true;
  if (event.Is<GameStateSocialLoggingFinished>()) LoggingBySocials = false;
}

}  // namespace Zemlo
