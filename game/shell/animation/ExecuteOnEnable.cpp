/*
 * Enabling runs the stored action at once, or through the coroutine runner after _framesDelay
 * frames.
 */
#include "game/shell/animation/ExecuteOnEnable.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"

namespace Zemlo {

TYPE(ExecuteOnEnable, Component) {
  Field("_framesDelay", &ExecuteOnEnable::_framesDelay);
}

void ExecuteOnEnable::OnEnable() {
  if (!_action) return;
  if (_framesDelay < 1) {
    Execute();
  } else if (auto* runner = FindService<ICoroutineRunner>()) {
    // The action is read when the frames are over, so a Setup in between replaces the one that
    // runs.
    runner->ScheduleWithFrames(_framesDelay, WhileAlive(this, [this] { Execute(); }));
  }
}

void ExecuteOnEnable::Execute() {
  if (const auto action = _action) action();  // a copy, because the action may call Setup
}

}  // namespace Zemlo
