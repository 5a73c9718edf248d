/*
 * Shows the rankings of a lottery event and the rewards for their places. The event id arrives in
 * a panel's config and goes into a LotteryEventIdProperty, which the score icon and the tab
 * initializer follow. The initializer hands its tab a ranking id, for which the provider builds a
 * controller that reads, refreshes and announces the group ranking. The rankings panel remembers
 * the open tab and passes it on as a ranking type to the rewards panel, which turns the static
 * reward tables into rows of places and items.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/tabs/TabsViewConstant.h"
#include "game/config/StaticData.h"
#include "game/events/lottery/LotteryEventsPanelType.h"
#include "game/events/lottery/board/LotteryProperties.h"
#include "game/events/lottery/header/LotteryEventBehaviour.h"
#include "game/events/lottery/logic/LotteryEventLogic.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/events/lottery/panels/LotteryPanelConfigs.h"
#include "game/flow/GameServices.h"
#include "game/seasons/rankings/events/RankingTab.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The names repeat the enumerators declared in LotteryPanelConfigs.h, so the two lists have to
// change together.
ENUM(LotteryRankingType, Group, Global);

// The player's ranking group in an event.
class LotteryEventGroupRankingId : public IRankingId {
 public:
  explicit LotteryEventGroupRankingId(std::uint32_t eventId) : EventId(eventId) {}

  const std::uint32_t EventId;

 protected:
  // The static_cast does no check, so the caller must pass an id of this same class. Two ids made
  // separately for one event count as equal.
  bool HasSameValue(const IRankingId& other) const override {
    return EventId == static_cast<const LotteryEventGroupRankingId&>(other).EventId;
  }
};

class LotteryEventGroupRankingControllersProvider : public RankingControllersProviderBase {
 public:
  class LotteryEventGroupRankingController;

  // Accepts an id by its runtime type alone; the event id inside it is not looked at.
  bool IsValid(const IRankingId& rankingId) const override {
    return dynamic_cast<const LotteryEventGroupRankingId*>(&rankingId) != nullptr;
  }
  std::unique_ptr<IRankingController> CreateController(const std::shared_ptr<const IRankingId>& rankingId,
                                                       IUniversalRankingsGameplayModel& gameplayModel) override;
};

TYPE(LotteryEventGroupRankingControllersProvider, RankingControllersProviderBase) {}

// Keeps no ranking of its own. It reads from the data provider on request, asks the logic for an
// update, and turns the game-wide rankings event into the one its view listens to.
class LotteryEventGroupRankingControllersProvider::LotteryEventGroupRankingController
    : public IRankingController,
      public Tracked,
      public IEventListener<LotteryEventRankings> {
 public:
  explicit LotteryEventGroupRankingController(std::shared_ptr<const LotteryEventGroupRankingId> id)
      : _id(std::move(id)) {
    // Pairs with the Unsubscribe in the destructor, so the services don't keep a pointer to a
    // destroyed controller.
    GameServices::Subscribe<LotteryEventRankings>(this);
  }
  ~LotteryEventGroupRankingController() override { GameServices::Unsubscribe<LotteryEventRankings>(this); }

  const IRankingId& Id() const override { return *_id; }
  std::shared_ptr<IRanking> GetRanking() const override { return LotteryEventsDataProvider::Ranking(_id->EventId); }
  // The promise only tells how the request went. The view learns of new data through
  // RankingUpdatedEvent.
  Promise<ServerAnswer> RefreshRanking() override {
    return FindService<LotteryEventLogic>()->UpdateLotteryEventRanking(_id->EventId);
  }
  IWeakObservable<>& RankingUpdatedEvent() override { return _rankingUpdatedEvent; }
  // Neither rewards nor extra slot data come from this controller, whatever the place; GroupRows
  // below reads the group rewards for their own panel.
  ItemConfigs GetReward(std::int32_t) const override { return {}; }
  std::shared_ptr<const RankingSlotConfigExtension> GetAdditionalSlotConfigData(std::int32_t) const override {
    return nullptr;
  }

  // The event's content is ignored, so an update for another lottery event raises this too.
  // Listeners fetch the current ranking through GetRanking.
  void OnEvent(LotteryEventRankings&) override { _rankingUpdatedEvent.Raise(); }

 private:
  const std::shared_ptr<const LotteryEventGroupRankingId> _id;
  WeakEvent<> _rankingUpdatedEvent;
};

// The id must have passed IsValid first: for another type the cast gives null, and the controller
// dereferences its id without a check.
std::unique_ptr<IRankingController> LotteryEventGroupRankingControllersProvider::CreateController(
    const std::shared_ptr<const IRankingId>& rankingId, IUniversalRankingsGameplayModel&) {
  return std::make_unique<LotteryEventGroupRankingController>(
      std::dynamic_pointer_cast<const LotteryEventGroupRankingId>(rankingId));
}

// Shows the group ranking of the event in a tab.
class LotteryEventGroupRankingInitializer : public Collectable {
  friend struct LotteryEventGroupRankingInitializerType;

  // A missing property counts as event 0, which leaves the tab as it was.
  void OnPropertyChanged(Ref<LotteryEventIdProperty> property) {
    _eventId = property ? property->Value() : 0;
    Refresh();
  }
  void OnEnable() override { Refresh(); }
  // Called both when the id changes and when the component is enabled, since either may come
  // first. While the id is still 0 nothing is set up, and the later call does the work.
  void Refresh() {
    if (_eventId != 0) _rankingTab->Setup(std::make_shared<LotteryEventGroupRankingId>(_eventId));
  }

  Ref<RankingTab> _rankingTab;

  std::uint32_t _eventId = 0;
};

TYPE(LotteryEventGroupRankingInitializer, Component) {
  Field("_rankingTab", &LotteryEventGroupRankingInitializer::_rankingTab);
  Handler("OnPropertyChanged", &LotteryEventGroupRankingInitializer::OnPropertyChanged);
}

// The picture of the event's points. It follows the LotteryEventIdProperty of the panel around it.
class LotteryEventScoreIcon : public Component {
  friend struct LotteryEventScoreIconType;

  // The property is looked up again at each enable and kept, so that OnDisable removes the handler
  // from the same object it was added to. Load is called directly because the id may have been set
  // before the handler was added.
  void OnEnable() override {
    _eventId = Host().GetComponentInParent<LotteryEventIdProperty>();
    if (_eventId) _eventId->Changed().Add(this, &LotteryEventScoreIcon::OnEventChanged);
    Load();
  }
  void OnDisable() override {
    if (_eventId) _eventId->Changed().Remove(this, &LotteryEventScoreIcon::OnEventChanged);
  }

  void OnEventChanged(Ref<PropertyBase>) { Load(); }
  // With no property around the icon, event 0 is looked up; if no event is found, asset 0 is
  // requested.
  void Load() {
    const auto event = LotteryEventsDataProvider::StaticEvent(_eventId ? _eventId->Value() : 0);
    _icon->LoadAssetAsync(event ? event->EventScoreAssetId : 0);
  }

  Ref<AssetImage> _icon;

  Ref<LotteryEventIdProperty> _eventId;
};

TYPE(LotteryEventScoreIcon, Component) {
  Field("_icon", &LotteryEventScoreIcon::_icon);
}

// The rankings of an event: the player's group, and the world.
class LotteryEventRankingPanel : public ConfiguredPanel<LotteryEventRankingPanelConfig> {
 protected:
  // Writing the property passes the id on to the components that follow it, such as
  // LotteryEventScoreIcon. The header gets it directly.
  void OnSetup(const Config& config, int) override {
    _eventId->SetValue(config.EventId);
    _header->Setup(config.EventId);
  }
  void OnEnable() override { _tabs->TabChangedEvent.Add(this, &LotteryEventRankingPanel::OnTabChanged); }
  void OnDisable() override { _tabs->TabChangedEvent.Remove(this, &LotteryEventRankingPanel::OnTabChanged); }

 private:
  friend struct LotteryEventRankingPanelType;

  void OnTabChanged(int tab) { _currentTab = tab; }
  // Tab 0 stands for the group ranking and every other tab for the global one, so reordering the
  // tabs in the scene would open the wrong rewards. The event id is read back from the property
  // that OnSetup filled.
  void OpenRewardsPanel() {
    const auto type = _currentTab == 0 ? LotteryRankingType::Group : LotteryRankingType::Global;
    PanelsManager::Show(LotteryEventsPanelType::LotteryEventRankingRewards,
                        std::make_shared<LotteryEventRankingRewardsPanelConfig>(_eventId->Value(), type));
  }

  Ref<LotteryEventIdProperty> _eventId;
  Ref<LotteryEventBehaviour> _header;
  Ref<TabsViewConstant> _tabs;

  // Starts at the group tab, because a value arrives only once a tab change is reported.
  int _currentTab = 0;
};

TYPE(LotteryEventRankingPanel, GamePanel) {
  Field("_eventId", &LotteryEventRankingPanel::_eventId);
  Field("_header", &LotteryEventRankingPanel::_header);
  Field("_tabs", &LotteryEventRankingPanel::_tabs);
  Handler("OpenRewardsPanel", &LotteryEventRankingPanel::OpenRewardsPanel);
}

// The rewards for one place or several.
class RankingRewardSlot : public Component {
 public:
  // Both ends are included, so a single place has First equal to Last.
  struct Places {
    std::int32_t First = 0;
    std::int32_t Last = 0;
  };

  void Setup(const Configs& rewards, Places places) {
    RebuildRewards(*_rewards, rewards);
    _places->SetText(GetPlacesText(places));
  }

 private:
  friend struct RankingRewardSlotType;

  // Places {3, 3} give "3", and {4, 10} give "4 - 10".
  static std::string GetPlacesText(Places places) {
    return places.First == places.Last ? Format("{0}", places.First) : Format("{0} - {1}", places.First, places.Last);
  }

  Ref<Slots> _rewards;
  Ref<TextSetter> _places;
};

TYPE(RankingRewardSlot, Component) {
  Field("_rewards", &RankingRewardSlot::_rewards).ListOf<ItemSpawner>();
  Field("_places", &RankingRewardSlot::_places);
}

// The rewards of a ranking, by place.
class LotteryEventRankingRewardsPanel : public ConfiguredPanel<LotteryEventRankingRewardsPanelConfig> {
 protected:
  // Rebuilds the list even when the event is unknown; the rows are then empty.
  void OnSetup(const Config& config, int) override {
    const auto event = LotteryEventsDataProvider::StaticEvent(config.EventId);
    Rows rows;
    if (event) rows = config.RankingType == LotteryRankingType::Group ? GroupRows(*event) : GlobalRows(*event);
    _slots->RebuildSlots<RankingRewardSlot>(
        rows, [&](RankingRewardSlot& slot, const auto& row) { slot.Setup(row.Rewards, row.Places); });
    _rankingType = config.RankingType;
  }

 private:
  friend struct LotteryEventRankingRewardsPanelType;

  struct Row {
    Configs Rewards;
    RankingRewardSlot::Places Places;
  };
  using Rows = std::vector<Row>;

  // Makes one row per place and leaves out places without rewards. With a count of 3 and nothing
  // for place 2, the rows read "1" and "3". A missing table or ranking gives no rows.
  static Rows GroupRows(const StaticLotteryEvent& event) {
    Rows rows;
    const auto table =
        GameServices::StaticData()->Get<StaticLotteryEventGroupRewards>().Get(event.GroupRankingRewardsId);
    if (!table || !table->RewardRanking) return rows;
    // Places count from 1, so the last one equals Count() and the comparison must include it.
    for (std::int32_t place = 1; place <= table->RewardRanking->Count(); ++place) {
      Configs rewards = table->RewardRanking->GetRewards(place);
      if (!rewards.empty()) rows.push_back({std::move(rewards), {place, place}});
    }
    return rows;
  }

  // Here one row covers a range of places, and the rows keep the order in which GetRewardsSorted
  // returns them. A missing table gives no rows.
  static Rows GlobalRows(const StaticLotteryEvent& event) {
    Rows rows;
    const auto table =
        GameServices::StaticData()->Get<StaticLotteryEventGlobalRewards>().Get(event.GlobalRankingRewardsId);
    if (!table) return rows;
    for (const auto& [places, rewards] : table->GetRewardsSorted())
      rows.push_back({rewards, {places->Min, places->Max}});
    return rows;
  }

  EnumMultiSwitchProperty<LotteryRankingType> _rankingType;
  Ref<Slots> _slots;
};

TYPE(LotteryEventRankingRewardsPanel, GamePanel) {
  Field("_rankingType", &LotteryEventRankingRewardsPanel::_rankingType);
  Field("_slots", &LotteryEventRankingRewardsPanel::_slots).ListOf<RankingRewardSlot>();
}

}  // namespace Zemlo
