#pragma once

#include "engine/scene/Component.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/league/LeagueRanking.h"

namespace Engine {
class Label;
}
namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

namespace Abstracts {
class GuildBanner;
}

// The best guild of a ranking, and the place of the player's own.
class GlobalGuildRankingBannerSlot : public Component {
 public:
  // `rank` is null if it is not known.
  void Setup(const LeagueStatsGuildRank* rank, bool isLoading);

 private:
  friend struct GlobalGuildRankingBannerSlotType;
  enum State { Unknown, Loading, Known };

  Ref<Label> _guildName;
  Ref<TextSetter> _guildScore;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<TextSetter> _myGuildPlace;
  Ref<MultiSwitch> _state;
};

// The best guilds of the world and of the player's zone.
class GlobalGuildRankingBanner : public ListeningTo<Component, LeagueStatsGuildRanks> {
 public:
  void Setup();

  void OnEvent(LeagueStatsGuildRanks&) override { Setup(); }

 protected:
  void OnEnable() override;

 private:
  friend struct GlobalGuildRankingBannerType;

  Ref<GlobalGuildRankingBannerSlot> _globalSlot;
  Ref<GlobalGuildRankingBannerSlot> _localSlot;
  bool _isLoading = false;
};

}  // namespace Zemlo
