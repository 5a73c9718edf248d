#include "framework/core/WeakEvent.h"

namespace Halvik::Detail {

void WarnAboutHandler(const std::shared_ptr<ILogger>& logger, std::string_view text) {
  (logger ? logger : LoggerFor("WEAK_EVENT"))->Warning(text);
}

}  // namespace Halvik::Detail
