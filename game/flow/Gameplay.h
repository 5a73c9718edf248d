/*
 * Gives the game one object through which all action groups and the player's feature data are
 * reached. The groups exist from construction to destruction, while the shared data objects stay
 * null until the game creates them, so code that may run early has to check those. The flags are
 * plain shared state, open to any holder of the object.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/ICustomService.h"
#include "framework/core/IEventListener.h"
#include "framework/core/ILogger.h"
#include "framework/net/GameState.h"

namespace Zemlo {

namespace Logic {
class BattleActions;
}
class AnalyticsActions;
class BattleDataHandler;
class ChatActions;
class ChatSomebodyIsTypingController;
class Game;
class GameActions;
class GiftsInventory;
class GuildActions;
class PlayerActions;
class PlayerInventory;
class PlayerOffers;
class PlayersCache;
class PlayerSeasonPass;
class SeasonActions;
class ServerActions;
class ShopActions;
class SocialActions;

// All player actions, grouped by topic. One instance per game.
class Gameplay : public ICustomService, public Tracked, public IEventListener<GameStateEventData> {
 public:
  // Keeps a reference to the game, which must therefore outlive this object.
  explicit Gameplay(Zemlo::Game& game);
  ~Gameplay() override;
  // Call once the constructor has finished; it passes the logger on to the action groups.
  void Initialize(const std::shared_ptr<ILogger>& logger);

  // The members share their names with their classes and hide them in this scope, hence the
  // Zemlo:: qualifiers. Construction follows the order of declaration and destruction reverses it.
  const std::unique_ptr<Zemlo::GameActions> GameActions;
  const std::unique_ptr<Zemlo::PlayerActions> PlayerActions;
  const std::unique_ptr<Zemlo::GuildActions> GuildActions;
  const std::unique_ptr<Zemlo::ChatActions> ChatActions;
  const std::unique_ptr<Logic::BattleActions> BattleActions;
  const std::unique_ptr<Zemlo::SeasonActions> SeasonActions;
  const std::unique_ptr<Zemlo::SocialActions> SocialActions;
  const std::unique_ptr<Zemlo::ShopActions> ShopActions;
  const std::unique_ptr<Zemlo::ServerActions> ServerActions;
  const std::unique_ptr<Zemlo::AnalyticsActions> AnalyticsActions;
  const std::unique_ptr<Zemlo::ChatSomebodyIsTypingController> ChatSomebodyIsTypingController;
  const std::unique_ptr<Zemlo::PlayersCache> PlayersCache;

  // Created by Game::Initialize.
  std::shared_ptr<Zemlo::BattleDataHandler> BattleDataHandler;
  std::shared_ptr<Zemlo::PlayerInventory> PlayerInventory;
  std::shared_ptr<Zemlo::PlayerSeasonPass> PlayerSeasonPass;
  std::shared_ptr<Zemlo::PlayerOffers> PlayerOffers;
  std::shared_ptr<Zemlo::GiftsInventory> GiftsInventory;

  bool PlayerLoggedIn = false;       // login has completed
  bool LoggingBySocials = false;     // a third-party sign-in is in progress
  bool ServerCommandsAdded = false;  // added to the developer console

  // Asks the game's connection status on each call; nothing is counted here.
  std::int32_t RequestsInProgressCount() const;  // requests awaiting a response

  void OnEvent(GameStateEventData& event) override;

 private:
  // Declared last and so set last: the groups above must not call RequestsInProgressCount from
  // their constructors.
  Zemlo::Game& _game;
};

}  // namespace Zemlo
