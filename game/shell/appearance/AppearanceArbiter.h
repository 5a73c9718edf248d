#pragma once

#include "engine/scene/Component.h"

namespace Zemlo {

enum class Appearance {
  Popup,  // opens by itself
  Toast,
  Alert,
  Reply,  // an alert that may answer what the player has just tapped
};

// Decides what may appear over the player's screen without being asked for. Popups, toasts and alerts wait in queues of
// their own, which ask here before they show anything:
//
//   co_await Until([] { return AppearanceArbiter::MayAppear(Appearance::Popup); });
class AppearanceArbiter {
 public:
  static bool MayAppear(Appearance kind);
};

// Marks something that must not be covered, such as a celebration. Nothing appears while it is shown.
class AppearanceBlocker : public Component {
 public:
  static bool IsAnyBlocking(Appearance kind);

 protected:
  void OnEnable() override;
  void Update() override;
  void OnDisable() override;

 private:
  friend struct AppearanceBlockerType;

  bool IsBlocking(Appearance kind) const;
  Sequence Expire();

  bool _blocksOnlyPopups = false;
  float _seconds = 0;  // blocks only for so long; 0 is without an end

  bool _isOver = false;
  bool _wasTouched = false;  // the player has done something since it appeared
};

}  // namespace Zemlo
