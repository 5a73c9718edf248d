#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// Refuses taps on what the player cannot have seen yet, because they were meant for what was there before. The root
// of all panels has one. A list that is built from its items gets one when another item takes the place of one; with
// enabled="false", the list keeps accepting quick taps, which suits interchangeable rows. Add it to buttons that
// answer, join or give away without a question, and to parts of a panel that take each other's place under the finger.
class SightGuard : public Component {
 public:
  // For how many seconds something must have been in sight before a tap can be meant for it.
  struct Delay {
    double Aimed;
    double Repeated;  // by a finger that was already tapping there, and so stops later
  };
  static constexpr Delay Expected = {0, 0.5};       // the player has opened it, and knows what comes
  static constexpr Delay Known = {0.1, 0.3};        // the player returns to it, or has stopped its movement
  static constexpr Delay Unexpected = {0.15, 0.5};  // it has opened by itself
  static constexpr Delay Unread = {0.3, 0.6};       // it has consequences, and must be read first
  static constexpr Delay Replaced = {0.5, 0.6};     // it looks much like what was there before

  // Call it when something else takes the place of what is inside the object.
  static void Restart(SceneObject& object, Delay delay = Replaced);

  // True if a tap at this time can be meant for the object. `previous` is the time of the tap that it repeats, or the
  // same time. Both are unscaled.
  static bool IsSeen(const SceneObject& object, double time, double previous);
  // True if nothing around the object has been replaced in this frame or later.
  static bool IsUnchangedSince(const SceneObject& object, int frame);

 protected:
  void OnEnable() override { Restart(Unread); }
  void Update() override;

 private:
  void Restart(Delay delay);

  Delay _delay = Unread;
  int _changedFrame = 0;
  double _since = 0;  // unscaled; known in the frame after the change, when the player sees it
};

}  // namespace Engine
