#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "framework/data/Array.h"
#include "game/config/rewards/Reward.h"

// Small things that the server tells, most of them in answer to a question. Each is a kind of its own, as listeners
// follow it by its type; an answer stays until the next one, or until its reader clears it.

namespace Zemlo {

// Who plays from now on.
class Login : public Bridge {
 public:
  Primitive<std::int64_t> Id;
  Primitive<std::string> Token;
};

namespace Model {

// What a developer's command on the server said. The engine's console is another one.
class Console : public Bridge {
 public:
  Primitive<std::string> Response;
  Primitive<bool> Success;

  void ClearResponse() {
    if (Response.IsSent()) Response.Update("");
  }
};

}  // namespace Model

// Of the profile that was opened last.
class LatestViewedPlayerProfile : public Bridge {
 public:
  Primitive<std::int32_t> InvitationExists;  // to the player's guild
};

class OnlinePlayers : public Array<std::int64_t> {
 public:
  bool IsOnline(std::int64_t playerId) const { return std::ranges::count(Value(), playerId) > 0; }
};

// 1: the game must start anew.
struct ForceInit : Primitive<std::int32_t, ForceInit>, IEventData {};
struct AssetsTimestamp : Primitive<std::int64_t, AssetsTimestamp>, IEventData {};
struct UnreadMessagesCount : Primitive<std::int32_t, UnreadMessagesCount>, IEventData {};
struct VersionLatest : Primitive<std::string, VersionLatest>, IEventData {};

// Empty when the name is free, else what is wrong with it.
struct CheckName : Primitive<std::string, CheckName>, IEventData {
  bool IsLastNameAvailable() const { return _isAnswered && Value().empty(); }

  void OnUpdate() { _isAnswered = true; }
  void Clear() {
    Primitive::Clear();
    _isAnswered = false;
  }

 private:
  bool _isAnswered = false;  // a cleared answer is empty too
};

// What came of a link that the player opened.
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
