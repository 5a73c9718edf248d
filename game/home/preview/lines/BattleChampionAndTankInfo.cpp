/*
 * Compares the player's scores with the best champion and the best tank of a battle, and presents
 * the two winners once it is over. Setup does the work from the battle's queries: it fixes the
 * targets, sets the switches and, after the end, fills in the winners through ShowWinner. While
 * the battle runs it also schedules itself for the end, so the view turns to the result without an
 * outside call. OnDisable cancels that call, and only another Setup arms it again.
 */
#include "game/home/preview/lines/BattleChampionAndTankInfo.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(BattleChampionAndTankInfo, Component) {
  Field("_endedSwitch", &BattleChampionAndTankInfo::_endedSwitch);
  Field("_resultSwitch", &BattleChampionAndTankInfo::_resultSwitch).Optional();
  Field("_championSwitch", &BattleChampionAndTankInfo::_championSwitch);
  Field("_tankSwitch", &BattleChampionAndTankInfo::_tankSwitch);
  Field("_championScoreSwitch", &BattleChampionAndTankInfo::_championScoreSwitch).Optional();
  Field("_tankScoreSwitch", &BattleChampionAndTankInfo::_tankScoreSwitch).Optional();
  Field("_championScore", &BattleChampionAndTankInfo::_championScore);
  Field("_tankScore", &BattleChampionAndTankInfo::_tankScore);
  Field("_myScoreChampion", &BattleChampionAndTankInfo::_myScoreChampion);
  Field("_myScoreTank", &BattleChampionAndTankInfo::_myScoreTank);
  Field("_championProgressBar", &BattleChampionAndTankInfo::_championProgressBar);
  Field("_tankProgressBar", &BattleChampionAndTankInfo::_tankProgressBar);
  Field("_championUserAvatar", &BattleChampionAndTankInfo::_championUserAvatar);
  Field("_tankUserAvatar", &BattleChampionAndTankInfo::_tankUserAvatar);
  Field("_championGuildBanner", &BattleChampionAndTankInfo::_championGuildBanner);
  Field("_tankGuildBanner", &BattleChampionAndTankInfo::_tankGuildBanner);
  Field("_championName", &BattleChampionAndTankInfo::_championName);
  Field("_tankName", &BattleChampionAndTankInfo::_tankName);
}

void BattleChampionAndTankInfo::Setup(const std::shared_ptr<Battle>& battle) {
  // Kept for the scheduled call and for ShowWinner, so it must be set before either uses it.
  _battle = battle;
  auto* queries = QueriesOf<BattleActions>(battle);
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  const std::int64_t end = queries == nullptr ? 0 : queries->GetEndTimestamp();
  // An end of 0 counts as not finished. Being finished therefore implies that queries is not null,
  // which the branch below relies on.
  const bool isFinished = end != 0 && end <= now;
  const auto champion = queries == nullptr ? BattleActionsBase::Best() : queries->GetBestChampionScore();
  const auto tank = queries == nullptr ? BattleActionsBase::Best() : queries->GetBestTankScore();
  const auto mine = queries == nullptr ? BattleActions::MyScore() : queries->GetMyScore(MyPlayerId());

  // To take somebody's place takes one point more.
  const std::int64_t championTarget = champion.Score + (!isFinished && champion.PlayerId != MyPlayerId());
  // The comparison adds 1 or 0: against another player's 40 the target is 41, while a player who
  // holds the place has their own 40 as the target. After the end the plain score is shown.
  const std::int64_t tankTarget = tank.Score + (!isFinished && tank.PlayerId != MyPlayerId());
  SetStateSafe(_endedSwitch, isFinished);
  SetStateSafe(_championSwitch, champion.PlayerId > 0 || !isFinished);
  SetStateSafe(_tankSwitch, tank.PlayerId > 0 || !isFinished);
  SetStateSafe(_championScoreSwitch, 0);
  SetStateSafe(_tankScoreSwitch, 0);
  if (isFinished) {
    const auto result = queries->GetResult();
    // A draw gives 2 as well.
    SetStateSafe(_resultSwitch, result.Team1 > result.Team2 ? 1 : 2);
    ShowWinner(champion, _championUserAvatar, _championGuildBanner, _championName, _championScoreSwitch);
    ShowWinner(tank, _tankUserAvatar, _tankGuildBanner, _tankName, _tankScoreSwitch);
  } else {
    SetStateSafe(_resultSwitch, 0);
  }

  _championScore->SetText(championTarget);
  _tankScore->SetText(tankTarget);
  _myScoreChampion->SetText(mine.Champion);
  _myScoreTank->SetText(mine.Shields);
  const auto share = [](std::int64_t score, std::int64_t target) {
    // The lower bound of 1 avoids a division by zero when the target is 0. With 30 points and a
    // target of 41 the bar stands at about 0.73.
    return static_cast<float>(static_cast<double>(score) / static_cast<double>(std::max<std::int64_t>(1, target)));
  };
  _championProgressBar->SetValue(share(mine.Champion, championTarget));
  _tankProgressBar->SetValue(share(mine.Shields, tankTarget));
  // The earlier call is cancelled first, so at most one is pending. When it fires at the end,
  // Setup takes the finished branch and schedules nothing more.
  _end.Cancel();
  if (now < end && IsRunning()) _end.Schedule(end, [this] { Setup(_battle); });
}

void BattleChampionAndTankInfo::ShowWinner(const BattleActionsBase::Best& best, const Ref<UserAvatar>& avatar,
                                           const Ref<Abstracts::GuildBanner>& banner, const Ref<Label>& name,
                                           const Ref<MultiSwitch>& side) {
  BattleActionsBase& queries = *_battle->Actions();
  const BattleTeams teams = queries.GetBattleTeams();
  const auto fighter = queries.GetFighterAtRandomLine(best.PlayerId);
  // If no fighter is found for the id, the left team's banner is shown with an empty name.
  const Team& team = fighter && !queries.IsOnLeft(*fighter) ? teams.Right : teams.Left;
  avatar->Setup(UserAvatarConfig(best.PlayerId, /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
  banner->Setup(*team.Banner);
  name->SetText(fighter ? fighter->Name() : "");
  SetStateSafe(side, team.IsMine ? 1 : 2);
}

}  // namespace Zemlo
