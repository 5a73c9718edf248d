#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "framework/data/Array.h"
#include "game/config/rewards/Reward.h"

// Small values from the server, mostly responses to requests. Each has its own type because listeners subscribe by
// type. A value persists until it is replaced or cleared.

namespace Zemlo {

// The credentials of the current player.
class Login : public Bridge {
 public:
  Primitive<std::int64_t> Id;
  Primitive<std::string> Token;
};

namespace Model {

// The response to a server command. Unrelated to the engine's console.
class Console : public Bridge {
 public:
  Primitive<std::string> Response;
  Primitive<bool> Success;

  void ClearResponse() {
    if (Response.IsSent()) Response.Update("");
  }
};

}  // namespace Model

// Data about the most recently opened profile.
class LatestViewedPlayerProfile : public Bridge {
 public:
  Primitive<std::int32_t> InvitationExists;  // already invited to the player's guild
};

class OnlinePlayers : public Array<std::int64_t> {
 public:
  bool IsOnline(std::int64_t playerId) const { return std::ranges::count(Value(), playerId) > 0; }
};

// A value of 1 forces a restart.
struct ForceInit : Primitive<std::int32_t, ForceInit>, IEventData {};
struct AssetsTimestamp : Primitive<std::int64_t, AssetsTimestamp>, IEventData {};
struct UnreadMessagesCount : Primitive<std::int32_t, UnreadMessagesCount>, IEventData {};
struct VersionLatest : Primitive<std::string, VersionLatest>, IEventData {};

// Empty if the name is available, otherwise the error.
struct CheckName : Primitive<std::string, CheckName>, IEventData {
  bool IsLastNameAvailable() const { return _isAnswered && Value().empty(); }

  void OnUpdate() { _isAnswered = true; }
  void Clear() {
    Primitive::Clear();
    _isAnswered = false;
  }

 private:
  bool _isAnswered = false;  // distinguishes an empty response from a cleared value
};

// The result of opening a deep link.
struct DeepLinkStatus : Primitive<std::string, DeepLinkStatus>, IEventData {
  bool IsCorrect() const { return Value() == "ok"; }
  bool IsUsed() const { return Value() == "used"; }
  bool IsBeforeActivation() const { return Value() == "before_activation"; }
  bool IsExpired() const { return Value() == "expired"; }
  bool IsTooLowLevel() const { return Value() == "too_low_level"; }
};
struct DeepLinkAvailableLevel : Primitive<std::int64_t, DeepLinkAvailableLevel>, IEventData {};
class DeepLinkReward : public Reward {};

}  // namespace Zemlo
