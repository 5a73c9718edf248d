/*
 * Shows a tournament battle in a home slot and keeps its banner in line with the battle's state.
 * Setup() fills the base slot, starts loading the banner bundle and refreshes the battle's label.
 * The bundle may arrive before or after a state update, so both the load callback and
 * UpdateBattleState() end in UpdateBanner(), which does nothing while there is no banner.
 */
#include "game/seasons/tournaments/home/TournamentBattleSlot.h"

#include "engine/ui/graphic/Image.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/session/Setup.h"
#include "game/seasons/tournaments/model/TournamentTags.h"

namespace Zemlo {

TYPE(TournamentBanner, Component) {
  Field("_battleStateSwitch", &TournamentBanner::_battleStateSwitch);
  Field("_background", &TournamentBanner::_background);
}
TYPE(TournamentBannerLoader, ObjectLoader) {}
TYPE(TournamentBattleSlot, BattleSlot) {
  Field("_bannerLoader", &TournamentBattleSlot::_bannerLoader);
  Field("_isOvertime", &TournamentBattleSlot::_isOvertime).Optional();
}

void TournamentBanner::Setup(State battleState) {
  SetStateSafe(_battleStateSwitch, battleState);
  _background->SetGrey(battleState == State::Finished);
}

void TournamentBattleSlot::Setup(const std::shared_ptr<Battle>& battle) {
  // Without a battle the lookup uses id 0, and the overload below copes with a null result.
  Setup(TournamentsDataProvider::StaticTournament(battle ? battle->EventId.Value() : 0), battle);
}

void TournamentBattleSlot::Setup(const std::shared_ptr<StaticTournament>& staticTournament,
                                 const std::shared_ptr<Battle>& battle) {
  BattleSlot::Setup(battle);
  // Forgets the previous banner before a new load, so state updates in between don't reach a
  // banner of another tournament. It stays null if the tournament has no banner asset.
  _banner = nullptr;
  if (staticTournament && staticTournament->HomeBannerAssetId.Value() != 0) {
    // The callback captures this and may run later, hence WhileAlive. It reads the battle state on
    // arrival, not the one from when the load began.
    _bannerLoader->LoadBundleAsync(staticTournament, WhileAlive(this, [this](TournamentBanner& banner) {
                                     _banner = &banner;
                                     UpdateBanner();
                                   }));
  }
  Refresh();
}

void TournamentBattleSlot::Refresh() {
  const auto& battle = CurrentBattle();
  if (!_skirmishNumber) return;
  _skirmishNumber->Setup(TournamentTags::BattleBanner(TournamentsDataProvider::ScheduledBattle(battle.get()).get()),
                         "");
  _skirmishNumber->SetText();
}

void TournamentBattleSlot::UpdateBattleState() {
  BattleSlot::UpdateBattleState();
  const auto& setup = Live().Setup;
  auto* queries = CurrentBattle() ? CurrentBattle()->GetActions<BattleActions>() : nullptr;
  // The regular length comes from the live setup; until that is there, 0 is passed on.
  const std::int32_t regularLines = setup ? setup->LinesCount.Value() : 0;
  SetStateSafe(_isOvertime,
               queries != nullptr && queries->IsOvertime(regularLines, GameServices::GetCurrentTimestamp()));
  UpdateBanner();
}

void TournamentBattleSlot::UpdateBanner() {
  if (_banner) _banner->Setup(TournamentBanner::StateOf(static_cast<BattleState>(FindBattleState())));
}

}  // namespace Zemlo
