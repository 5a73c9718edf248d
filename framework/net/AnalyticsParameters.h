#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <utility>

#include "framework/core/ICustomService.h"
#include "framework/net/NetworkMessage.h"

namespace Halvik {

// A value that is reported once.
template <class T>
class LoggedParameter {
 public:
  explicit LoggedParameter(std::string_view name) : Name(name) {}

  const std::string_view Name;
  void Set(T value) { _value = std::move(value); }
  std::optional<T> TryGetAndReset() { return std::exchange(_value, std::nullopt); }

 private:
  std::optional<T> _value;
};

// Analytics values attached to the next request.
class AnalyticsParameters : public ICustomService {
 public:
  LoggedParameter<std::int64_t> StartDuration{"launch_time"};  // how long the game took to load, in milliseconds

  void AddToMessage(NetworkMessage& message) { message.AddIfGiven(StartDuration.Name, StartDuration.TryGetAndReset()); }
};

}  // namespace Halvik
