/*
 * Shows one ranking as a list, together with the player's own slot and a loading, failed or empty
 * state. Setup finds the controller, draws the ranking that is already there and then requests a
 * newer one; both the answer and the controller's update event lead back to UpdateSlots. The
 * entries are kept in _rankingLadderEntries, from which the grid fills its slots by index and
 * ShowState derives the state.
 */
#include "game/seasons/rankings/events/RankingTab.h"

#include <algorithm>
#include <limits>

#include "framework/core/ServiceLocator.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/seasons/rankings/events/UniversalRankingsController.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

TYPE(RankingTab, Component) {
  Field("_clearOnDisable", &RankingTab::_clearOnDisable);
  Field("_loading", &RankingTab::_loading);
  Field("_listState", &RankingTab::_listState).Optional();
  Field("_slots", &RankingTab::_slots).ListOf<RankingSlot>();
  Field("_mySlot", &RankingTab::_mySlot);
  Field("_follower", &RankingTab::_follower);
  Handler("Retry", &RankingTab::Retry);
}
static const SwitchStates rankingTabListState(typeid(RankingTab), "_listState", StatesOf<ListState>());

void RankingTab::Setup(const std::shared_ptr<const IRankingId>& rankingId) {
  AttachController(rankingId);
  UpdateSlots();
  UpdateData();
}

void RankingTab::AttachController(const std::shared_ptr<const IRankingId>& rankingId) {
  // Must come before the pointer is overwritten, or the tab would stay subscribed to the previous
  // ranking.
  Clear();
  auto* rankings = PartsContainer::Get<UniversalRankingsController>();
  _rankingController = rankings == nullptr ? nullptr : rankings->GetRankingController(rankingId);
  if (_rankingController == nullptr) {
    // Clear drops the entries but leaves the grid alone, and UpdateSlots returns early without a
    // controller, so the grid has to be emptied here.
    ShowEmptyList();
    return;
  }
  _rankingController->RankingUpdatedEvent().Subscribe(this, &RankingTab::OnRankingUpdatedEvent);
}

void RankingTab::Clear() {
  if (_rankingController != nullptr) {
    _rankingController->RankingUpdatedEvent().Unsubscribe(this, &RankingTab::OnRankingUpdatedEvent);
  }
  // The UniversalRankingsController owns the controller, so only the pointer is dropped.
  _rankingController = nullptr;
  _rankingLadderEntries.clear();
}

void RankingTab::OnDisable() {
  // After this, UpdateData does nothing until Setup attaches a controller again.
  if (_clearOnDisable) Clear();
}

void RankingTab::Retry() {
  // Without a last time no request counts as recent, so the next one is sent even within
  // UPDATE_DELAY.
  _lastUpdate.reset();
  UpdateData();
}

void RankingTab::UpdateData() {
  const double now = Services::Core()->TimestampGenerator->GetSecondsFromStartup();
  const bool isRecent = _lastUpdate && now - *_lastUpdate < UPDATE_DELAY;
  // After a request at 100 s, a call at 104 s for the same ranking is skipped (4 < 10), while one
  // at 110 s is sent. Another ranking is requested at once, because _lastRequested differs.
  if (_rankingController == nullptr || (isRecent && _lastRequested == _rankingController)) return;
  _lastUpdate = now;
  _lastRequested = _rankingController;
  _hasFailed = false;
  _loading = true;
  ShowState();
  const auto answer = _rankingController->RefreshRanking();
  answer.Then(this, [this] { UpdateSlots(); });
  answer.Catch(this, [this] { _hasFailed = true; });
  // Clears _loading before ShowState, so that an empty list can leave Loading for Failed or Empty.
  answer.Finally(this, [this] {
    _loading = false;
    ShowState();
  });
}

void RankingTab::UpdateSlots() {
  const auto ranking = _rankingController == nullptr ? nullptr : _rankingController->GetRanking();
  if (!ranking) return;
  // Must be set before any MakeConfig call, which compares entry ids with it to mark the player's
  // own.
  _myId = PartsContainer::Get<UniversalRankingsController>()->GetPlayerRankingId(ranking->GetRankingType());
  _mySlot->Setup(MakeConfig(ranking->GetMyScore(_myId).value_or(0), ranking->GetMyRank(_myId).value_or(0), _myId));
  // Replaced before the grid is set up, because OnSetupRankingSlot reads the entries by index.
  _rankingLadderEntries = ranking->GetRankingData();
  _slots->Setup<RankingSlot>(static_cast<int>(_rankingLadderEntries.size()), this, &RankingTab::OnSetupRankingSlot);
  const auto mine = std::ranges::find_if(_rankingLadderEntries,
                                         [this](const auto& entry) { return entry && entry->GetId() == _myId; });
  // A player who is not listed is shown below the list.
  _follower->Setup(mine == _rankingLadderEntries.end() ? std::numeric_limits<std::int32_t>::max()
                                                       : static_cast<int>(mine - _rankingLadderEntries.begin()));
  ShowState();
}

void RankingTab::OnSetupRankingSlot(const InfinityGridElement& element) {
  auto* slot = element.GetBehaviourAs<RankingSlot>();
  const auto index = static_cast<std::size_t>(element.Index);
  // A negative index becomes a huge unsigned number and fails the range check too.
  if (slot == nullptr || index >= _rankingLadderEntries.size() || !_rankingLadderEntries[index]) return;
  const IRankingLadderEntry& entry = *_rankingLadderEntries[index];
  // Indices start at 0 and places at 1, so index 0 is place 1.
  slot->Setup(MakeConfig(entry.GetScore(), element.Index + 1, entry.GetId()));
}

// Needs an attached controller. OnSetupRankingSlot keeps to this because Clear empties the entries
// along with the pointer, and its range check then returns first.
RankingSlotConfig RankingTab::MakeConfig(std::int64_t score, std::int32_t place, std::int64_t id) const {
  return {.Score = score,
          .Place = place,
          .RankingEntryId = id,
          .IsMyRankingEntryId = id == _myId,
          .Rewards = _rankingController->GetReward(place),
          .AdditionalData = _rankingController->GetAdditionalSlotConfigData(place)};
}

void RankingTab::ShowEmptyList() {
  _slots->Setup<RankingSlot>(0, this, &RankingTab::OnSetupRankingSlot);
  ShowState();
}

void RankingTab::ShowState() {
  ListState state = ListState::Rows;
  // Rows win over the other states: entries that are already shown stay visible while a refresh
  // runs or after it fails.
  if (_rankingLadderEntries.empty()) {
    state = _loading ? ListState::Loading : _hasFailed ? ListState::Failed : ListState::Empty;
  }
  SetStateSafe(_listState, state);
}

// Shows the global ranking of an event in a tab.
class GlobalRankingTabInitializer : public Component {
  friend struct GlobalRankingTabInitializerType;

  void OnEnable() override {
    _rankingTab->Setup(std::make_shared<EnumRankingId<Zemlo::GlobalRanking>>(_globalRanking));
  }

  GlobalRanking _globalRanking = GlobalRanking::Unknown;
  Ref<RankingTab> _rankingTab;
};

TYPE(GlobalRankingTabInitializer, Component) {
  Field("_globalRanking", &GlobalRankingTabInitializer::_globalRanking);
  Field("_rankingTab", &GlobalRankingTabInitializer::_rankingTab);
}

}  // namespace Zemlo
