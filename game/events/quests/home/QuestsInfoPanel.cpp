/*
 * Introduces a quest group on the home screen with a popup, once per group. The opener goes
 * through the running groups and queues a popup for the first that has an asset and hasn't been
 * seen, then stores its key. The panel finds the group again by the id in its config, shows its
 * title and loads its asset, and its button leads on to the quests.
 */
#include "game/events/quests/home/QuestsInfoPanel.h"

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/events/quests/QuestsPanelType.h"
#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/events/quests/panels/QuestsPanel.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(QuestsInfoBundle, Component) {
  Field("_timer", &QuestsInfoBundle::_timer).Optional();
}
TYPE(QuestsInfoBackgroundBundleLoader, ObjectLoader) {}
TYPE(QuestsInfoPanelLoader, MultiObjectLoaderBase) {}
TYPE(QuestsInfoPanel, HomePopup) {
  Field("_title", &QuestsInfoPanel::_title);
  Field("_panelLoader", &QuestsInfoPanel::_panelLoader);
  Handler("ShowQuests", &QuestsInfoPanel::ShowQuests);
}

// The end time belongs to the running entry, not to the static group, so the group is searched for
// by key. If it isn't running, the timer is left alone.
void QuestsInfoBundle::Setup(const StaticQuestsGroup& group) {
  if (!_timer) return;
  for (const auto& running : QuestsDataProvider::RunningGroups(group.IsForNewbies)) {
    if (running.Group->Key == group.Key) _timer->SetTimer(GameServices::GetCurrentTimestamp, running.EndTimestamp);
  }
}

// The base is set up first, and with another kind of config that is all that happens. The group
// may also be unknown, in which case neither title nor content is set.
void QuestsInfoPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  const auto* own = dynamic_cast<const QuestsInfoPanelConfig*>(config.get());
  if (own == nullptr) return;
  _groupId = own->GroupId;
  const auto group = QuestsDataProvider::Group(_groupId);
  if (!group) return;
  _title->ShowTag(group->NameTag.Value().empty() ? "T_QUESTS_NEW" : group->NameTag.Value());
  _panelLoader->Load(group);
}

// The popup closes even if the group can't be found; then no quests are opened.
void QuestsInfoPanel::ShowQuests() {
  Close();
  if (const auto group = QuestsDataProvider::Group(_groupId)) Zemlo::ShowQuests(group->Key, group->IsForNewbies);
}

// Introduces each quest group once.
class QuestsPopupOpener : public HomePopupOpener {
 public:
  // Newcomers' groups are tried first, and the usual ones only if none of those led to a popup.
  // The result goes to onOpen in each case, including false during a tutorial.
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    onOpen(!IsAnyTutorialActive() && (TryShowAny(/*forNewbies=*/true, onClose) || TryShowAny(false, onClose)));
  }

 private:
  // any_of stops at the first success, so one call queues at most one popup.
  static bool TryShowAny(bool forNewbies, const std::function<void()>& onClose) {
    return std::ranges::any_of(QuestsDataProvider::RunningGroups(forNewbies),
                               [&](const auto& running) { return ShowPopup(*running.Group, onClose); });
  }

  static bool ShowPopup(const StaticQuestsGroup& group, const std::function<void()>& onClose) {
    if (group.PopupAssetId == 0) return false;
    const auto& seenPopups = GameServices::LocalData()->SeenAchievementGroupsPopups;
    // A copy, which is changed and stored again below.
    auto seen = seenPopups->Get();
    if (std::ranges::count(seen, group.Key) > 0) return false;
    const auto config = std::make_shared<QuestsInfoPanelConfig>(group.Key, onClose);
    // The group counts as seen only after its popup was queued. If that fails, it can be tried
    // again later.
    if (!PanelsManager::EnqueueHomePopup(QuestsPanelType::QuestsInfoPopup, config)) return false;
    seen.push_back(group.Key);
    seenPopups->Set(seen);
    return true;
  }
};

TYPE(QuestsPopupOpener, HomePopupOpener) {}

}  // namespace Zemlo
