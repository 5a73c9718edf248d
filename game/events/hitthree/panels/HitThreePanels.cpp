/*
 * Runs the windows of an event: a panel with tabs and a popup while it is active, a popup with the
 * final rankings, and a summary that hands out what was won. Each gets the event from its config
 * and looks up the static data by id. The first two check on each refresh that the event is still
 * active and close otherwise. UpdateBothRankings loads both rankings and the ranking's Setup
 * selects one, so these two switch rankings without another request.
 */
#include "game/events/hitthree/panels/HitThreePanels.h"

#include "framework/assets/views/AssetImage.h"
#include "framework/core/Services.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/rewards/ItemConfigUtils.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/events/hitthree/HitThreePanelType.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/events/hitthree/panels/HitThreeEventRanking.h"
#include "game/events/hitthree/panels/HitThreeEventRewards.h"
#include "game/events/hitthree/widgets/HitThreeWidgets.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/home/gifts/GiftCollectingStrategy.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

ENUM_AS(HitThreeTabNames, HitThreeEventPanel::TabType, Rewards, Ranking, GlobalRanking);

TYPE(HitThreeEventPanel, GamePanel) {
  Field("_tab", &HitThreeEventPanel::_tab);
  Field("_bannerImageLoader", &HitThreeEventPanel::_bannerImageLoader);
  Field("_name", &HitThreeEventPanel::_name);
  Field("_tooltip", &HitThreeEventPanel::_tooltip);
  Field("_timer", &HitThreeEventPanel::_timer);
  Field("_hitThreeEventRewards", &HitThreeEventPanel::_hitThreeEventRewards);
  Field("_hitThreeEventRanking", &HitThreeEventPanel::_hitThreeEventRanking);
  Field("_rewardsBadge", &HitThreeEventPanel::_rewardsBadge);
  Field("_globalRankingVisible", &HitThreeEventPanel::_globalRankingVisible);
  Handler("ChangeTab", &HitThreeEventPanel::ChangeTab);
}
TYPE(HitThreeEventPopup, HomePopup) {
  Field("_bannerImageLoader", &HitThreeEventPopup::_bannerImageLoader);
  Field("_name", &HitThreeEventPopup::_name);
  Field("_tooltip", &HitThreeEventPopup::_tooltip);
  Field("_timer", &HitThreeEventPopup::_timer);
  Field("_currencyIcons", &HitThreeEventPopup::_currencyIcons);
  Field("_ranking", &HitThreeEventPopup::_ranking);
  Field("_rewardsBadge", &HitThreeEventPopup::_rewardsBadge);
  Field("_globalRankingVisible", &HitThreeEventPopup::_globalRankingVisible);
  Field("_showRankingGroup", &HitThreeEventPopup::_showRankingGroup);
  Handler("ShowGroupRanking", &HitThreeEventPopup::ShowGroupRanking);
  Handler("ShowGlobalRanking", &HitThreeEventPopup::ShowGlobalRanking);
  Handler("ShowFullRanking", &HitThreeEventPopup::ShowFullRanking);
  Handler("ShowRewards", &HitThreeEventPopup::ShowRewards);
}
TYPE(HitThreeEventFinishedPopup, HomePopup) {
  Field("_ranking", &HitThreeEventFinishedPopup::_ranking);
  Field("_bannerImageLoader", &HitThreeEventFinishedPopup::_bannerImageLoader);
  Field("_name", &HitThreeEventFinishedPopup::_name);
  Field("_showingGroupRanking", &HitThreeEventFinishedPopup::_showingGroupRanking);
  Field("_globalRankingVisible", &HitThreeEventFinishedPopup::_globalRankingVisible);
  Handler("ShowGroupRanking", &HitThreeEventFinishedPopup::ShowGroupRanking);
  Handler("ShowGlobalRanking", &HitThreeEventFinishedPopup::ShowGlobalRanking);
}
TYPE(HitThreeEventSummaryPopup, HomePopup) {
  Field("_rewards", &HitThreeEventSummaryPopup::_rewards).ListOf<ItemSpawner>();
  Field("_hasRewards", &HitThreeEventSummaryPopup::_hasRewards);
  Field("_place", &HitThreeEventSummaryPopup::_place);
  Field("_score", &HitThreeEventSummaryPopup::_score);
  Field("_bannerImageLoader", &HitThreeEventSummaryPopup::_bannerImageLoader);
  Field("_rewardsInitialPosition", &HitThreeEventSummaryPopup::_rewardsInitialPosition);
  Field("_currencyIcon", &HitThreeEventSummaryPopup::_currencyIcon);
  Handler("ClaimRewards", &HitThreeEventSummaryPopup::ClaimRewards);
}
TYPE(HitThreeEventGlobalSummaryPopup, HitThreeEventSummaryPopup) {}

namespace {

// An event that is missing from the schedule counts as not running.
bool IsHitThreeRunning(const SeasonHitThreeEvent* event) {
  return event != nullptr && event->GetState(GameServices::GetCurrentTimestamp()) == SeasonEventState::Active;
}

// Without an event the banner gets id 0 and the name is cleared, so nothing of an earlier event
// stays. The name is optional because the summary has no label for it.
void ShowHitThreeBanner(AssetImage& banner, TextSetter* name, const StaticHitThreeEvent* event) {
  banner.LoadAssetAsync(event == nullptr ? 0 : event->AssetBannerId);
  if (name != nullptr) name->SetText(event == nullptr ? "" : ClientStringsExt::Translate(event->Name.Value()));
}

}  // namespace

void HitThreeEventPanel::OnSetup(const Config& config, int) {
  // The requests are started before the tab is chosen, so that a ranking without rows reads as
  // loading and not as empty.
  _hitThreeEventRanking->UpdateBothRankings(EventId());
  Refresh();
  ChangeTab(static_cast<int>(config.Tab));
}

void HitThreeEventPanel::RequestRefreshedData() {
  _hitThreeEventRanking->UpdateBothRankings(EventId());
  // Keeps the tab that the player is on, not the one from the config.
  ChangeTab(static_cast<int>(_tab.Value()));
}

std::uint64_t HitThreeEventPanel::EventId() const {
  const auto& event = CurrentConfig().SeasonHitThreeEvent;
  // 0 stands for a config without an event; ChangeTab then sets up no content.
  return event ? event->Id.Value() : 0;
}

void HitThreeEventPanel::Refresh() {
  const auto& scheduled = CurrentConfig().SeasonHitThreeEvent;
  // The server may have changed the schedule while the panel was open.
  const auto current = HitThreeLogic::Get(EventId());
  if (!scheduled || !IsHitThreeRunning(current.get())) {
    // Further refreshes can come while the panel waits to close. Stopping the earlier sequence
    // leaves only one running.
    StopSequence(_closing);
    _closing = StartSequence(CloseWhenOnTop());
    return;
  }
  const auto event = HitThreeDataProvider::StaticEvent(EventId());
  ShowHitThreeBanner(*_bannerImageLoader, _name.Get(), event.get());
  _tooltip->Setup(event.get());
  // The end comes from the current schedule, not from the event in the config, so a moved end
  // reaches the timer.
  _timer->SetTimer(GameServices::GetCurrentTimestamp, current->EndTimestamp.Value());
  _globalRankingVisible = event && event->HasGlobalRanking();
  _rewardsBadge->Setup(EventId());
}

void HitThreeEventPanel::ChangeTab(int tab) {
  // The number comes from the scene and has to follow the order of TabType: 0 rewards, 1 group
  // ranking, 2 global ranking.
  _tab = static_cast<TabType>(tab);
  if (EventId() == 0) return;
  if (_tab.Value() == TabType::Rewards) {
    _hitThreeEventRewards->Setup(EventId());
  } else {
    // No request here, since both rankings were already asked for when the panel was set up.
    _hitThreeEventRanking->Setup(EventId(), /*scheduleRankingUpdate=*/false, _tab.Value() == TabType::Ranking);
  }
}

void HitThreeEventPopup::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  const auto* own = dynamic_cast<const Config*>(config.get());
  if (own == nullptr) {
    Close();
    return;
  }
  _eventId = own->EventId;
  // Has to be set before TryShow, which passes it to the ranking.
  _showRankingGroup = true;
  _ranking->UpdateBothRankings(_eventId);
  // An event that is not running closes the popup at once here, whereas Refresh closes it through
  // a sequence, as it may already be lying under another window.
  if (!TryShow()) Close();
}

void HitThreeEventPopup::Refresh() {
  if (TryShow()) return;
  StopSequence(_closing);
  _closing = StartSequence(CloseWhenOnTop());
}

bool HitThreeEventPopup::TryShow() {
  const auto event = HitThreeDataProvider::StaticEvent(_eventId);
  const auto scheduled = HitThreeLogic::Get(_eventId);
  // Both checks come before the first change, so a failed attempt leaves the widgets untouched.
  if (!event || !IsHitThreeRunning(scheduled.get())) return false;
  ShowHitThreeBanner(*_bannerImageLoader, _name.Get(), event.get());
  _tooltip->Setup(event.get());
  _timer->SetTimer(GameServices::GetCurrentTimestamp, scheduled->EndTimestamp.Value());
  for (const auto& icon : _currencyIcons) icon->Setup(event.get());
  // Passing the present choice means that a refresh does not throw the player back to the group
  // ranking.
  _ranking->Setup(_eventId, /*scheduleRankingUpdate=*/false, _showRankingGroup.Value());
  _globalRankingVisible = event->HasGlobalRanking();
  _rewardsBadge->Setup(_eventId);
  return true;
}

void HitThreeEventPopup::ShowRanking(bool ofGroup) {
  if (_showRankingGroup.Value() == ofGroup) return;
  _showRankingGroup = ofGroup;
  _ranking->Setup(_eventId, /*scheduleRankingUpdate=*/false, ofGroup);
}

void HitThreeEventPopup::ShowPanel(HitThreeEventPanel::TabType tab) {
  // The event is looked up anew. If it has left the schedule, the panel gets null and closes
  // itself.
  PanelsManager::Show(HitThreePanelType::HitThreeEventPanel,
                      std::make_shared<HitThreeEventPanelConfig>(HitThreeLogic::Get(_eventId), tab));
}
void HitThreeEventPopup::ShowFullRanking() {
  using enum HitThreeEventPanel::TabType;
  // The panel opens on the same ranking that the popup is showing.
  ShowPanel(_showRankingGroup.Value() ? Ranking : GlobalRanking);
}
void HitThreeEventPopup::ShowRewards() {
  ShowPanel(HitThreeEventPanel::TabType::Rewards);
}

void HitThreeEventFinishedPopup::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  _showingGroupRanking = true;
  const auto* own = dynamic_cast<const Config*>(config.get());
  if (own == nullptr) {
    Close();
    return;
  }
  _eventId = own->EventId;
  Refresh();
}

void HitThreeEventFinishedPopup::Refresh() {
  // Asks only whether the event's data is still there, not whether it is running, since this popup
  // is for an event that has ended.
  if (!HitThreeDataProvider::Event(_eventId)) {
    Close();
    return;
  }
  _ranking->UpdateBothRankings(_eventId);
  const auto event = HitThreeDataProvider::StaticEvent(_eventId);
  ShowHitThreeBanner(*_bannerImageLoader, _name.Get(), event.get());
  // There is only one world ranking, the latest.
  const auto running = HitThreeDataProvider::RunningEvent();
  const auto next = HitThreeDataProvider::StaticEvent(running ? running->Id.Value() : 0);
  // If the running event has a global ranking too, the world ranking belongs to that one, and the
  // finished event offers only its group. If the running event has none, or nothing runs, the
  // finished event's global ranking stays available.
  _globalRankingVisible = event && event->HasGlobalRanking() && !(next && next->HasGlobalRanking());
  _ranking->Setup(_eventId, /*scheduleRankingUpdate=*/false, _showingGroupRanking.Value());
}

void HitThreeEventFinishedPopup::ShowRanking(bool ofGroup) {
  if (_showingGroupRanking.Value() == ofGroup) return;
  _showingGroupRanking = ofGroup;
  // Unlike in the popup of a running event, a switch goes through the whole Refresh and so
  // requests both rankings again.
  Refresh();
}

void HitThreeEventSummaryPopup::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  if (!TryShow(config)) Close();
}

bool HitThreeEventSummaryPopup::TryShow(const PanelConfigPtr& config) {
  // Cleared first, so that a setup that fails below leaves no gifts of an earlier one to claim.
  _allRewards.clear();
  const auto* own = dynamic_cast<const Config*>(config.get());
  if (own == nullptr) {
    Services::Log()->Warning("Incorrect config passed to HitThreeEventSummaryPopup");
    return false;
  }
  const auto event = HitThreeDataProvider::StaticEvent(own->EventId);
  if (!event) {
    Services::Log()->Warning("Static data for H3 event not found");
    return false;
  }
  // The ranking gift is essential: place and score are read from it, so without it the popup does
  // not open.
  const auto result = GameServices::Game()->GiftsInventory->GetFirstGiftOrDefault(GiftGroup());
  if (!result) {
    Services::Log()->Warning("Ranking gift for H3 event not found");
    return false;
  }
  _allRewards = AdditionalRewards();
  // The ranking gift goes to the front, so its rewards are gathered before those of the additional
  // gifts.
  _allRewards.insert(_allRewards.begin(), result);
  ShowHitThreeBanner(*_bannerImageLoader, nullptr, event.get());
  _currencyIcon->Setup(event.get());
  _place->SetText(result->HitThreeEventRankingPlace.Value());
  _score->SetText(result->HitThreeEventRankingScore.Value());
  ShowRewards();
  return true;
}

std::vector<std::shared_ptr<Gift>> HitThreeEventSummaryPopup::AdditionalRewards() const {
  // Milestone gifts that were not collected on the track. They are chosen by group alone, not by
  // event id.
  return GameServices::Game()->GiftsInventory->GetGifts(Parts::GiftGroup::HitThreeEventMilestone);
}

void HitThreeEventSummaryPopup::ShowRewards() {
  Configs all;
  for (const auto& gift : _allRewards) {
    for (const auto& reward : gift->GetRewards()) {
      // A reward of another type cannot be shown by the spawners and is left out of the display.
      // Its gift is still claimed, because ClaimRewards works with gift ids.
      if (auto config = std::dynamic_pointer_cast<Zemlo::Config>(reward)) all.push_back(std::move(config));
    }
  }
  // Combined only after the rewards of all gifts are gathered, so that items can be joined across
  // gifts.
  const Configs rewards = ItemConfigUtils::CombineItems(all);
  _hasRewards->SetState(!rewards.empty());
  RebuildRewards(*_rewards, rewards);
}

void HitThreeEventSummaryPopup::ClaimRewards() {
  std::vector<std::int64_t> ids;
  // The exchange empties the list, so a second tap finds no ids and sends no request.
  for (const auto& gift : std::exchange(_allRewards, {})) ids.push_back(gift->Id);
  const Vector2 from = _rewardsInitialPosition->Rect().WorldPosition();
  if (!ids.empty()) {
    // The popup closes right away and the answer comes later, so the callback captures only the
    // copied position and nothing of the popup.
    GameServices::Game()->GuildActions->CollectGifts(
        ids, GiftCollectingStrategy::Default(), [from](ServerAnswer answer) { HeldRewards(answer).Release(from); }, {});
  }
  Close();
}

}  // namespace Zemlo
