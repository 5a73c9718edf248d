/*
 * Sends the attribution id from a polling coroutine, with two flags that the reply callback
 * updates to prevent overlapping sends and to end the loop.
 */
#include "services/platform/attribution/AppsFlyerDataSender.h"

#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "services/platform/attribution/IAppsFlyerSdk.h"

namespace Halvik::AppsFlyer {

constexpr double FirstAttemptSeconds = 1;
// With these values the attempts fall at about 1, 3 and 5 seconds.
constexpr double AttemptIntervalSeconds = 2;

AppsFlyerDataSender::AppsFlyerDataSender(ICoroutineRunner* runner, SendAppsFlyerData send) : _send(std::move(send)) {
  if (runner != nullptr) _sequence = runner->Run(SendUntilAccepted());
}

Sequence AppsFlyerDataSender::SendUntilAccepted() {
  co_await Seconds(FirstAttemptSeconds);
  while (!_wasSend) {
    TrySend();
    co_await Seconds(AttemptIntervalSeconds);
  }
}

void AppsFlyerDataSender::TrySend() {
  const auto* sdk = FindService<IAppsFlyerSdk>();
  if (_isSending || !_send || sdk == nullptr || !sdk->IsInitialized()) return;
  const std::string id = sdk->GetAttributionId();
  if (id.empty()) return;
  // Set before the call, because _send may report back at once; setting it afterwards would leave
  // it true and block further attempts.
  _isSending = true;
  _send(id, [self = Ref(this)](bool isSuccess) {
    if (!self) return;
    self->_isSending = false;
    self->_wasSend |= isSuccess;
  });
}

}  // namespace Halvik::AppsFlyer
