#pragma once

#include "engine/base/FunctionRef.h"

namespace Halvik::Detail {

// Runs `call` and logs any exception, so that a failing hook or listener does not abort the merge.
void CallGuarded(FunctionRef<void()> call) noexcept;
void LogFailure() noexcept;  // logs the current exception

}  // namespace Halvik::Detail
