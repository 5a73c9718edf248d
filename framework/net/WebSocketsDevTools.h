/*
 * Keeps a simulated delay and an empty-response switch for developers, and applies both to the
 * current connection whenever one of them changes or another connection is set.
 */
#pragma once

#include <cstdint>

#include "framework/core/ICustomService.h"
#include "framework/net/ConnectionHandler.h"

namespace Halvik {

// Simulates a slow server or empty responses for developers. The settings persist across connections.
class WebSocketsDevTools : public ICustomService {
 public:
  std::int32_t DelayMilliseconds() const { return _delayMilliseconds; }
  bool AlwaysEmptyResponse() const { return _alwaysEmptyResponse; }
  void SetDelayMilliseconds(std::int32_t delay) {
    _delayMilliseconds = delay;
    SetConnection(_connection);
  }
  void SetAlwaysEmptyResponse(bool isAlwaysEmpty) {
    _alwaysEmptyResponse = isAlwaysEmpty;
    SetConnection(_connection);
  }

  // Does not take ownership. Pass null before the connection is destroyed, because the setters use
  // the pointer again. Without a connection, changes are stored for the next one.
  void SetConnection(IConnectionDevSettings* connection) {
    _connection = connection;
    if (connection == nullptr) return;
    connection->SetDelayMilliseconds(_delayMilliseconds);
    connection->SetAlwaysEmptyResponse(_alwaysEmptyResponse);
  }

 private:
  IConnectionDevSettings* _connection = nullptr;
  std::int32_t _delayMilliseconds = 0;
  bool _alwaysEmptyResponse = false;
};

}  // namespace Halvik
