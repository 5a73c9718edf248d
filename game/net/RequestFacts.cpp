/*
 * Collects values that requests share. The language, token and first-start flag come from the
 * registered IRequestFacts service, looked up on each call; the country and time offset come from
 * the device.
 */
#include "game/net/RequestFacts.h"

#include <ctime>

#include "engine/stepping/DeviceClock.h"
#include "framework/core/FindService.h"

namespace Zemlo {

namespace {
const IRequestFacts* Facts() {
  return FindService<IRequestFacts>();
}
}  // namespace

std::optional<std::string> RequestFacts::PreferredLanguage() {
  const IRequestFacts* facts = Facts();
  // No service gives no value, which differs from a service that returns an empty language.
  return facts == nullptr ? std::nullopt : std::optional(facts->PreferredLanguage());
}

std::string RequestFacts::Token() {
  const IRequestFacts* facts = Facts();
  return facts == nullptr ? "" : facts->Token();
}

bool RequestFacts::FirstGameStartEver() {
  const IRequestFacts* facts = Facts();
  // Without the service the answer is false, not unknown.
  return facts != nullptr && facts->FirstGameStartEver();
}

std::string RequestFacts::CountryCode() {
  return Services::Initialized() ? Services::Core()->DeviceInfo->Locale()->CountryCode() : "";
}

std::int32_t RequestFacts::UtcOffsetMinutes() {
  std::time_t now = DeviceClock::UnixSeconds();
  std::tm local{};
  localtime_r(&now, &local);
  // tm_gmtoff is in seconds east of UTC and includes daylight saving time: 19800 gives 330, and
  // -12600 gives -210.
  return static_cast<std::int32_t>(local.tm_gmtoff / 60);
}

}  // namespace Zemlo
