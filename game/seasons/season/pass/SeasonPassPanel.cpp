/*
 * Shows the tiers of the current season's pass, the player's progress along them and a preview of
 * the next special tier further down. SetupTiers rebuilds the list, then updates the progress bars
 * and starts a sequence that scrolls once the layout has settled. Player and season events pass
 * through SetupIfChanged, which compares a snapshot of the relevant data, so unrelated updates do
 * not rebuild the list. Scrolling only moves the preview, through UpdateSpecialTierSlot. The order
 * of _tiers matters, because an index into it is also the index given to the list for scrolling.
 */
#include "game/seasons/season/pass/SeasonPassPanel.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/engine/ScrollRectExtensions.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItem.h"
#include "game/config/items/StaticItems.h"
#include "game/config/season/StaticSeasons.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/seasons/PlayerSeasonPass.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/league/Season.h"
#include "game/seasons/season/SeasonData.h"
#include "game/shell/items/ItemSlot.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(SeasonPassPanel, GamePanel) {
  Field("_slots", &SeasonPassPanel::_slots).ListOf<SeasonPassTierSlot>();
  Field("_scroll", &SeasonPassPanel::_scroll);
  Field("_points", &SeasonPassPanel::_points);
  Field("_specialTierLabel", &SeasonPassPanel::_specialTierLabel);
  Field("_specialTierReward", &SeasonPassPanel::_specialTierReward);
  Field("_specialTierSwitch", &SeasonPassPanel::_specialTierSwitch);
  Field("_havePremiumPassSwitch", &SeasonPassPanel::_havePremiumPassSwitch);
  Field("_progressBarBackground", &SeasonPassPanel::_progressBarBackground);
  Field("_progressBarForeground", &SeasonPassPanel::_progressBarForeground);
  Field("_name", &SeasonPassPanel::_name);
  Field("_no", &SeasonPassPanel::_no);
  Field("_background", &SeasonPassPanel::_background);
  Field("_tabs", &SeasonPassPanel::_tabs);
  Handler("OnSpecialTierClick", &SeasonPassPanel::OnSpecialTierClick);
  Handler("OnClickBuyPass", &SeasonPassPanel::OnClickBuyPass);
  Handler("OnScrollValueChanged", &SeasonPassPanel::OnScrollValueChanged);
}

namespace {

std::int32_t MySeasonPoints() {
  const auto pass = FindMySeasonPass();
  return pass ? pass->Points.Value() : 0;
}

// A missing slot or a slot without a tier counts as 0 points, so the progress bars need no null
// checks of their own.
std::int32_t PointsOf(const Ref<SeasonPassTierSlot>& slot) {
  return slot && slot->Tier() ? slot->Tier()->Points : 0;
}

}  // namespace

void SeasonPassPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  _tabs->SetState(tabIndex);
}

void SeasonPassPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // Allows one automatic scroll per opening. Later rebuilds, such as after a claim, must not pull
  // the list away from where the player has moved it.
  _canScrollToUncollectedRewards = true;
  SetupTiers();
  UpdateSeasonData();
  LocalDataManager* localData = GameServices::LocalData();
  localData->SeasonPassPanelSeenTs->Set(GameServices::GetCurrentTimestamp());
  const auto last = GameServices::Game()->PlayerSeasonPass->GetLastToClaim(false);
  localData->SeasonPassLastReachedMilestoneNo->Set(last ? last->No : 0);
}

void SeasonPassPanel::OnEvent(Season&) {
  UpdateSeasonData();
  SetupIfChanged();
  // The ranking loaded so far belongs to another season, so a new one is requested.
  if (Live().PlayersRankingSeasonNo.Value() != CurrentSeasonNo()) RequestRefreshedData();
}

SeasonPassPanel::Shown SeasonPassPanel::CurrentState() {
  // Pass stays empty without a season pass and holds five numbers with one, so a new pass full of
  // zeros still differs from none. Data that the tiers start to depend on has to be added here, or
  // its changes will not rebuild the list.
  Shown state{.SeasonNo = CurrentSeasonNo(), .Pass = {}, .HasPremium = HasPremiumPass()};
  if (const auto pass = FindMySeasonPass()) {
    state.Pass = {pass->Points.Value(), pass->TakenNormal.Value(), pass->TakenPremium.Value(),
                  pass->FinalFreeRewardsClaimed.Value(), pass->FinalPremiumRewardsClaimed.Value()};
  }
  return state;
}

void SeasonPassPanel::SetupIfChanged() {
  // An empty _shown differs from every state, so the first call always builds the list.
  if (_shown != CurrentState()) SetupTiers();
}

void SeasonPassPanel::SetupTiers() {
  _shown = CurrentState();
  _tiers.clear();
  // Forgetting the old index makes UpdateSpecialTierSlot fill the preview again, even if the same
  // position is found in the new list.
  _currentSpecialTierIndex = -1;
  const auto tiers = GameServices::StaticData()->StaticSeasonPass->Get(_shown->SeasonNo);
  const auto pass = FindMySeasonPass();
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  Ref<SeasonPassTierSlot> uncollected;
  Ref<SeasonPassTierSlot> firstWithPass;  // what the badge of the panel counts for a player without the pass
  _slots->RebuildSlots<SeasonPassTierSlot>(tiers, [&](SeasonPassTierSlot& slot, const auto& tier) {
    slot.Setup(tier);
    if (!uncollected && tier->CanAnyRewardCanBeClaimed(pass.get(), now)) uncollected = &slot;
    // The claim check does not ask whether the pass is owned, so this also finds a tier whose
    // premium reward is only waiting for a purchase. It is used when nothing else can be
    // collected.
    if (!firstWithPass && tier->PremiumRewards && tier->CanRewardBeClaimed(pass.get(), true)) firstWithPass = &slot;
    _tiers.emplace_back(&slot);
  });
  UpdateProgress();
  // UpdateProgressBar reads the first tier, so it needs a list that is not empty.
  if (_tiers.empty()) return;
  UpdateProgressBar();
  StartSequence(ScrollToUncollectedRewards(uncollected ? uncollected : firstWithPass));
}

void SeasonPassPanel::UpdateProgress() {
  _points->SetText(MySeasonPoints());
  _havePremiumPassSwitch->SetState(HasPremiumPass());
}

void SeasonPassPanel::UpdateProgressBar() {
  const std::int32_t points = MySeasonPoints();
  const std::int32_t first = PointsOf(_tiers.front());
  // This bar covers the way to half of the first tier's points, where the bar of the first slot
  // takes over. With a first tier at 100, start is 50: 20 points fill 0.4 of it, and 50 or more
  // fill it completely. A first tier at 0 leaves nothing to cover, so the bar is full.
  const float start = static_cast<float>(std::max(first / 2, 1));
  const float share = first < 1 ? 1.f : std::clamp(static_cast<float>(points) / start, 0.f, 1.f);
  _progressBarForeground->Rect().SetHeight(share * _progressBarBackground->Rect().Height());
  for (std::size_t index = 0; index < _tiers.size(); ++index) {
    const std::int32_t previous = index == 0 ? 0 : PointsOf(_tiers[index - 1]);
    // The last tier has no successor and gets its own points as the next ones.
    const std::int32_t next = PointsOf(_tiers[std::min(index + 1, _tiers.size() - 1)]);
    _tiers[index]->SetupProgressBar(previous, next, points);
  }
}

// A list that is shown again has its final layout only in the second frame.
Sequence SeasonPassPanel::ScrollToUncollectedRewards(Ref<SeasonPassTierSlot> slot) {
  co_await WaitForFrames(2);
  // The slot is tested first, so a call with nothing to scroll to does not use up the permission,
  // and a later rebuild can still scroll.
  if (slot && std::exchange(_canScrollToUncollectedRewards, false)) {
    _scroll->SetVerticalPosition(ScrollRectExtensions::GetVerticalCenter(*_scroll, slot->Host()));
  }
  // Has to wait for the layout as well, since it compares positions on screen. It runs whether or
  // not the list was scrolled.
  UpdateSpecialTierSlot();
}

void SeasonPassPanel::UpdateSpecialTierSlot() {
  const auto pass = FindMySeasonPass();
  // Tiers are searched from the top, so this finds the nearest special one below the view whose
  // premium reward is not taken. Without a season pass nothing matches.
  const auto next = std::ranges::find_if(_tiers, [&](const Ref<SeasonPassTierSlot>& slot) {
    return pass && slot && slot->Tier() && slot->Tier()->IsSpecial() && !IsVisibleSlot(*slot) &&
           !pass->IsTaken(slot->Tier()->No, true);
  });
  const int index = next == _tiers.end() ? -1 : static_cast<int>(next - _tiers.begin());
  // This runs on every scroll movement, so it stops early if the index is the same and the switch
  // agrees with it. The exchange stores the new index in either case.
  if (index == std::exchange(_currentSpecialTierIndex, index) && _specialTierSwitch->State() == (index >= 0)) return;
  _specialTierSwitch->SetState(index >= 0);
  if (index < 0) return;
  const SeasonPassTier& tier = *(*next)->Tier();
  const Configs rewards = tier.PremiumRewards->Get();
  // An item is preferred for the preview: gems followed by an item show the item, gems and energy
  // show the gems, as the first entry.
  const auto item = std::ranges::find_if(
      rewards, [](const auto& reward) { return dynamic_cast<const ItemConfig*>(reward.get()) != nullptr; });
  const auto reward = item != rewards.end() ? *item : rewards.empty() ? nullptr : rewards.front();
  _specialTierReward->Setup(reward);
  _specialTierLabel->ShowTag(GetRewardInfoTag(reward.get()), tier.Points);
}

bool SeasonPassPanel::IsVisibleSlot(const SeasonPassTierSlot& slot) const {
  // Only the lower edges are compared, so a slot scrolled out at the top also counts as visible
  // and is not offered again. A slot cut off at the bottom is hidden, with a tolerance of less
  // than 1: for a viewport ending at 100, a slot ending at 99.5 is visible and one at 99 is not.
  return RectTransformExtensions::WorldRect(slot.Host()).Bottom() >
         RectTransformExtensions::WorldRect(_scroll->Viewport()).Bottom() - 1;
}

// A null reward fails every cast and gives an empty tag, as does an item that is not in the static
// data.
std::string SeasonPassPanel::GetRewardInfoTag(const Config* reward) {
  if (dynamic_cast<const EnergyConfig*>(reward) != nullptr) return "T_SEASON_PASS_ENERGY";
  if (dynamic_cast<const GemConfig*>(reward) != nullptr) return "T_SEASON_PASS_GEMS";
  if (dynamic_cast<const XpConfig*>(reward) != nullptr || dynamic_cast<const XpPercentConfig*>(reward) != nullptr) {
    return "T_SEASON_PASS_XP";
  }
  if (dynamic_cast<const AttackPointsConfig*>(reward) != nullptr) return "T_SEASON_PASS_ATTACK_POINTS";
  const auto* item = dynamic_cast<const ItemConfig*>(reward);
  const auto known = item == nullptr ? nullptr : FindStaticItem(item->Id);
  return known ? ClientStringsExt::GetTag(known->GetNameTag()) : "";
}

void SeasonPassPanel::UpdateSeasonData() {
  // Without live season data the texts and background stay as they are. The next season event
  // calls this again.
  if (!Live().Season) return;
  const auto season = FindSeason(CurrentSeasonNo());
  _no->SetText(CurrentSeasonNo());
  ShowSeasonName(*_name, season.get());
  _background->LoadAssetAsync(season && season->Background ? season->Background->MainBackground : 0);
}

void SeasonPassPanel::OnSpecialTierClick() {
  if (_currentSpecialTierIndex >= 0) _slots->ScrollTo(_currentSpecialTierIndex);
}

void SeasonPassPanel::OnClickBuyPass() {
  // The offer makes sense only for a player who takes part in the season and does not own the
  // premium pass yet.
  if (FindMySeasonPass() && !HasPremiumPass()) PanelsManager::Show(PanelType::SeasonPassBuyPanel);
}

void SeasonPassPanel::RequestRefreshedData() {
  GameServices::Game()->SeasonActions->GetPlayersSeasonRanking();
}

}  // namespace Zemlo
