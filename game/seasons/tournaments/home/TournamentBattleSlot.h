/*
 * Declares the battle slot that adds a tournament banner and an overtime mark to BattleSlot.
 * RefreshedOn ties Refresh() to TournamentBattles, while the state of the battle comes in through
 * UpdateBattleState().
 */
#pragma once

#include "game/flow/RefreshedOn.h"
#include "game/home/battles/BattleSlot.h"
#include "game/seasons/tournaments/home/TournamentBanner.h"
#include "game/seasons/tournaments/model/Tournaments.h"

namespace Zemlo {

// The home screen's slot of a tournament battle.
class TournamentBattleSlot : public RefreshedOn<BattleSlot, TournamentBattles> {
 public:
  void Setup(const std::shared_ptr<StaticTournament>& staticTournament, const std::shared_ptr<Battle>& battle);
  void Setup(const std::shared_ptr<Battle>& battle) override;
  void UpdateBattleState() override;

 private:
  friend struct TournamentBattleSlotType;

  void Refresh() override;
  void UpdateBanner();

  Ref<TournamentBannerLoader> _bannerLoader;
  Ref<MultiSwitch> _isOvertime;

  // Null from the start of Setup() until the bundle is loaded, so check it before use.
  Ref<TournamentBanner> _banner;
};

}  // namespace Zemlo
