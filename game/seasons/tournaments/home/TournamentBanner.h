/*
 * Declares the root component of a banner bundle and the loader that finds the bundle by the
 * static tournament's HomeBannerAssetId. The loader's SetupBundle() does nothing, so the code that
 * asks for a bundle must call Setup() on the banner in its load callback.
 */
#pragma once

#include "framework/assets/views/ObjectLoader.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"

namespace Engine {
class Image;
}

namespace Zemlo {

// The root of a tournament's banner, which is a bundle.
class TournamentBanner : public Component {
 public:
  enum class State { Upcoming, NotStarted, Live, Finished };
  // Upcoming has no battle behind it, which is why battle states are shifted by one: value 0
  // becomes NotStarted (1) and value 2 becomes Finished (3). The order of both enums must stay in
  // step.
  static State StateOf(BattleState battle) { return static_cast<State>(static_cast<int>(battle) + 1); }

  void Setup(State battleState);

 private:
  friend struct TournamentBannerType;

  Ref<MultiSwitch> _battleStateSwitch;
  Ref<Image> _background;
};

class TournamentBannerLoader : public BundleLoader<StaticTournament, TournamentBanner> {
 protected:
  std::uint64_t GetFileId(const StaticTournament& tournament) const override {
    return tournament.HomeBannerAssetId.Value();
  }
  void SetupBundle(const std::shared_ptr<StaticTournament>&, TournamentBanner&) override {}
};

}  // namespace Zemlo
