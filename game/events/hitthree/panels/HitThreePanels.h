/*
 * Declares the screen and the popups through which a player follows one event: while it runs, once
 * it is over, and when a result is collected. The screen and the running event's popup name the
 * data that refreshes them in RefreshedAfter, whereas the finished and summary popups derive from
 * HomePopup directly and name none. The popups take a HitThreePopupConfig through Setup; the
 * screen gets its HitThreeEventPanelConfig through OnSetup. The global summary reuses the group
 * summary whole and replaces two virtual methods.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/events/hitthree/model/HitThreeTimes.h"
#include "game/events/hitthree/panels/HitThreeConfigs.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/panels/HomePopup.h"

namespace Halvik {
class AssetImage;
class GenericTimerBehaviour;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class HitThreeCollectableBadge;
class HitThreeEventCurrencyIcon;
class HitThreeEventRankingBehaviour;
class HitThreeEventRewards;
class HitThreeEventTooltip;

// The screen of a running event: its milestones and its rankings. It closes when the event ends.
class HitThreeEventPanel
    : public RefreshedAfter<ConfiguredPanel<HitThreeEventPanelConfig>, HitThreeEventUpdateData, Season, Rankings> {
 public:
  using TabType = Config::TabType;

  void Refresh() override;
  void RequestRefreshedData() override;

 protected:
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct HitThreeEventPanelType;

  // The tab comes as a plain int, here as in OnSetup, while _tab holds a TabType, so the numbers
  // that callers pass have to stay in step with the enum.
  void ChangeTab(int tab);
  std::uint64_t EventId() const;

  EnumMultiSwitchProperty<TabType> _tab;
  Ref<AssetImage> _bannerImageLoader;
  Ref<TextSetter> _name;
  Ref<HitThreeEventTooltip> _tooltip;
  Ref<GenericTimerBehaviour> _timer;
  Ref<HitThreeEventRewards> _hitThreeEventRewards;
  Ref<HitThreeEventRankingBehaviour> _hitThreeEventRanking;
  // The badge needs an event id through its Setup: until it has one other than 0, its Refresh
  // switches it off.
  Ref<HitThreeCollectableBadge> _rewardsBadge;
  BoolMultiSwitchProperty _globalRankingVisible;

  SequenceHandle _closing;
};

// Presents a running event on the home screen.
class HitThreeEventPopup : public RefreshedAfter<HomePopup, HitThreeEventUpdateData, Season, Rankings> {
 public:
  using Config = HitThreePopupConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;

  void Refresh() override;

 private:
  friend struct HitThreeEventPopupType;

  bool TryShow();  // returns false if the event is not running
  // One method serves both rankings; the two wrappers below fix the flag, so that each ranking can
  // be asked for without an argument.
  void ShowRanking(bool ofGroup);
  void ShowGroupRanking() { ShowRanking(true); }
  void ShowGlobalRanking() { ShowRanking(false); }
  void ShowPanel(HitThreeEventPanel::TabType tab);
  void ShowFullRanking();
  void ShowRewards();

  Ref<AssetImage> _bannerImageLoader;
  Ref<TextSetter> _name;
  Ref<HitThreeEventTooltip> _tooltip;
  Ref<GenericTimerBehaviour> _timer;
  std::vector<Ref<HitThreeEventCurrencyIcon>> _currencyIcons;
  Ref<HitThreeEventRankingBehaviour> _ranking;
  Ref<HitThreeCollectableBadge> _rewardsBadge;
  BoolMultiSwitchProperty _globalRankingVisible;
  BoolMultiSwitchProperty _showRankingGroup;

  std::uint64_t _eventId = 0;
  SequenceHandle _closing;
};

// The final rankings of an event that is over.
class HitThreeEventFinishedPopup : public HomePopup {
 public:
  using Config = HitThreePopupConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;

 private:
  friend struct HitThreeEventFinishedPopupType;

  // Is private here, unlike the public override in HitThreeEventPopup, because this class names no
  // data to be refreshed after.
  void Refresh();
  void ShowRanking(bool ofGroup);
  void ShowGroupRanking() { ShowRanking(true); }
  void ShowGlobalRanking() { ShowRanking(false); }

  Ref<HitThreeEventRankingBehaviour> _ranking;
  Ref<AssetImage> _bannerImageLoader;
  Ref<TextSetter> _name;
  BoolMultiSwitchProperty _showingGroupRanking;
  BoolMultiSwitchProperty _globalRankingVisible;

  std::uint64_t _eventId = 0;
};

// The player's result in the ranking group. Collecting it also collects the milestones that the player has left.
class HitThreeEventSummaryPopup : public HomePopup {
 public:
  using Config = HitThreePopupConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;

 protected:
  // The type is written with its namespace because this method has the same name and hides the
  // plain one inside the class.
  virtual Parts::GiftGroup GiftGroup() const { return Parts::GiftGroup::HitThreeEventRanking; }
  // Is virtual together with GiftGroup, so a derived summary can change which gifts it deals with
  // without touching the private methods that show and claim them.
  virtual std::vector<std::shared_ptr<Gift>> AdditionalRewards() const;

 private:
  friend struct HitThreeEventSummaryPopupType;

  bool TryShow(const PanelConfigPtr& config);
  void ShowRewards();
  void ClaimRewards();

  Ref<Slots> _rewards;
  Ref<MultiSwitch> _hasRewards;
  Ref<TextSetter> _place;
  Ref<TextSetter> _score;
  Ref<AssetImage> _bannerImageLoader;
  Ref<SceneObject> _rewardsInitialPosition;
  Ref<HitThreeEventCurrencyIcon> _currencyIcon;

  // Shares ownership of the gifts, so they stay alive while the popup holds them, even if their
  // source drops them.
  std::vector<std::shared_ptr<Gift>> _allRewards;
};

// The player's result in the global ranking.
class HitThreeEventGlobalSummaryPopup : public HitThreeEventSummaryPopup {
 protected:
  Parts::GiftGroup GiftGroup() const override { return Parts::GiftGroup::HitThreeEventGlobal; }
  // The empty list means that this summary adds nothing to the gifts of its own group; the
  // milestones stay with the group summary.
  std::vector<std::shared_ptr<Gift>> AdditionalRewards() const override { return {}; }
};

}  // namespace Zemlo
