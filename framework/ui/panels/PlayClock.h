#pragma once

#include "engine/scene/Component.h"

namespace Halvik {

// The time in which the player can act on a game. It stands still in the background, while input is blocked, and while
// another panel is on top of the one that holds the game, or opens in a moment. Every timed game and automatic action
// follows it:
//
//   void StageGame::Update() { _stage->Tick(PlayClock::DeltaTime(*this)); }
//
// `game` is any component of the game. Outside panels nothing covers it.
struct PlayClock {
  static bool IsRunning(const Component& game);
  static bool IsCovered(const Component& game);
  static float DeltaTime(const Component& game);  // game seconds of this frame, or 0 while the clock stands still

  // Waits until so many seconds have been played and the clock is running.
  static Sequence Wait(const Component* game, double seconds);
};

}  // namespace Halvik
