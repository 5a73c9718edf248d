/*
 * Maps the server's message names to typed members and gives two of those members a sense of time.
 * Each notes a clock reading in OnUpdate(): the maintenance takes the device clock in seconds, to
 * which its remaining seconds are added, and the server clock takes the milliseconds since
 * start-up, from which it works out how much time has passed.
 */
#include "framework/net/model/Root.h"

#include "engine/math/Saturated.h"
#include "engine/stepping/DeviceClock.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik::Connection::Model {

TYPE(Root, Data::Root) {
  Member("error", &Root::Error);
  Member("ymsg", &Root::ServerInfo);
  Member("maintenance_on", &Root::MaintenanceOn);
  Member("maintenance_upcomming", &Root::MaintenanceUpcoming);
  Member("req_id", &Root::ReqId);
  Member("version_required", &Root::VersionRequired);
  Member("ts", &Root::ServerTimestamp);
  Member("account_marked_to_delete", &Root::AccountMarkedForDeletion);
  Member("staticdata_ts", &Root::StaticDataTs);
}

void MaintenanceOn::OnUpdate() {
  _localUpdateTime = ServerTimestamp::GetLocalTimestamp();
  IsServerDown = _isBeingChecked = false;
}

void MaintenanceOn::BeginCheck() {
  // Read before Clear(), which resets what IsOn() looks at. A second call during a check sees the
  // flag and so keeps the check going.
  const bool wasOn = IsOn();
  Clear();
  _isBeingChecked = wasOn;
}

void MaintenanceOn::Clear() {
  Primitive::Clear();
  _isBeingChecked = false;
}

std::int64_t ServerTimestamp::GetCurrentTimestampMilliseconds() const {
  if (!_updatedAt || !Services::Initialized()) return GetLocalTimestampMilliseconds();
  double passed = Services::Core()->TimestampGenerator->GetMillisecondsFromStartupDouble() - *_updatedAt;
  // The value is in seconds. With 1700000000 received at 5000.0 ms and read at 7500.9 ms, the
  // result is 1700000000000 + 2500; the fraction is cut off.
  return SaturatedSum(SaturatedProduct(Value(), 1000), static_cast<std::int64_t>(passed));
}

std::int64_t ServerTimestamp::GetLocalTimestampMilliseconds() {
  if (Services::Initialized()) return Services::Core()->UnixTimeProvider->GetUnixTimeMilliseconds();
  auto now = DeviceClock::Now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

void ServerTimestamp::OnUpdate() {
  if (!Services::Initialized()) return;
  _updatedAt = Services::Core()->TimestampGenerator->GetMillisecondsFromStartupDouble();
}

void ServerTimestamp::Clear() {
  Primitive::Clear();
  _updatedAt.reset();
}

}  // namespace Halvik::Connection::Model
