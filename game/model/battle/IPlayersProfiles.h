/*
 * Lets callers ask whether a player's level is already known and request profiles for several ids
 * at once, with success reported through a callback.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "framework/core/ICustomService.h"

namespace Zemlo {

// Fetches missing player profiles.
class IPlayersProfiles : public ICustomService {
 public:
  virtual bool IsLevelKnown(std::int64_t playerId) const = 0;
  virtual void GetPlayersProfile(std::vector<std::int64_t> ids, std::function<void(bool isSuccess)> callback) = 0;
};

}  // namespace Zemlo
