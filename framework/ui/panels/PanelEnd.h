#pragma once

#include "engine/base/Promise.h"

namespace Halvik {

// How the showing of a panel ended.
enum class PanelEnd {
  NotShown,  // refused, dropped before its turn, or not loaded
  Replaced,  // by another screen, or closed together with a panel below it
  Closed,    // by the player, or by itself
};

// An accepted request for a panel. The queue, the load and the stack hand it on, and the panel manager resolves `Over`
// when none of them holds it any more.
struct PanelShowing {
  PanelEnd End = PanelEnd::NotShown;
  Promise<PanelEnd> Over;
};

}  // namespace Halvik
