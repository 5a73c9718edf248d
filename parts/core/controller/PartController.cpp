/*
 * Gives feature controllers their shared helpers: logging, localization, coroutines, server time
 * and developer commands. Most go through the global services, but the time comes from the model
 * adapter, so Setup must have run before a timestamp is requested.
 */
#include "parts/core/controller/PartController.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/TypeName.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/util/StringUtils.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/text/ILocalization.h"
#include "parts/core/controller/PlayerConsoleMessage.h"

namespace Parts {

TYPE(PartControllerBase, Component) {}

ILocalization& PartControllerBase::Localization() const {
  // Unlike Localize, which returns an empty string without the service, this throws.
  auto* localization = Services::Core()->GetService<ILocalization>();
  if (localization == nullptr) throw std::logic_error("there is no localization service");
  return *localization;
}
ICoroutineRunner* PartControllerBase::CoroutineRunner() const {
  return Services::Core()->CoroutineRunner();
}

ILogger& PartControllerBase::Log() const {
  if (!_logger) {
    // typeid(*this) yields the most derived class, but inside a base constructor it is still the
    // base. A first call from there would cache the wrong tag for good.
    std::string tag = StringUtils::CamelCaseToUnderscore(ShortTypeName(typeid(*this)));
    // Lower and upper case letters are 32 apart in ASCII: 'a' is 97 and 'A' is 65. Underscores
    // pass through unchanged.
    std::ranges::transform(tag, tag.begin(),
                           [](char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c; });
    _logger = Services::Log()->GetWrapper(tag);
  }
  return *_logger;
}

std::int64_t PartControllerBase::GetCurrentTimestampMilliseconds() const {
  return _model->Gameplay().ServerTimestamp().GetCurrentTimestampMilliseconds();
}
std::int64_t PartControllerBase::GetCurrentTimestamp() const {
  return _model->Gameplay().ServerTimestamp().GetCurrentTimestamp();
}

Promise<ServerAnswer> PartControllerBase::ExecuteServerCommand(const std::string& command) const {
  return SendRequest<PlayerConsoleMessage>(command);
}

}  // namespace Parts
