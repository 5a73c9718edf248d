#pragma once

#include "game/flow/settings/EventData.h"

// What the whole game goes through; screens follow these by GameStateEventData.

namespace Zemlo {

// The connection of a full restart stands: every panel closes, and the loading screen starts the game again.
struct GameStateStartup : GameState {};

struct GameStateHardReloadStarted : GameState {};
struct GameStateHardReloadFinished : GameState {};
struct GameStateSoftReloadStarted : GameState {};  // a full restart begins with it too
struct GameStateSoftReloadFinished : GameState {};
struct GameStateBackgroundRestoreStarted : GameState {};
struct GameStateBackgroundRestoreFinished : GameState {};

struct GameStateStaticDataDownloading : GameState {};
struct GameStateStaticDataDownloaded : GameState {};

struct GameStateCreatePlayer : GameState {};
struct GameStatePlayerLoggedIn : GameState {};

// Around a sign-in with an account of another platform.
struct GameStateSocialLoggingStarted : GameState {};
struct GameStateSocialLoggingFinished : GameState {};

template <class TState>
void EnterGameState() {
  Halvik::EnterGameState(std::make_shared<TState>());
}

}  // namespace Zemlo
