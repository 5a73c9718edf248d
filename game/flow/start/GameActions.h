#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/core/IEventData.h"
#include "game/flow/Actions.h"

namespace Zemlo {

class IShell;

// The game as a whole: its way from the start to a player who is logged in, and what concerns no single feature.
class GameActions : public Actions {
 public:
  using Actions::Actions;

  Promise<> WaitForGameInitialize() const;
  // First the loading screen asks how this device is to start.
  void GetStartupConfig(Finished onFinished);

  // Configuration, then the player: a device without one gets a new player, which GameStatePlayerCreated tells; whoever
  // hears it calls CreateOrLoginPlayer. The end of a login is told by GameStatePlayerLoggedIn, or by
  // `customFinishEvent` in its place, and by `onFinish`. The promises resolve before that, as soon as the player's turn
  // has come; they are rejected when the start ends before it.
  Promise<> Start(std::shared_ptr<IEventData> customFinishEvent = {}, Done onFinish = {});
  Promise<> CreateOrLoginPlayer(std::shared_ptr<IEventData> customFinishEvent = {}, Done onFinish = {});
  Promise<> PreloadStaticData();  // the first half of a start: reads the configuration and brings it up to date
  // After the game has slept: asks for what has changed.
  void BackgroundRestore(std::shared_ptr<IEventData> customFinishEvent, Done onFinish);
  // Whatever start is under way goes no further: two at once would make two players.
  void Abandon();

  void Restart();
  void StopTutorial();
  void ResetNetworkSettings();
  void SetupCommands(const std::shared_ptr<IShell>& shell);

  void SendPushNotificationToken(const std::optional<std::string>& token, Finished onFinished);
  void SaveTutorialStep(std::optional<std::int32_t> restoreState = {});
  void RateGame(const std::optional<std::string>& email, const std::optional<std::string>& message, std::int32_t stars,
                Finished onFinished);
  void DeleteAccount();  // the server marks it; it can still be saved
  Promise<> SendMessage(std::shared_ptr<NetworkMessage> request);

 private:
  // One way from the start to the player. The steps that still wait end with it.
  struct Run : Tracked {
    std::shared_ptr<IEventData> CustomFinishEvent;
    Done OnFinish;
    Promise<> LoginStarted;
  };

  const Run* Begin(std::shared_ptr<IEventData> customFinishEvent, Done onFinish);
  void PreloadAssets() const;
  void BeginLogin();
  void EndEarly(const std::exception_ptr& reason);
  void OnFailure(const std::exception_ptr& error);

  std::unique_ptr<Run> _run;  // none: nothing is under way
};

}  // namespace Zemlo
