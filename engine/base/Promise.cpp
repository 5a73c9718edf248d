/*
 * Hands an unhandled continuation exception to Console; it is noexcept because a promise state's
 * destructor calls it.
 */
#include "engine/base/Promise.h"

#include "engine/base/Console.h"

namespace Engine::Detail {

void ReportUncaught(std::exception_ptr error) noexcept {
  Console::WriteException("uncaught exception in a promise continuation", {}, std::move(error));
}

}  // namespace Engine::Detail
