#pragma once

#include "engine/controls/Button.h"

namespace Halvik {

// Replaces the click handlers added from code and keeps those wired in the template. For buttons in reused slots.
template <class F>
void SetOnlyClickedAction(Button& button, const Tracked* owner, F action) {
  button.Clicked.RemoveAll();
  button.Clicked.Add(owner, std::move(action));
}

}  // namespace Halvik
