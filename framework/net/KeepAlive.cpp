/*
 * A polled timer: Start sets a deadline, and Tick compares it with the clock.
 */
#include "framework/net/KeepAlive.h"

#include "framework/core/ServiceLocator.h"

namespace Halvik {

void KeepAlive::Start() {
  _pingAt = Services::Core()->TimestampGenerator->GetSecondsFromStartup() + DELAY_SECONDS;
}

void KeepAlive::Tick() {
  if (!_pingAt || Services::Core()->TimestampGenerator->GetSecondsFromStartup() < *_pingAt) return;
  // Rearmed before the checks, so a skipped ping waits another full delay.
  Start();
  if (!Enabled || !_status.IsConnected()) return;
  Services::Log()->Info("keep alive - sending");
  _client.Send(NoOpMessage());
}

}  // namespace Halvik
