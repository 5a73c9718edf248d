#pragma once

#include <cstdint>

#include "game/flow/Actions.h"

namespace Zemlo {

// How a screen deals with a request while it is under way; `T` says what is asked for. Whether and when the caller's
// callbacks run is the strategy's to decide.
template <class T>
class IRequestHandlingStrategy {
 public:
  virtual ~IRequestHandlingStrategy() = default;
  virtual void BeforeRequest(const T& config) = 0;
  virtual void OnSuccess(const T& config, std::int32_t requestId, Done onSuccess) = 0;  // after the merge
  virtual void OnFail(const T& config, Done onFail) = 0;
};

}  // namespace Zemlo
