/*
 * Answers each request on the next tick and without a failure path: dependencies are available,
 * the permission request simply completes, and the push token comes from InstallationId with the
 * prefix "local-push-".
 */
#include "platform/LocalFirebase.h"

#include "platform/InstallationId.h"
#include "platform/NextTick.h"

namespace Halvik {

Promise<DependencyStatus> LocalFirebase::CheckAndFixDependencies() {
  return NextTick().Then([] { return DependencyStatus::Available; });
}

Promise<> LocalFirebase::RequestMessagingPermission() {
  return NextTick();
}

Promise<std::string> LocalFirebase::GetMessagingToken() {
  return NextTick().Then([] { return InstallationId("local-push-"); });
}

}  // namespace Halvik
