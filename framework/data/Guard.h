#pragma once

#include "engine/base/FunctionRef.h"

namespace Halvik::Detail {

// One failing hook or listener must not cost the rest of a server message: it is logged and the merge goes on.
void Guarded(FunctionRef<void()> call) noexcept;
void LogFailure() noexcept;  // of the exception that is being handled

}  // namespace Halvik::Detail
