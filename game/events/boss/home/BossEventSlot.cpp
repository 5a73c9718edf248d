/*
 * Fills the home screen slots of boss events, both current and future ones. Setup stores the
 * battle and its id, then starts the banner load and the timer and fills those optional texts that
 * the slot has. UpdateBattleState can run again at any time after that, as it does when the timer
 * ends, and passes the change on to the banner. FutureBossEventsSpawner rebuilds a list of the
 * same slots, but without battles, when one of the events it listens to arrives.
 */
#include "game/events/boss/home/BossEventSlot.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/events/boss/BossEventPanelType.h"
#include "game/events/boss/logic/BossEventActions.h"
#include "game/events/boss/logic/BossEventBattleLogicModule.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/events/boss/panels/BossEventRankingPanel.h"
#include "game/events/boss/panels/BossEventWidgets.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/DateTexts.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

TYPE(BossEventBanner, Component) {
  Field("_battleStateSwitch", &BossEventBanner::_battleStateSwitch).Optional();
}
TYPE(BossEventBannerLoader, ObjectLoader) {}
TYPE(BossEventSlot, Component) {
  Field("_battleId", &BossEventSlot::_battleId);
  Field("_battleStateSwitch", &BossEventSlot::_battleStateSwitch);
  Field("_bannerLoader", &BossEventSlot::_bannerLoader);
  Field("_endTimer", &BossEventSlot::_endTimer);
  Field("_streak", &BossEventSlot::_streak).Optional();
  Field("_rankingText", &BossEventSlot::_rankingText).Optional();
  Field("_endDate", &BossEventSlot::_endDate).Optional();
  Field("_header", &BossEventSlot::_header).Optional();
  Field("_name", &BossEventSlot::_name).Optional();
  Handler("UpdateBattleState", &BossEventSlot::UpdateBattleState);
  Handler("EnterBossEvent", &BossEventSlot::EnterBossEvent);
  Handler("OpenRanking", &BossEventSlot::OpenRanking);
}
static const SwitchStates bossEventSlotBattleStateSwitch(typeid(BossEventSlot), "_battleStateSwitch",
                                                         StatesOf<BossBattleState>());

namespace {

// A null battle stands for an event that is still to come, so it is Upcoming without asking the
// battle logic.
std::int32_t BossStateOf(const std::shared_ptr<Battle>& battle) {
  return battle ? GameServices::BattleLogic()->GetBattleState(battle)
                : static_cast<std::int32_t>(BossBattleState::Upcoming);
}

}  // namespace

// The battle is looked up by id on each call instead of being kept, so a repeated Setup sees its
// present state.
void BossEventBanner::Setup(std::int64_t battleId) {
  SetStateSafe(_battleStateSwitch, BossStateOf(BossEventDataProvider::FindBattle(battleId)));
}

void BossEventSlot::Setup(const std::shared_ptr<StaticBossEvent>& event, const std::shared_ptr<Battle>& battle,
                          std::int64_t timerEnd) {
  // The battle and its id are stored first because UpdateBattleState below reads both of them.
  _bossEvent = battle;
  const std::int64_t id = battle ? battle->Id : 0;
  _battleId->SetValue(id);
  UpdateEndDate(timerEnd);
  // The banner arrives later, so the callback carries its own copy of the id. An asset id of 0
  // means that the event has no banner to load.
  if (event && event->HomeBannerAssetId.Value() != 0) {
    _bannerLoader->LoadBundleAsync(event, [id](BossEventBanner& banner) { banner.Setup(id); });
  }
  UpdateBattleState();
  if (timerEnd > 0) {
    // The state is set once above and again when the time is up. WhileAlive keeps the timer from
    // calling into a slot that is gone by then.
    _endTimer->SetTimer(GameServices::GetCurrentTimestamp, timerEnd, WhileAlive(this, [this] { UpdateBattleState(); }));
  }
  if (_streak) _streak->Setup(id, nullptr, false);
  BossEventActions* queries = BossActionsOf(battle);
  if (_rankingText) {
    // Place 0 means that the player is not ranked. A slot without a battle has no queries and gets
    // 0 as well, and in both cases the text is hidden.
    const std::int32_t place = queries == nullptr ? 0 : queries->GetPlace(0, MyPlayerId(), 0);
    _rankingText->SetText(place);
    _rankingText->Host().SetActive(place > 0);
  }
  if (_header && event && event->Type.IsSent()) {
    std::string type = event->Type.Value();
    // The tag is built from the type in capitals: "rush" gives "T_RUSH_EVENT_HEADER". The letters
    // are taken as unsigned char because toupper is undefined for negative values.
    std::ranges::transform(type, type.begin(), [](unsigned char letter) { return std::toupper(letter); });
    _header->ShowTag("T_" + type + "_EVENT_HEADER");
  }
  if (_name) {
    _name->ShowTag(ClientStringsExt::GetTag(event ? event->NameTagId.Value() : 0));
  }
}

void BossEventSlot::UpdateBattleState() {
  _battleStateSwitch->SetState(BossStateOf(_bossEvent));
  // The banner may still be loading. In that case it is skipped here, and the load callback from
  // Setup brings it up to date when it arrives.
  if (_bannerLoader->ItemInstance()) _bannerLoader->ItemInstance()->Setup(_battleId->Value());
}

void BossEventSlot::UpdateEndDate(std::int64_t timestamp) {
  if (_endDate) _endDate->SetText(DateTexts::ShortTime(timestamp) + " " + DateTexts::Day(timestamp));
}

void BossEventSlot::EnterBossEvent() {
  const std::int64_t id = _battleId->Value();
  // Slots of future events have the id 0, so pressing them opens nothing. OpenRanking has the same
  // guard.
  if (id == 0) return;
  PanelsManager::Show(BossEventPanelType::BossEventBattle, std::make_shared<BattlePanelConfig>(id, 0));
}

void BossEventSlot::OpenRanking() {
  const std::int64_t id = _battleId->Value();
  if (id == 0) return;
  PanelsManager::Show(BossEventPanelType::BossEventRanking, std::make_shared<BossEventRankingPanelConfig>(id));
}

// Lists the boss events that are still to come.
class FutureBossEventsSpawner : public ListeningTo<Component, BattleLog, Gifts, BossEvents, TutorialStoppedEventData> {
 public:
  void OnEvent(BattleLog&) override { RefreshSoon(); }
  void OnEvent(Gifts&) override { RefreshSoon(); }
  void OnEvent(BossEvents&) override { RefreshSoon(); }
  void OnEvent(TutorialStoppedEventData&) override { RefreshSoon(); }

 protected:
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    // Fills the list at once instead of waiting for the first event.
    Refresh();
  }

 private:
  friend struct FutureBossEventsSpawnerType;

  void RefreshSoon() {
    // Several of these events can arrive in one frame, and one rebuild is enough for all of them.
    EventThrottler::OncePerFrame<BossEvents>([this] { Refresh(); }, this);
  }

  void Refresh() {
    const auto events = BossEventDataProvider::Events();
    const auto future = events ? events->GetFutureEvents(GameServices::GetCurrentTimestamp())
                               : std::vector<std::shared_ptr<BossEvent>>();
    _futureEvents->RebuildSlots<BossEventSlot>(future, [&](BossEventSlot& slot, const auto& event) {
      // With a null battle the slot shows Upcoming, and its timer and date refer to the start of
      // the event.
      slot.Setup(BossEventDataProvider::Event(event->Id), nullptr, event->StartTimestamp);
    });
    // The list is also hidden during a tutorial. That is why TutorialStoppedEventData is among the
    // events above: without it the list would stay hidden until something else changed.
    _futureEventsSwitch->SetState(!future.empty() && !IsAnyTutorialActive());
  }

  Ref<Slots> _futureEvents;
  Ref<MultiSwitch> _futureEventsSwitch;
};

TYPE(FutureBossEventsSpawner, Component) {
  Field("_futureEvents", &FutureBossEventsSpawner::_futureEvents).ListOf<BossEventSlot>();
  Field("_futureEventsSwitch", &FutureBossEventsSpawner::_futureEventsSwitch);
}

}  // namespace Zemlo
