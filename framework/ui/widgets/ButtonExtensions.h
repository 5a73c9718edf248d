#pragma once

#include "engine/controls/Button.h"

namespace Halvik {

// For buttons of copies that are used again: what code added before goes, what the template wired stays.
template <class F>
void SetOnlyClickedAction(Button& button, const Tracked* owner, F action) {
  button.Clicked.RemoveAll();
  button.Clicked.Add(owner, std::move(action));
}

}  // namespace Halvik
