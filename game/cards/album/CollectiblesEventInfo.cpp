/*
 * Announces a running card event in a home popup and adapts the set panel and the gift slot to
 * such events. The opener picks the first current event, checks that it is worth announcing and
 * queues the popup with the event's id. When the popup is set up, it looks the event up by that id
 * and has the loader fetch the template, whose timer then counts to the end of the event. The run
 * is remembered in local data only after the popup has been queued.
 */
#include "framework/assets/views/ObjectLoader.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/views/panels/CollectiblesSetViewPanel.h"
#include "game/cards/views/set/CollectiblesSetBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/AnnouncedRun.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/home/gifts/slots/GiftSlotExtension.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesHubConfig.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

// Gives null when no event is running, so callers must check the result before they use it.
std::shared_ptr<CollectibleEvent> FirstCurrentCardEvent() {
  const auto current = CurrentCardEvents();
  return current.empty() ? nullptr : current.front();
}

// Players whose level is too low for all of its sets get nothing out of the event.
bool CanCollectCardsOf(const StaticCollectibleEvent& event) {
  const auto locks = CollectibleSetLockFactory::ForMyPlayer();
  // One set without locks is enough: with one locked and one open set the result is true. An event
  // without sets gives false.
  return std::ranges::any_of(event.SetIds(),
                             [&](std::uint64_t id) { return locks.GetCollectibleSetLocks(id).IsEmpty(); });
}

}  // namespace

// On the template that the information popup of a card event shows.
class CollectiblesEventInfoBundle : public Component {
 public:
  void Setup() {
    const auto event = FirstCurrentCardEvent();
    // The template may have no timer. If no event is current at this point, the end time passed is
    // 0.
    if (_timer) _timer->SetTimer(&GameServices::GetCurrentTimestamp, event ? event->EndTimestamp.Value() : 0);
  }

 private:
  friend struct CollectiblesEventInfoBundleType;
  Ref<GenericTimerBehaviour> _timer;
};

class CollectiblesEventInfoPanelLoader : public BundleLoader<StaticCollectibleEvent, CollectiblesEventInfoBundle> {
 protected:
  // The opener turns down events whose InfoPopupAssetId is 0, so a popup opened through it has a
  // template to load.
  std::uint64_t GetFileId(const StaticCollectibleEvent& event) const override { return event.InfoPopupAssetId; }
  void SetupBundle(const std::shared_ptr<StaticCollectibleEvent>&, CollectiblesEventInfoBundle& info) override {
    info.Setup();
  }
};

struct CollectiblesEventInfoPopupConfig : HomePopupConfig {
  CollectiblesEventInfoPopupConfig(std::uint64_t eventId, std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)), EventId(eventId) {}

  std::uint64_t EventId;
};

// Announces a card event.
class CollectiblesEventInfoPopup : public HomePopup {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    HomePopup::Setup(config, tabIndex);
    // The cast gives null for any other kind of config. In that case, or if the event is unknown,
    // the popup is set up without loading a template.
    const auto* own = dynamic_cast<const CollectiblesEventInfoPopupConfig*>(config.get());
    if (const auto event = own == nullptr ? nullptr : FindCardEvent(own->EventId)) _panelLoader->LoadBundleAsync(event);
  }

 private:
  friend struct CollectiblesEventInfoPopupType;

  // A full screen closes the popups below it. Closed earlier, this one would make room for the next one.
  void GoToCollectiblesTab() {
    PanelsManager::Show(CollectiblesPanelType::CollectiblesHub, std::make_shared<CollectiblesHubConfig>(MyPlayerId()));
  }

  Ref<CollectiblesEventInfoPanelLoader> _panelLoader;
};

// Opens the popup once for each run of an event.
class CollectiblesEventInfoPopupOpener : public HomePopupOpener {
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    // The answer is given before OpenPopup returns, whether or not the popup was queued.
    onOpen(TryOpen(std::move(onClose)));
  }

  static bool TryOpen(std::function<void()> onClose) {
    // During a tutorial the event counts as absent. Nothing is marked as announced then, so the
    // popup can still come later.
    const auto event = IsAnyTutorialActive() ? nullptr : FirstCurrentCardEvent();
    if (!event) return false;
    const std::uint64_t id = event->Id.Value();
    // The start time tells the runs of one event apart. If event 7 was announced for a start at
    // 1000, a new run of it that starts at 5000 is announced again.
    const std::int64_t start = event->StartTimestamp.Value();
    const auto config = FindCardEvent(id);
    const LocalDataManager* local = GameServices::LocalData();
    AnnouncedRun announced(local->SeenCollectibleEventInfoPopups, local->AnnouncedCollectibleEventRun);
    // The order matters, because the checks stop at the first one that is true. Queuing comes last
    // as it has an effect, and onClose is moved away only when that step is reached. The null
    // check on config must stay ahead of the uses of config.
    if (!config || config->InfoPopupAssetId == 0 || !CanCollectCardsOf(*config) || announced.Is(id, start) ||
        !PanelsManager::EnqueueHomePopup(CollectiblesPanelType::CollectiblesEventInfoPopup,
                                         std::make_shared<CollectiblesEventInfoPopupConfig>(id, std::move(onClose)))) {
      return false;
    }
    // Set only after queuing has succeeded. If it came earlier, a refused popup would count as
    // announced and would not be tried again for this run.
    announced.Set(id, start);
    return true;
  }
};

// The sets of card events. Their cards can be traded while the event runs.
class EventCollectibleSetViewPanel : public CollectiblesSetViewPanel {
  // The state follows the running events, so it turns false once no current event contains the
  // set.
  bool GetExchangeState(std::uint64_t setId) const override { return FindCurrentCardEventWith(setId) != nullptr; }
};

// Shows a set of the event that the gift is from.
class CollectibleEventGiftSlotExtension : public GiftSlotExtension {
 public:
  void Setup(const std::shared_ptr<Gift>& gift) override {
    const auto event = FindCardEvent(GiftsExtensions::CollectibleEventId(gift.get()));
    // Only the first set of the event is shown. The check for an empty list is needed because
    // front() on an empty list is undefined. Without an event or a set, the view is left as it
    // was.
    if (event && !event->SetIds().empty()) _collectibleEvent->Setup(event->SetIds().front());
  }

 private:
  friend struct CollectibleEventGiftSlotExtensionType;
  Ref<CollectiblesSetBehaviour> _collectibleEvent;
};

TYPE(CollectiblesEventInfoBundle, Component) {
  // Optional matches the null check in Setup, so a template can do without a timer.
  Field("_timer", &CollectiblesEventInfoBundle::_timer).Optional();
}
TYPE(CollectiblesEventInfoPanelLoader, ObjectLoader) {}
TYPE(CollectiblesEventInfoPopup, HomePopup) {
  Field("_panelLoader", &CollectiblesEventInfoPopup::_panelLoader);
  Handler("GoToCollectiblesTab", &CollectiblesEventInfoPopup::GoToCollectiblesTab);
}
TYPE(CollectiblesEventInfoPopupOpener, HomePopupOpener) {}
TYPE(EventCollectibleSetViewPanel, CollectiblesSetViewPanel) {}
TYPE(CollectibleEventGiftSlotExtension, GiftSlotExtension) {
  Field("_collectibleEvent", &CollectibleEventGiftSlotExtension::_collectibleEvent);
}

}  // namespace Zemlo
