#include "parts/core/controller/PartController.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/TypeName.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/util/StringUtils.h"
#include "framework/net/INetworkClient.h"
#include "framework/ui/text/ILocalization.h"
#include "parts/core/controller/PlayerConsoleMessage.h"

namespace Parts {

TYPE(PartControllerBase, Component) {}

namespace {

template <class TService>
TService& Find() {
  auto* service = Services::Core()->GetService<TService>();
  if (service == nullptr) throw std::logic_error("a service required by a feature is not registered");
  return *service;
}

}  // namespace

INetworkClient& PartControllerBase::Network() const {
  return Find<INetworkClient>();
}
ILocalization& PartControllerBase::Localization() const {
  return Find<ILocalization>();
}
ICoroutineRunner* PartControllerBase::CoroutineRunner() const {
  return Services::Core()->CoroutineRunner();
}

ILogger& PartControllerBase::Log() const {
  if (!_logger) {
    std::string tag = StringUtils::CamelCaseToUnderscore(ShortTypeName(typeid(*this)));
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
  return Network().Send(PlayerConsoleMessage(command));
}

}  // namespace Parts
