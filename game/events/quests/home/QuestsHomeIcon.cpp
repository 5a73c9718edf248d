/*
 * Puts the quests on the home screen, as icons for the running groups and as a banner with a
 * newcomer's next quest. Both views share a base that refreshes them when they are enabled and
 * when quest or level events arrive. The icons manager rebuilds its slots from the running groups,
 * and it refreshes again when an icon's timer ends or the next season group starts. Events that
 * affect only badges take a shorter path through the existing icons.
 */
#include "game/events/quests/home/QuestsHomeIcon.h"

#include <utility>
#include <vector>

#include "engine/controls/SightGuard.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/events/quests/logic/PlayerQuestsLogic.h"
#include "game/events/quests/logic/QuestEvents.h"
#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/events/quests/panels/QuestSlot.h"
#include "game/events/quests/panels/QuestsPanel.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/main/IHomeIcon.h"
#include "game/model/player/Levels.h"

namespace Zemlo {

TYPE(QuestsHomeIcon, Component) {
  Field("_timer", &QuestsHomeIcon::_timer).Optional();
  Field("_assetIcon", &QuestsHomeIcon::_assetIcon);
  Field("_badgeSwitch", &QuestsHomeIcon::_badgeSwitch);
  Field("_titleSwitch", &QuestsHomeIcon::_titleSwitch).Optional();
  Field("_name", &QuestsHomeIcon::_name).Optional();
  Handler("ShowQuests", &QuestsHomeIcon::ShowQuests);
}

namespace {

// The newcomer flag is checked first, so the duration doesn't matter for those groups. Otherwise
// 24 hours still count as daily, and 168 as weekly.
std::string_view ShortNameTag(const StaticQuestsGroup& group) {
  if (group.IsForNewbies) return "T_FIRST_STEPS_ICON";
  return group.DurationHours > 24 ? "T_WEEKLY_QUESTS_ICON" : "T_DAILY_QUESTS_ICON";
}

}  // namespace

void QuestsHomeIcon::Setup(const StaticQuestsGroup& group, std::int64_t endTimestamp,
                           std::function<void()> onTimerFinished, bool forNewbies) {
  _groupId = group.Key;
  _forNewbies = forNewbies;
  // The time source is passed as a function, so the timer can ask for the current time as it runs.
  if (_timer) _timer->SetTimer(GameServices::GetCurrentTimestamp, endTimestamp, std::move(onTimerFinished));
  SetStateSafe(_titleSwitch, endTimestamp < 1);
  if (_name) {
    _name->ShowTag(std::string(ShortNameTag(group)));
  }
  _assetIcon->LoadAssetAsync(group.IconId);
  // Needs _groupId, which was set at the top.
  SetupBadge();
}

// Separate from Setup, so that a badge can change without the slot being rebuilt. Setup must have
// run before, as the group id comes from there.
void QuestsHomeIcon::SetupBadge() {
  _badgeSwitch->SetState(FindService<Logic::PlayerQuests>()->ShouldShowBadge(_groupId));
}

void QuestsHomeIcon::ShowQuests() {
  // The qualified name calls the free function; without it the method would call itself.
  Zemlo::ShowQuests(_groupId, _forNewbies);
}

namespace {

// The base of the views that change with the quests.
class QuestsHomeView
    : public ListeningTo<Component, CompletedQuest, QuestRewardsClaimedEventData, Model::PlayerQuests, LevelUpRewards> {
 public:
  void OnEvent(CompletedQuest&) override { RefreshBadges(); }
  void OnEvent(QuestRewardsClaimedEventData&) override { RefreshBadges(); }
  void OnEvent(Model::PlayerQuests&) override { Refresh(); }
  void OnEvent(LevelUpRewards&) override { Refresh(); }

 protected:
  virtual void Refresh() = 0;
  // A view without badges of its own refreshes completely. The banner relies on this, because a
  // claimed reward can change its next quest.
  virtual void RefreshBadges() { Refresh(); }

  // Events are missed while the view is disabled, so it catches up here.
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    Refresh();
  }
};

}  // namespace

// An icon for each quest group that is running, of the season or for newcomers.
class QuestsHomeIconsManager : public ListeningTo<QuestsHomeView, Season>, public IHomeIcon {
 public:
  using QuestsHomeView::OnEvent;
  // Declaring this overload hides the inherited ones, which is why the using line above is needed.
  void OnEvent(Season&) override { Refresh(); }

  bool IsEnabled() const override { return _isEnabled; }
  Event<bool>& OnEnabledChanged() override { return _onEnabledChanged; }

 protected:
  void Refresh() override {
    const auto groups = QuestsDataProvider::RunningGroups(_forNewbies);
    _icons->RebuildSlots<QuestsHomeIcon>(groups, [&](QuestsHomeIcon& icon, const auto& running) {
      // When a group's time ends, the whole list is built again and the ended group drops out.
      // WhileAlive guards the captured this, as the timer may outlast the manager.
      icon.Setup(*running.Group, running.EndTimestamp, WhileAlive(this, [this] { Refresh(); }), _forNewbies);
    });
    // Set before the event is raised, so a listener that calls IsEnabled gets the new value. The
    // event is raised on each refresh, even if nothing changed.
    _isEnabled = !groups.empty();
    _onEnabledChanged.Invoke(_isEnabled);

    // The previous wait is stopped first; otherwise each refresh would add one more sequence.
    StopSequence(_waiting);
    // Only season groups have a next start to wait for. The newcomers' manager gets null and
    // starts no wait.
    const auto season = _forNewbies ? nullptr : QuestsDataProvider::SeasonGroups();
    const auto next = season ? season->GetNextStart(GameServices::GetCurrentTimestamp()) : std::nullopt;
    if (next) _waiting = StartSequence(RefreshAt(*next));
  }
  void RefreshBadges() override {
    _icons->ExecuteOnEach<QuestsHomeIcon>([](QuestsHomeIcon& icon) { icon.SetupBadge(); });
  }

 private:
  friend struct QuestsHomeIconsManagerType;

  // Compares with the game's clock once per second instead of sleeping for the whole span, so a
  // corrected clock is taken into account.
  Sequence RefreshAt(std::int64_t timestamp) {
    while (GameServices::GetCurrentTimestamp() < timestamp) co_await RealSeconds(1);
    Refresh();
  }

  Ref<Slots> _icons;
  bool _forNewbies = false;

  bool _isEnabled = false;
  Event<bool> _onEnabledChanged;
  SequenceHandle _waiting;
};

TYPE(QuestsHomeIconsManager, Component) {
  Field("_icons", &QuestsHomeIconsManager::_icons).ListOf<QuestsHomeIcon>();
  Field("_forNewbies", &QuestsHomeIconsManager::_forNewbies);
}

// Shows a newcomer what to do next.
class QuestHomeBanner : public QuestsHomeView {
 protected:
  void Refresh() override {
    const auto next = FindService<Logic::PlayerQuests>()->GetHomeBannerNewbieQuest();
    // The content is hidden when no quest is left, and the rest keeps its last values.
    _content->SetActive(next.has_value());
    if (!next) return;
    const auto& [group, quest] = *next;
    // The next quest appears under the finger that has just collected the reward of the last one.
    if (std::exchange(_questId, quest->Key) != quest->Key) SightGuard::Restart(_slot->Host());
    // An end of 0 is below 1, so the icon's title switches to the state without a time.
    _homeIcon->Setup(*group, 0, {}, /*forNewbies=*/true);
    _slot->Setup(quest, group->Key);
  }

 private:
  friend struct QuestHomeBannerType;

  Ref<QuestsHomeIcon> _homeIcon;
  Ref<QuestSlot> _slot;
  Ref<SceneObject> _content;
  // The quest shown last. The sight guard restarts only when this changes, not on each refresh.
  std::uint64_t _questId = 0;
};

TYPE(QuestHomeBanner, Component) {
  Field("_homeIcon", &QuestHomeBanner::_homeIcon);
  Field("_slot", &QuestHomeBanner::_slot);
  Field("_content", &QuestHomeBanner::_content);
}

}  // namespace Zemlo
