#include "engine/base/Promise.h"

#include "engine/base/Console.h"

namespace Engine::Detail {

void ReportUncaught(std::exception_ptr error) noexcept {
  Console::WriteException("nobody caught what a promise's continuation threw", std::move(error));
}

}  // namespace Engine::Detail
