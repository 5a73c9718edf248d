#pragma once

#include "game/flow/EventData.h"

// Global game states. Screens observe them through GameStateEventData.

namespace Zemlo {

// A full restart has reconnected: all panels close and the loading screen starts the game again.
struct GameStateStartup : GameState {};

struct GameStateHardReloadStarted : GameState {};
struct GameStateHardReloadFinished : GameState {};
struct GameStateSoftReloadStarted : GameState {};  // also entered at the start of a full restart
struct GameStateSoftReloadFinished : GameState {};
struct GameStateBackgroundRestoreStarted : GameState {};
struct GameStateBackgroundRestoreFinished : GameState {};

struct GameStateStaticDataDownloading : GameState {};
struct GameStateStaticDataDownloaded : GameState {};
struct GameStateStaticDataDownloadFailed : GameState {};

struct GameStateCreatePlayer : GameState {};
struct GameStateDiskIsFull : GameState {};  // no player is created until there is room for the login token
struct GameStatePlayerLoggedIn : GameState {};

// Entered before and after signing in with a third-party account.
struct GameStateSocialLoggingStarted : GameState {};
struct GameStateSocialLoggingFinished : GameState {};

template <class TState>
void EnterGameState() {
  Halvik::EnterGameState(std::make_shared<TState>());
}

}  // namespace Zemlo
