#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

// The measurement of one request. Nothing is recorded unless End is called.
class INetworkStat {
 public:
  virtual ~INetworkStat() = default;
  virtual void SetDuration(std::int64_t milliseconds) = 0;
  virtual void SetResponseSize(std::int64_t size) = 0;
  virtual void SetWaiting() = 0;  // the request blocked the player's input
  virtual void NoResponse() = 0;
  virtual void End() = 0;
  virtual void Invalidate() = 0;
};

// An optional service that measures requests.
class INetworkMonitor : public ICustomService {
 public:
  virtual std::shared_ptr<INetworkStat> BeginNetwork(const std::string& name) = 0;  // may return null
  // How long the player must have been blocked to count as waiting.
  virtual std::int32_t GetWaitingForServerResponseDelayMS() const = 0;
};

}  // namespace Halvik
