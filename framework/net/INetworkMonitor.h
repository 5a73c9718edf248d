#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

// The measurement of one request. Without an end nothing is recorded.
class INetworkStat {
 public:
  virtual ~INetworkStat() = default;
  virtual void SetDuration(std::int64_t milliseconds) = 0;
  virtual void SetResponseSize(std::int64_t size) = 0;
  virtual void SetWaiting() = 0;  // the player could not act meanwhile
  virtual void NoResponse() = 0;
  virtual void End() = 0;
  virtual void Invalidate() = 0;
};

// Measures requests, where somebody wants to know.
class INetworkMonitor : public ICustomService {
 public:
  virtual std::shared_ptr<INetworkStat> BeginNetwork(const std::string& name) = 0;  // or none
  // How long the player must have been blocked to count as waiting.
  virtual std::int32_t GetWaitingForServerResponseDelayMS() const = 0;
};

}  // namespace Halvik
