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
  Primitive<std::int64_t> LastTimestampData;  // when he was last active, as sent

  std::string Name() const { return ShownPlayerName(NameData); }

  // The list of players online may know of something later than his own record.
  std::int64_t LastTimestamp() const { return std::max(_onlineTimestamp, LastTimestampData.Value()); }
  void SetOnlineTimestamp(std::int64_t timestamp) { _onlineTimestamp = timestamp; }
  bool IsOnline(std::int64_t currentTimestamp, std::int64_t delaySec) const {
    const std::int64_t distance = currentTimestamp - LastTimestamp();
    return -delaySec < distance && distance < delaySec;
  }

 private:
  std::int64_t _onlineTimestamp = 0;
};

}  // namespace Zemlo
