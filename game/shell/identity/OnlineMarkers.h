#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventListener.h"

namespace Engine {
class Label;
}

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

class GuildMember;
class Guilds;
class OnlinePlayers;

// Knows which players are online. A service.
class OnlineMarkers : public Component,
                      public ICustomService,
                      public IEventListener<Guilds>,
                      public IEventListener<OnlinePlayers> {
 public:
  bool IsOnline(std::int64_t playerId);
  std::int32_t GuildOnlineCounter(std::int64_t guildId);
  // Team 1 is the one on the left.
  std::int32_t BattleOnlineCounter(std::int64_t battleId, std::int32_t teamNo);

  void OnEvent(Guilds&) override { _cachedGuildMembers.clear(); }
  void OnEvent(OnlinePlayers& online) override;

 protected:
  void Awake() override;

 private:
  const std::shared_ptr<GuildMember>& GetGuildMember(std::int64_t playerId);

  std::unordered_map<std::int64_t, std::shared_ptr<GuildMember>> _cachedGuildMembers;  // null if not in a known guild
};

// Shows how long ago a player was last seen: "5 minutes ago".
class LastOnlineTimeIndicator : public Component {
 public:
  // Unix seconds; nullopt leaves the text empty.
  void Setup(std::optional<std::int64_t> timestamp);

 private:
  friend struct LastOnlineTimeIndicatorType;

  Ref<Label> _text;
  Ref<MultiSwitch> _colorSwitch;
  // Seconds, ascending. The switch takes the index of the first one that has not been exceeded.
  std::vector<std::int64_t> _timeThresholds;
};

}  // namespace Zemlo
