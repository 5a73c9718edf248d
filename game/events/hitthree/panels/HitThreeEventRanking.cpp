/*
 * Shows an event's ranking as a scrolling list and keeps the player's own row in sight by pinned
 * copies at both edges. HitThreeEventRankingBehaviour requests rankings through HitThreeLogic,
 * reads them back from HitThreeDataProvider as rows and rebuilds the slots from them. Its Setup
 * must choose the event and the ranking first, because later refreshes reuse that choice. A
 * separate small component shows only the player's place in the group.
 */
#include "game/events/hitthree/panels/HitThreeEventRanking.h"

#include <algorithm>

#include "engine/ui/graphic/Label.h"
#include "framework/core/util/StringUtils.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/events/hitthree/widgets/HitThreeWidgets.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/widgets/GenericPullScrollBehaviour.h"

namespace Zemlo {

TYPE(HitThreeEventRankingSlot, Component) {
  Field("_isMyPlayerSwitch", &HitThreeEventRankingSlot::_isMyPlayerSwitch);
  Field("_place", &HitThreeEventRankingSlot::_place);
  Field("_userAvatar", &HitThreeEventRankingSlot::_userAvatar);
  Field("_userName", &HitThreeEventRankingSlot::_userName);
  Field("_guildBannerImage", &HitThreeEventRankingSlot::_guildBannerImage);
  Field("_hitPointsIcon", &HitThreeEventRankingSlot::_hitPointsIcon);
  Field("_hitPointsAmount", &HitThreeEventRankingSlot::_hitPointsAmount);
  Field("_rankingRewardsIconSwitch", &HitThreeEventRankingSlot::_rankingRewardsIconSwitch).Optional();
  Field("_rewards", &HitThreeEventRankingSlot::_rewards).Optional().ListOf<ItemSpawner>();
  Field("_rewardsShown", &HitThreeEventRankingSlot::_rewardsShown);
  Handler("GenerateRewards", &HitThreeEventRankingSlot::GenerateRewards);
  Handler("ToggleRewards", &HitThreeEventRankingSlot::ToggleRewards);
}
TYPE(HitThreeEventRankingPinnedSlot, Component) {
  Field("_slot", &HitThreeEventRankingPinnedSlot::_slot);
  Field("_visibleSwitch", &HitThreeEventRankingPinnedSlot::_visibleSwitch).Optional();
}
TYPE(HitThreeEventRankingBehaviour, Component) {
  Field("_rankingSlots", &HitThreeEventRankingBehaviour::_rankingSlots).ListOf<HitThreeEventRankingSlot>();
  Field("_pinnedSlotTop", &HitThreeEventRankingBehaviour::_pinnedSlotTop);
  Field("_pinnedSlotBottom", &HitThreeEventRankingBehaviour::_pinnedSlotBottom);
  Field("_isEmptySwitch", &HitThreeEventRankingBehaviour::_isEmptySwitch);  // 2: empty, but still loading
  Field("_pullScroll", &HitThreeEventRankingBehaviour::_pullScroll);
}
TYPE(HitThreeEventRankingPlace, Component) {
  Field("_place", &HitThreeEventRankingPlace::_place);
}

void HitThreeEventRankingSlot::Setup(const Row& row, const StaticHitThreeEvent* event, bool isGlobalRanking) {
  // A row without a player leaves the slot as it was.
  if (row.PlayerId == 0) return;
  // The player's data may be missing; the name is then empty and the guild id 0, while place and
  // score still show.
  const auto player = GetOrDefault(Live().PlayersInfo, row.PlayerId);
  _isMyPlayerSwitch->SetState(row.PlayerId == MyPlayerId());
  _place->SetText(row.Place);
  _userAvatar->Setup(
      UserAvatarConfig(row.PlayerId, /*showLevel=*/true, /*showOnline=*/false, /*showCountryFlag=*/true));
  _userName->SetText(player ? player->Name() : "");
  _guildBannerImage->Setup(player ? player->GuildId.Value() : 0, /*showCap=*/true, /*joinEnabled=*/false);
  _hitPointsIcon->Setup(event);
  _hitPointsAmount->SetText(StringUtils::FormatBigNumberWithSymbols(row.Score));
  // Places after the third start at -1 here. SetupPlaceRewards may raise that to 0, so it has to
  // run afterwards.
  SetStateSafe(_rankingRewardsIconSwitch, row.Place <= 3 ? row.Place : -1);
  SetupPlaceRewards(row.Place, event, isGlobalRanking);
}

void HitThreeEventRankingSlot::SetupPlaceRewards(std::int32_t place, const StaticHitThreeEvent* event,
                                                 bool isGlobalRanking) {
  if (!_rewards) return;
  if (isGlobalRanking) {
    const auto rewards = HitThreeDataProvider::GlobalRewards(event);
    // Global rewards are indexed from 0, so place 1 reads index 0. The group rewards below take
    // the place itself.
    _rewardsToShow = rewards ? rewards->GetMilestoneReward(place - 1) : Configs();
  } else {
    const auto rewards = HitThreeDataProvider::Rewards(event);
    _rewardsToShow = rewards ? rewards->GetRankingRewards(place) : Configs();
  }
  // Place 5 with a reward goes from -1 to 0, while place 2 keeps its own icon 2.
  if (place > 3 && !_rewardsToShow.empty() && _rewardsToShow.front()) SetStateSafe(_rankingRewardsIconSwitch, 0);
  // The spawners may still hold the rewards of an earlier row. They are rebuilt at once if the
  // rewards are unfolded, otherwise on the next unfolding.
  _rewardsCreated = false;
  if (_rewardsToShow.empty()) _rewardsShown = false;
  if (_rewardsShown) GenerateRewards();
}

void HitThreeEventRankingSlot::GenerateRewards() {
  // The scene can call this handler too, so the flag limits the work to one rebuild for each
  // setup.
  if (_rewardsCreated || !_rewards) return;
  _rewardsCreated = true;
  RebuildRewards(*_rewards, _rewardsToShow);
}

void HitThreeEventRankingSlot::ToggleRewards() {
  if (_rewardsToShow.empty()) return;
  _rewardsShown = !_rewardsShown.Value();
  GenerateRewards();
}

void HitThreeEventRankingPinnedSlot::Setup(const HitThreeEventRankingSlot& original,
                                           const HitThreeEventRankingSlot::Row& row, const StaticHitThreeEvent* event,
                                           PinnedPositionType position, bool isGlobalRanking) {
  // Only remembers which listed row to compare with; the next LateUpdate decides whether the copy
  // shows.
  _originalSlot = &original.Host();
  _slot->Setup(row, event, isGlobalRanking);
  _pinnedPositionType = position;
}

void HitThreeEventRankingPinnedSlot::Clear() {
  _originalSlot = nullptr;
  UpdateVisibility();
}

void HitThreeEventRankingPinnedSlot::UpdateVisibility() {
  if (!_originalSlot) {
    SetVisible(false);
    return;
  }
  // Y grows upwards. With the top copy at 900, a listed row at 950 has scrolled past the edge and
  // the copy shows; at 400 the row is below it and the copy hides. The bottom copy compares the
  // other way round.
  const float own = Host().Rect().WorldPosition().Y;
  const float listed = _originalSlot->Rect().WorldPosition().Y;
  SetVisible(_pinnedPositionType == PinnedPositionType::Top ? own <= listed : own >= listed);
}

void HitThreeEventRankingPinnedSlot::SetVisible(bool visible) {
  // This runs every frame through LateUpdate, so the switch is touched only on a change.
  if (_visible == visible) return;
  _visible = visible;
  SetStateSafe(_visibleSwitch, visible);
}

void HitThreeEventRankingBehaviour::OnEnable() {
  _scrollToFirstPosition = true;
  ListeningWhileEnabled::OnEnable();
}

void HitThreeEventRankingBehaviour::Setup(std::uint64_t eventId, bool scheduleRankingUpdate, bool showGroupRanking) {
  _eventId = eventId;
  // Another ranking starts at the top, while a repeated setup with the same one keeps the scroll
  // position.
  if (_showGroupRanking != showGroupRanking) _scrollToFirstPosition = true;
  _showGroupRanking = showGroupRanking;
  if (scheduleRankingUpdate) UpdateRanking();
  _pullScroll->Setup([this]() -> std::optional<Promise<>> { return UpdateRanking(); });
  Refresh();
}

void HitThreeEventRankingBehaviour::UpdateBothRankings(std::uint64_t eventId) {
  // Both requests are counted before either starts. When the first ends the count is still 1, so
  // an empty list still reads as loading. Finally also runs on failure, which keeps the count from
  // getting stuck.
  _pendingUpdates += 2;
  const auto finish = [this] {
    --_pendingUpdates;
    Refresh();
  };
  HitThreeLogic::UpdateHitThreeEventRanking(eventId).Finally(this, finish);
  HitThreeLogic::GetHitThreeGlobalRanking().Finally(this, finish);
}

Promise<> HitThreeEventRankingBehaviour::UpdateRanking() {
  return _showGroupRanking ? HitThreeLogic::UpdateHitThreeEventRanking(_eventId)
                           : HitThreeLogic::GetHitThreeGlobalRanking();
}

void HitThreeEventRankingBehaviour::Refresh() {
  SetupRanking(_showGroupRanking ? GroupRows() : GlobalRows());
}

HitThreeEventRankingBehaviour::Rows HitThreeEventRankingBehaviour::GroupRows() const {
  Rows rows;
  const auto event = HitThreeDataProvider::Event(_eventId);
  if (!event || !event->Ranking) return rows;
  for (const auto& entry : event->Ranking->Value()) {
    // The place comes from the rows added so far, so a missing entry takes none: A, missing, B
    // gives places 1 and 2.
    if (entry) rows.push_back({entry->Id, entry->Score, static_cast<std::int32_t>(rows.size()) + 1});
  }
  return rows;
}

HitThreeEventRankingBehaviour::Rows HitThreeEventRankingBehaviour::GlobalRows() {
  Rows rows;
  const auto ranking = HitThreeDataProvider::Ranking();
  if (!ranking) return rows;
  for (const auto& entry : ranking->GetRankingData()) {
    rows.push_back({entry->GetId(), entry->GetScore(), static_cast<std::int32_t>(rows.size()) + 1});
  }
  const std::int64_t myId = MyPlayerId();
  // The player is already listed, and a second row would show them twice.
  if (std::ranges::count(rows, myId, &HitThreeEventRankingSlot::Row::PlayerId) > 0) return rows;
  const auto rank = ranking->GetMyRank(myId);
  const auto score = ranking->GetMyScore(myId);
  // A player outside the listed places is added at the end with their real rank. After 100 rows,
  // for example, the last one may show place 2531. Without both rank and score there is no such
  // row.
  if (rank && score) rows.push_back({myId, *score, *rank});
  return rows;
}

void HitThreeEventRankingBehaviour::SetupRanking(const Rows& rows) {
  // 0 means there are rows, 1 that the ranking is really empty. In the two empty cases nothing but
  // this switch changes.
  _isEmptySwitch->SetState(!rows.empty() ? 0 : _pendingUpdates == 0 ? 1 : 2);
  if (rows.empty()) return;
  // The pinned copies are released before the rebuild, because the new rows may not include the
  // player and a slot may then stand for someone else.
  _pinnedSlotTop->Clear();
  _pinnedSlotBottom->Clear();
  const auto event = HitThreeDataProvider::StaticEvent(_eventId);
  const std::int64_t myId = MyPlayerId();
  const bool isGlobal = !_showGroupRanking;
  _rankingSlots->RebuildSlots<HitThreeEventRankingSlot>(rows, [&](HitThreeEventRankingSlot& slot, const auto& row) {
    using enum HitThreeEventRankingPinnedSlot::PinnedPositionType;
    slot.Setup(row, event.get(), isGlobal);
    if (row.PlayerId != myId || myId == 0) return;
    // Both copies get the same row, and each checks its own edge.
    _pinnedSlotTop->Setup(slot, row, event.get(), Top, isGlobal);
    _pinnedSlotBottom->Setup(slot, row, event.get(), Bottom, isGlobal);
  });
  // The flag is cleared only when the scroll starts, so a ranking that is empty or arrives while
  // the component is not running leaves the scroll to a later refresh.
  if (_scrollToFirstPosition && IsRunning()) {
    _scrollToFirstPosition = false;
    StartSequence(ScrollToFirst());
  }
}

Sequence HitThreeEventRankingBehaviour::ScrollToFirst() {
  co_await WaitForFrames(2);
  // The list may be gone after the wait, so it is checked again.
  if (_rankingSlots) _rankingSlots->ScrollTo(0);
}

void HitThreeEventRankingPlace::Setup(std::uint64_t eventId) {
  _eventId = eventId;
  Refresh();
}

void HitThreeEventRankingPlace::Refresh() {
  const auto event = HitThreeDataProvider::Event(_eventId);
  const std::int64_t myId = MyPlayerId();
  // 0 stands for no place: no event or ranking, a locked feature, or a player who is not in the
  // group. The label is then switched off.
  std::int32_t place = 0;
  if (event && event->Ranking && !HitThreeLogic::IsLocked()) {
    const auto& entries = event->Ranking->Value();
    const auto mine = std::ranges::find_if(entries, [&](const auto& entry) { return entry && entry->Id == myId; });
    if (mine != entries.end()) place = static_cast<std::int32_t>(mine - entries.begin()) + 1;
  }
  _place->Host().SetActive(place > 0);
  if (place > 0) _place->SetText(place);
}

}  // namespace Zemlo
