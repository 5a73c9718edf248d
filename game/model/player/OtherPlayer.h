#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "framework/data/Primitive.h"

namespace Zemlo {

// Returns the display name. Unnamed players get the same placeholder in every language.
std::string ShownPlayerName(const Primitive<std::string>& nameData);

// Base class for records of other players.
class OtherPlayer {
 public:
  Primitive<std::string> NameData;

  std::string Name() const { return ShownPlayerName(NameData); }

  // Returns the time of last activity. The online player list may supply a later time than the record itself.
  std::int64_t LastTimestamp() const { return _lastTimestamp > 0 ? _lastTimestamp : _lastTimestampData.Value(); }
  void SetOnlineTimestamp(std::int64_t timestamp) { _lastTimestamp = timestamp; }
  bool IsOnline(std::int64_t currentTimestamp, std::int64_t delaySec) const {
    const std::int64_t distance = currentTimestamp - LastTimestamp();
    return -delaySec < distance && distance < delaySec;
  }

 protected:
  // Call before and after each update so that a stale record cannot move the timestamp back.
  void KeepLaterTimestamp() { _lastTimestamp = std::max(_lastTimestamp, _lastTimestampData.Value()); }

  Primitive<std::int64_t> _lastTimestampData;

 private:
  std::int64_t _lastTimestamp = 0;
};

}  // namespace Zemlo
