#pragma once

#include <cstdint>

#include "framework/core/IEventListener.h"
#include "game/model/league/LeagueRanking.h"

namespace Engine {
class Label;
}
namespace Halvik {
class TextSetter;
}

namespace Zemlo {

namespace Abstracts {
class GuildBanner;
}

// The best guild of a ranking, and the place of the player's own.
class GlobalGuildRankingBannerSlot : public Component {
 public:
  void Setup(std::int64_t topGuildId, std::int64_t topGuildScore, std::int32_t myGuildPlace);

 private:
  friend struct GlobalGuildRankingBannerSlotType;

  Ref<Label> _guildName;
  Ref<TextSetter> _guildScore;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<TextSetter> _myGuildPlace;
};

// The best guilds of the world and of the player's zone.
class GlobalGuildRankingBanner : public Component, public IEventListener<LeagueStatsGuildRanks> {
 public:
  void Setup();

  void OnEvent(LeagueStatsGuildRanks&) override { Setup(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct GlobalGuildRankingBannerType;

  Ref<GlobalGuildRankingBannerSlot> _globalSlot;
  Ref<GlobalGuildRankingBannerSlot> _localSlot;
};

}  // namespace Zemlo
