/*
 * Announces a boss event in a home popup and later reminds the player of its last half hour. An
 * opener takes the first active boss battle, checks it against the ids saved in the local data,
 * enqueues the popup and then saves the id. The panel loads the event's bundle, hands it the
 * battle for its timer and schedules the change to its ended state. The reminder reuses this flow
 * and replaces just the saved list, the panel type and the condition.
 */
#include "framework/assets/views/ObjectLoader.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/events/boss/BossEventPanelType.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

// A missing battle gives 0 as its end.
std::int64_t BossBattleEnd(const std::shared_ptr<Battle>& battle) {
  return battle ? battle->EndTimestamp.Value() : 0;
}

}  // namespace

// What the popup shows about an event. On the root of the event's bundle.
class EventInfoBundle : public Component {
 public:
  void Setup(const std::shared_ptr<Battle>& battle) {
    _timer->SetTimer(GameServices::GetCurrentTimestamp, BossBattleEnd(battle));
  }

 private:
  friend struct EventInfoBundleType;

  Ref<GenericTimerBehaviour> _timer;
};

TYPE(EventInfoBundle, Component) {
  Field("_timer", &EventInfoBundle::_timer);
}

class EventInfoPanelLoader : public BundleLoader<StaticBossEvent, EventInfoBundle> {
  std::uint64_t GetFileId(const StaticBossEvent& event) const override { return event.PopupBackgroundAssetId.Value(); }
  void SetupBundle(const std::shared_ptr<StaticBossEvent>&, EventInfoBundle&) override {}
};

TYPE(EventInfoPanelLoader, ObjectLoader) {}

struct EventInfoConfig : HomePopupConfig {
  EventInfoConfig(std::shared_ptr<Battle> eventBattle, std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)), EventBattle(std::move(eventBattle)) {}

  std::shared_ptr<Battle> EventBattle;
};

// Announces a boss event, or its last half hour.
class EventInfoPanel : public HomePopup {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    HomePopup::Setup(config, tabIndex);
    // The panel may have been left in the ended state 1 by an earlier event, so it is reset before
    // anything else, even if the config turns out to be of another type.
    _eventEndedSwitch->SetState(0);
    const auto* own = dynamic_cast<const EventInfoConfig*>(config.get());
    if (own == nullptr) return;
    _battle = own->EventBattle;
    // The bundle is loaded asynchronously. The callback holds its own shared pointer, so the
    // battle is still there when the content arrives, even if the panel has moved on to another
    // one.
    const auto onLoaded = [battle = _battle](EventInfoBundle& content) { content.Setup(battle); };
    // Clearing first removes the previous event's content, which would otherwise stay visible if
    // this battle has no static event.
    _panelLoader->Clear();
    if (const auto event = BossEventDataProvider::EventOf(_battle)) _panelLoader->LoadBundleAsync(event, onLoaded);
    WaitForEnd();
  }

 protected:
  void OnDisable() override {
    // A closed panel must not keep its wait running. The runner itself can be missing, for which
    // WaitForEnd checks too.
    if (auto* runner = GameServices::CoroutineRunner()) runner->Stop(_waiting);
    HomePopup::OnDisable();
  }

 private:
  friend struct EventInfoPanelType;

  void WaitForEnd() {
    auto* runner = GameServices::CoroutineRunner();
    if (runner == nullptr) return;
    // Setup can run again on the same panel. Without this stop the wait for the former battle
    // would still fire and show the new event as ended too early.
    runner->Stop(_waiting);
    _waiting = runner->ScheduleWithTimestamp(WhileAlive(this, [this] { _eventEndedSwitch->SetState(1); }),
                                             BossBattleEnd(_battle), GameServices::GetCurrentTimestamp);
  }

  void GoToEvent() {
    // The id is read before the panel closes, so the step after Close does not depend on the
    // panel's fields.
    const std::int64_t id = _battle ? _battle->Id : 0;
    Close();
    PanelsManager::Show(BossEventPanelType::BossEventBattle, std::make_shared<BattlePanelConfig>(id, 0));
  }

  Ref<EventInfoPanelLoader> _panelLoader;
  Ref<MultiSwitch> _eventEndedSwitch;

  std::shared_ptr<Battle> _battle;
  SequenceHandle _waiting;
};

TYPE(EventInfoPanel, HomePopup) {
  Field("_panelLoader", &EventInfoPanel::_panelLoader);
  Field("_eventEndedSwitch", &EventInfoPanel::_eventEndedSwitch);
  Handler("GoToEvent", &EventInfoPanel::GoToEvent);
}

// Announces each run of an event once. Events return under the same id with a new battle.
class EventInfoOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    // The result is reported right away, exactly once. During a tutorial TryOpen is not even
    // called, so the battle is not marked as seen and can be announced afterwards.
    onOpen(!IsAnyTutorialActive() && TryOpen(std::move(onClose)));
  }

 protected:
  using SeenEvents = LocalDataManager::Setting<LocalDataManager::Ids>;

  // These three hooks are all that a derived opener has to change. Seen must return a list of its
  // own if the popup is to be shown independently of this one.
  virtual SeenEvents& Seen(LocalDataManager& localData) const { return localData.SeenSeasonEventPopups; }
  virtual BossEventPanelType PanelType() const { return BossEventPanelType::EventInfo; }
  virtual bool AreMetRequirements(Battle& /*battle*/) const { return true; }

  static bool IsInLastHalfHour(Battle& battle) {
    return battle.Actions() != nullptr &&
           battle.Actions()->IsSkirmishModeActive(0, GameServices::GetCurrentTimestamp());
  }

 private:
  using Battles = std::vector<std::shared_ptr<Battle>>;

  // Adds the first battle and forgets those that are no longer active, which keeps the saved list
  // short. With 3 and 5 saved and 8 and 5 active, the list becomes 5 and 8. The battles must not
  // be empty.
  static void MarkAsSeen(SeenEvents& seen, const Battles& battles) {
    seen->Modify([&](auto& ids) {
      ids.push_back(battles.front()->Id);
      std::erase_if(ids, [&](std::int64_t id) {
        return std::ranges::none_of(battles, [id](const auto& battle) { return battle->Id == id; });
      });
    });
  }

  bool TryOpen(std::function<void()> onClose) {
    const auto battles =
        GameServices::BattleLogic()->GetActiveBattles(GameServices::GetCurrentTimestamp(), BattleType::BossEvent);
    // The empty check protects the calls of front() here and below. Requirements that are not met
    // end the attempt before anything is saved, so a reminder that comes too early is tried again
    // later.
    if (battles.empty() || !AreMetRequirements(*battles.front())) return false;
    LocalDataManager& localData = *GameServices::LocalData();
    SeenEvents& seen = Seen(localData);
    if (std::ranges::count(seen->Get(), battles.front()->Id) > 0) return false;
    // The id is saved after the popup was accepted. If it were saved before, a refused popup would
    // count as seen and never be shown.
    if (!PanelsManager::EnqueueHomePopup(PanelType(),
                                         std::make_shared<EventInfoConfig>(battles.front(), std::move(onClose)))) {
      return false;
    }
    MarkAsSeen(seen, battles);
    // The reminder would only repeat what a latecomer has just read.
    SeenEvents& reminded = localData.SeenEventsSkirmishPopups;
    // Comparing the addresses tells whether this is the reminder itself. Its list has just been
    // updated, and a second call would add the same id twice.
    if (&seen != &reminded && IsInLastHalfHour(*battles.front())) MarkAsSeen(reminded, battles);
    return true;
  }
};

// Reminds the player of the last half hour of an event.
class EventSkirmishInfoOpener : public EventInfoOpener {
 protected:
  SeenEvents& Seen(LocalDataManager& localData) const override { return localData.SeenEventsSkirmishPopups; }
  BossEventPanelType PanelType() const override { return BossEventPanelType::EventInfoSkirmishReminder; }
  bool AreMetRequirements(Battle& battle) const override { return IsInLastHalfHour(battle); }
};

TYPE(EventInfoOpener, HomePopupOpener) {}
TYPE(EventSkirmishInfoOpener, EventInfoOpener) {}

}  // namespace Zemlo
