/*
 * Rethrows the stored exception to learn its type, so the pointer must not be null.
 */
#include "framework/net/IsRefusal.h"

#include "framework/net/INetworkClient.h"

namespace Halvik {

bool IsRefusal(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const FailedRequestException&) {
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

}  // namespace Halvik
