#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "framework/data/Primitive.h"

namespace Zemlo {

// The name under which a player is shown: who has chosen none yet is called the same in every language.
std::string ShownPlayerName(const Primitive<std::string>& nameData);

// What the records of other players have in common.
class OtherPlayer {
 public:
  Primitive<std::string> NameData;

  std::string Name() const { return ShownPlayerName(NameData); }

  // When he was last active: the list of players online may know of something later than his own record.
  std::int64_t LastTimestamp() const { return _lastTimestamp > 0 ? _lastTimestamp : _lastTimestampData.Value(); }
  void SetOnlineTimestamp(std::int64_t timestamp) { _lastTimestamp = timestamp; }
  bool IsOnline(std::int64_t currentTimestamp, std::int64_t delaySec) const {
    const std::int64_t distance = currentTimestamp - LastTimestamp();
    return -delaySec < distance && distance < delaySec;
  }

 protected:
  // Before and after each update: a record that is older than what is known takes nobody offline.
  void KeepLaterTimestamp() { _lastTimestamp = std::max(_lastTimestamp, _lastTimestampData.Value()); }

  Primitive<std::int64_t> _lastTimestampData;

 private:
  std::int64_t _lastTimestamp = 0;
};

}  // namespace Zemlo
