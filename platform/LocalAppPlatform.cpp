/*
 * Answers each request with success one tick later, so callers go through a real asynchronous
 * wait.
 */
#include "platform/LocalAppPlatform.h"

#include "platform/InstallationId.h"
#include "platform/NextTick.h"

namespace Halvik {

Promise<DependencyStatus> LocalAppPlatform::CheckAndFixDependencies() {
  return NextTick().Then([] { return DependencyStatus::Available; });
}

Promise<> LocalAppPlatform::RequestMessagingPermission() {
  return NextTick();
}

Promise<std::string> LocalAppPlatform::GetMessagingToken() {
  // Built from the stored installation seed, so the token is the same on each call.
  return NextTick().Then([] { return InstallationId("local-push-"); });
}

}  // namespace Halvik
