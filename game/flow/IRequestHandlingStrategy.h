#pragma once

#include "game/flow/Actions.h"

namespace Zemlo {

// Defines how a screen handles a pending request described by `T`. The strategy decides whether and when the caller's
// callbacks run.
template <class T>
class IRequestHandlingStrategy {
 public:
  virtual ~IRequestHandlingStrategy() = default;
  virtual void BeforeRequest(const T& config) = 0;
  virtual void OnSuccess(const T& config, ServerAnswer answer, Done onSuccess) = 0;  // after the merge
  virtual void OnFail(const T& config, Done onFail) = 0;
};

}  // namespace Zemlo
