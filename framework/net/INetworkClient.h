#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"
#include "framework/net/ConnectionSettings.h"
#include "framework/net/NetworkMessage.h"

namespace Halvik {

// Why a request failed.
struct CommunicationStoppedException : std::runtime_error {
  CommunicationStoppedException() : runtime_error("communication stopped") {}
};
struct RecreatingConnectionException : std::runtime_error {
  RecreatingConnectionException() : runtime_error("recreating connection") {}
};
struct FailedRequestException : std::runtime_error {  // the server refused it
  FailedRequestException() : runtime_error("failed request") {}
};

// The way to the game server. Main thread only.
class INetworkClient : public ICustomService {
 public:
  using AddMessageParamsDelegate = std::function<void(NetworkMessage&)>;

  virtual INetworkSettingsProvider& NetworkSettings() = 0;

  // Requests go out one after the other. The promise resolves once the answer has been merged into the live data. A
  // request is never sent twice: when the connection ends, it fails.
  virtual Promise<> Send(std::shared_ptr<NetworkMessage> message) = 0;
  template <std::derived_from<NetworkMessage> TMessage>
  Promise<> Send(TMessage message) {
    return Send(std::make_shared<TMessage>(std::move(message)));
  }

  // Ends the connection and makes another. The first two callbacks run once, at most.
  virtual void RecreateClient(const std::string& reason, std::function<void()> onConnectionCreatedOnce = {},
                              std::function<void()> onServerDownOnce = {},
                              std::function<void()> onDeviceChanged = {}) = 0;
  virtual void StopClient(const std::string& reason) = 0;

  virtual bool KeepAlive() const = 0;
  virtual void SetKeepAlive(bool isEnabled) = 0;

  // After so long a frame that is still being read is reported; 0 for the default.
  virtual void SetMessageParsingTimeout(std::int32_t milliseconds) = 0;
};

class IConnectionStatus : public ICustomService {
 public:
  virtual bool IsConnectionCreated() const = 0;
  virtual bool IsConnected() const = 0;
  virtual std::int32_t WaitingForRequestsCount() const = 0;  // sent, not answered
  virtual std::int32_t ScheduledMessagesCount() const = 0;   // not answered, sent or not
};

}  // namespace Halvik
