/*
 * Shows the ranking of a season as rows, one for each player id, whose order gives the place. When
 * enabled, the tab first draws the ranking already in the live data and then requests a new one; a
 * ranking event rebuilds the rows. A tapped row reports its place back to the tab, which closes
 * the rewards of the other rows. The state of the list is worked out apart from the rows, and
 * existing rows take precedence over loading, empty and failed.
 */
#include "game/seasons/season/pass/SeasonPlayersRanking.h"

#include "engine/controls/ScrollView.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/layout/Positioning.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/config/StaticData.h"
#include "game/config/season/RankingRewards.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayersCache.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/player/PlayersInfo.h"
#include "game/seasons/season/SeasonData.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/items/RebuildRewards.h"

namespace Zemlo {

// An optional field may be null, so the code tests it or goes through SetStateSafe. The other
// fields are used unchecked.
TYPE(PlayerSeasonRankingSlot, Component) {
  Field("_place", &PlayerSeasonRankingSlot::_place);
  Field("_points", &PlayerSeasonRankingSlot::_points);
  Field("_avatar", &PlayerSeasonRankingSlot::_avatar);
  Field("_userName", &PlayerSeasonRankingSlot::_userName).Optional();
  Field("_guildBanner", &PlayerSeasonRankingSlot::_guildBanner).Optional();
  Field("_placeSwitch", &PlayerSeasonRankingSlot::_placeSwitch).Optional();
  Field("_myPlayer", &PlayerSeasonRankingSlot::_myPlayer);
  Field("_rewardsSwitch", &PlayerSeasonRankingSlot::_rewardsSwitch).Optional();
  Field("_rewards", &PlayerSeasonRankingSlot::_rewards).Optional().ListOf<ItemSpawner>();
  Handler("ShowRewards", &PlayerSeasonRankingSlot::ShowRewards);
}
TYPE(SeasonPlayersRankingTab, Component) {
  Field("_playersRanking", &SeasonPlayersRankingTab::_playersRanking).ListOf<PlayerSeasonRankingSlot>();
  Field("_rankingScroll", &SeasonPlayersRankingTab::_rankingScroll);
  Field("_rankingBlocked", &SeasonPlayersRankingTab::_rankingBlocked);
  Field("_noRankingPointsSwitch", &SeasonPlayersRankingTab::_noRankingPointsSwitch);
  Field("_listState", &SeasonPlayersRankingTab::_listState).Optional();
  Handler("Load", &SeasonPlayersRankingTab::Load);
}
static const SwitchStates seasonPlayersRankingTabListState(typeid(SeasonPlayersRankingTab), "_listState",
                                                           StatesOf<ListState>());

namespace {

// A place without a reward gives an empty list, so Setup can pass the result on as it is.
Configs RankingRewardsOf(std::int32_t place) {
  const auto& rewards = GameServices::StaticData()->PlayerRankingRewards;
  const auto reward = rewards->Get(place, Live().PlayersRankingSeasonNo.Value());
  return reward && reward->Reward ? reward->Reward->Get() : Configs();
}

}  // namespace

// If the player is not found, the row keeps its place and falls back to player id 0, an empty
// name, guild 0 and 0 points.
void PlayerSeasonRankingSlot::Setup(std::int32_t place, std::int64_t playerId, bool isMyPlayer, bool showRewards,
                                    std::function<void(std::int32_t place)> onRewardsShowed) {
  _no = place;
  _onRewardsShowed = std::move(onRewardsShowed);
  const auto player = FindPlayerInfo(playerId);
  _place->SetText(place);
  _avatar->Setup(UserAvatarConfig(player ? playerId : 0, /*showLevel=*/true, /*showOnline=*/false));
  if (_userName) _userName->SetText(player ? player->Name() : "");
  if (_guildBanner) {
    _guildBanner->Setup(player ? player->GuildId.Value() : 0, /*showCap=*/true, /*joinEnabled=*/false);
  }
  _points->SetText(player && player->SeasonPassData ? player->SeasonPassData->PointsRank.Value() : 0);
  SetStateSafe(_placeSwitch, place);
  _myPlayer->SetState(isMyPlayer);
  SetStateSafe(_rewardsSwitch, showRewards);
  if (_rewards) RebuildRewards(*_rewards, RankingRewardsOf(place));
}

// Turns state 0 into 1 and any other state into 0. The tab hears of the tap in both cases, so
// closing a reward also closes those of the other places.
void PlayerSeasonRankingSlot::ShowRewards() {
  if (_rewardsSwitch) _rewardsSwitch->SetState(_rewardsSwitch->State() == 0);
  if (_onRewardsShowed) _onRewardsShowed(_no);
  Positioning::ScrollIntoView(Host().GetComponentInParent<ScrollView>(), &Host());
}

void PlayerSeasonRankingSlot::DisableRewardsTooltip(std::int32_t slotNo) {
  if (slotNo != _no) SetStateSafe(_rewardsSwitch, 0);
}

void SeasonPlayersRankingTab::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  const auto& isSeen = GameServices::LocalData()->SeenSeasonPlayerRankingRewards;
  // Has to be read before the flag is set below. On the first visit the row of place 1 then starts
  // with its reward open.
  _showsFirstReward = !isSeen->Get();
  Show(Live().PlayersSeasonRanking.get());
  isSeen->Set(true);
  Load();
}

void SeasonPlayersRankingTab::OnEvent(PlayersSeasonRanking& ranking) {
  Show(&ranking);
  ShowListState(ListState::Empty);
}

void SeasonPlayersRankingTab::Load() {
  ShowListState(ListState::Loading);
  // A success draws no rows here, as that is left to OnEvent. WhileAlive guards the captured tab,
  // which the answer may outlive.
  GameServices::Game()->SeasonActions->GetPlayersSeasonRanking(
      WhileAlive(this, [this](bool isSuccess) { ShowListState(isSuccess ? ListState::Empty : ListState::Failed); }));
}

// The argument counts only while there are no rows. If a request fails, a ranking that came
// earlier stays visible instead of turning into Failed.
void SeasonPlayersRankingTab::ShowListState(ListState ifEmpty) {
  const auto& ranking = Live().PlayersSeasonRanking;
  const bool hasRows = ranking && !ranking->Value().empty();
  SetStateSafe(_listState, hasRows ? ListState::Rows : ifEmpty);
}

void SeasonPlayersRankingTab::Show(const PlayersSeasonRanking* ranking) {
  const std::int64_t myId = MyPlayerId();
  const auto ids = ranking == nullptr ? std::vector<std::int64_t>() : ranking->Value();
  Ref<PlayerSeasonRankingSlot> mySlot;
  _playersRanking->RebuildSlots<PlayerSeasonRankingSlot>(
      static_cast<int>(ids.size()), [&](PlayerSeasonRankingSlot& slot, int index) {
        const std::int64_t id = ids[static_cast<std::size_t>(index)];
        // An id of 0 is never the player's own row, even if MyPlayerId gives 0 as well.
        const bool isMine = id != 0 && id == myId;
        slot.Setup(index + 1, id, isMine, index == 0 && _showsFirstReward,
                   WhileAlive(this, [this](std::int32_t place) { DisableRewardsTooltip(place); }));
        if (isMine) mySlot = &slot;
      });
  if (mySlot) StartSequence(ScrollToMyPlayer(mySlot));

  const auto pass = FindMySeasonPass();
  // Blocked while the two point values differ, or only one of them was sent. Points of 40 with a
  // PointsRank of 25 block the ranking; once both are 40 it opens.
  const bool isBlocked =
      pass && (pass->Points.IsSent() != pass->PointsRank.IsSent() || pass->Points.Value() != pass->PointsRank.Value());
  _rankingBlocked->SetState(isBlocked);
  // Never on together with the switch above. If both values were sent as 9 it is on, at 10 it is
  // off. Without a pass both switches are off.
  _noRankingPointsSwitch->SetState(!isBlocked && pass && pass->Points.IsSent() &&
                                   pass->Points.Value() < MIN_POINTS_RANKING_ENABLED);
}

// The wait lets the rebuilt rows be laid out before their position is used. The slot is tested
// afterwards because it may have gone during that frame.
Sequence SeasonPlayersRankingTab::ScrollToMyPlayer(Ref<PlayerSeasonRankingSlot> slot) {
  co_await WaitForFrames(1);
  if (slot) Positioning::ScrollToCenterTarget(_rankingScroll.Get(), &slot->Host(), ScrollAxis::Vertical);
}

void SeasonPlayersRankingTab::DisableRewardsTooltip(std::int32_t slotNo) {
  // Keeps a later rebuild from opening the reward of place 1 again.
  _showsFirstReward = false;
  _playersRanking->ExecuteOnEach<PlayerSeasonRankingSlot>(
      [&](PlayerSeasonRankingSlot& slot) { slot.DisableRewardsTooltip(slotNo); });
}

}  // namespace Zemlo
