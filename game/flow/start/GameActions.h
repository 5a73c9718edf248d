#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/core/IEventData.h"
#include "game/flow/Actions.h"

namespace Halvik::DevConsole {
class IShell;
}

namespace Zemlo {

// The startup sequence, and requests that do not belong to a single feature.
class GameActions : public Actions {
 public:
  using Actions::Actions;

  Promise<> WaitForGameInitialize() const;
  // Requests the startup configuration. This is the loading screen's first step.
  void GetStartupConfig(Finished onFinished);

  // Loads the static data and then logs in. Without a stored player, one is created and GameStatePlayerCreated is
  // entered; its listener must call CreateOrLoginPlayer. A finished login enters GameStatePlayerLoggedIn (or raises
  // `customFinishEvent` instead) and calls `onFinish`. The promises resolve earlier, when the login step begins, and
  // are rejected if startup ends before that.
  Promise<> Start(std::shared_ptr<IEventData> customFinishEvent = {}, Done onFinish = {});
  Promise<> CreateOrLoginPlayer(std::shared_ptr<IEventData> customFinishEvent = {}, Done onFinish = {});
  // Starts with the third-party account that the player has just signed in to.
  void StartBySocials();
  Promise<> PreloadStaticData();  // loads and updates the static data
  // Requests what changed while the app was suspended.
  void BackgroundRestore(std::shared_ptr<IEventData> customFinishEvent, Done onFinish);
  // Cancels any startup in progress. Two concurrent startups would create two players.
  void Abandon();

  void Restart();
  void StopTutorial();
  void ResetNetworkSettings();
  void SetupCommands(const std::shared_ptr<DevConsole::IShell>& shell);

  void SendPushNotificationToken(const std::optional<std::string>& token, Finished onFinished);
  void SaveTutorialStep(std::optional<std::int32_t> restoreState = {});
  void RateGame(const std::optional<std::string>& email, const std::optional<std::string>& message, std::int32_t stars,
                Settled onSettled);
  void DeleteAccount();  // marks the account for deletion; can be undone

 private:
  // One startup attempt. Destroying it cancels its pending steps.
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

  std::unique_ptr<Run> _run;  // null unless a startup is in progress
};

}  // namespace Zemlo
