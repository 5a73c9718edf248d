#pragma once

#include <cstdint>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Identifies the answer to one request. Only the network client creates these.
//
// Several messages may be merged before a request's callback runs, so by then the live root's update number, and that
// of the player, may belong to a later push. Use this one to hold back what the answer changed.
class ServerAnswer {
 public:
  explicit ServerAnswer(std::int32_t updateNumber) : _updateNumber(updateNumber) {}

  // The number of the merge that applied this answer to the live data.
  std::int32_t UpdateNumber() const { return _updateNumber; }

 private:
  std::int32_t _updateNumber;
};

}  // namespace Halvik
