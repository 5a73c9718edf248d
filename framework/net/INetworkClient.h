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
#include "framework/net/ServerAnswer.h"

namespace Halvik {

// The exceptions that a request can be rejected with.
struct CommunicationStoppedException : std::runtime_error {
  CommunicationStoppedException() : runtime_error("communication stopped") {}
};
struct RecreatingConnectionException : std::runtime_error {
  RecreatingConnectionException() : runtime_error("recreating connection") {}
};
struct FailedRequestException : std::runtime_error {  // the server refused it
  FailedRequestException() : runtime_error("failed request") {}
};

// Sends requests to the game server. Main thread only.
class INetworkClient : public ICustomService {
 public:
  using AddMessageParamsDelegate = std::function<void(NetworkMessage&)>;

  virtual INetworkSettingsProvider& NetworkSettings() = 0;

  // Requests are sent one at a time. The promise resolves once the response has been merged into the live data.
  // Requests are never retried: they fail when the connection ends.
  virtual Promise<ServerAnswer> Send(std::shared_ptr<NetworkMessage> message) = 0;
  template <std::derived_from<NetworkMessage> TMessage>
  Promise<ServerAnswer> Send(TMessage message) {
    return Send(std::make_shared<TMessage>(std::move(message)));
  }

  // Closes the connection and opens a new one. The first two callbacks run at most once.
  virtual void RecreateClient(const std::string& reason, std::function<void()> onConnectionCreatedOnce = {},
                              std::function<void()> onServerDownOnce = {},
                              std::function<void()> onDeviceChanged = {}) = 0;
  virtual void StopClient(const std::string& reason) = 0;
  // Drops what has been received but not merged yet. Call this before the live data is cleared.
  virtual void DropReceivedData() = 0;

  virtual bool KeepAlive() const = 0;
  virtual void SetKeepAlive(bool isEnabled) = 0;

  // Sets the parsing time after which a frame is reported as slow; 0 uses the default.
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
