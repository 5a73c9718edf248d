/*
 * Opens the home screen popups of the hit-three events: one presents the running event, two offer
 * the gifts from its results. The first records in the local data which run it has presented. The
 * other two share a template and differ only in their gift group and panel. Every TryOpen returns
 * false if it has no event or gift to show.
 */
#include "game/events/hitthree/HitThreePanelType.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/events/hitthree/panels/HitThreeConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/AnnouncedRun.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/session/Tutorial.h"
#include "game/seasons/season/results/SeasonGiftsOpener.h"

namespace Zemlo {

// Presents each run of an event once.
class HitThreeEventPopupOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    onOpen(TryOpen(std::move(onClose)));
  }

 private:
  static bool TryOpen(std::function<void()> onClose) {
    const auto running = HitThreeDataProvider::RunningEvent();
    if (IsAnyTutorialActive() || !running || HitThreeLogic::IsLocked()) return false;
    const std::uint64_t id = running->Id.Value();
    const std::int64_t start = running->StartTimestamp.Value();
    const LocalDataManager& localData = *GameServices::LocalData();
    // A run is identified by its id together with its start, so an event that returns under the
    // same id with a new start can be presented again.
    AnnouncedRun announced(localData.SeenHitThreeEventInfoPopups, localData.AnnouncedHitThreeRun);
    if (announced.Is(id, start) || !HitThreeDataProvider::StaticEvent(id)) return false;
    const auto config = std::make_shared<HitThreePopupConfig>(id, std::move(onClose));
    if (!PanelsManager::EnqueueHomePopup(HitThreePanelType::HitThreeEventPopup, config)) return false;
    // The run is recorded only once the popup is in the queue. If it were recorded earlier, a
    // refused popup would count as seen and would not be tried again.
    announced.Set(id, start);
    return true;
  }
};

// Hands out the newest result of an event.
template <GiftGroup Group, HitThreePanelType Panel>
class HitThreeResultOpener : public SeasonGiftsOpener {
 protected:
  bool TryOpen(const GiftsInventory& gifts, std::function<void()> onClose) override {
    const GiftPtr gift = gifts.GetFirstGiftOrDefault(Group);
    // Without a gift the id is 0, and the lookup below is then expected to find no event, which
    // keeps Offer from getting an empty gift.
    const std::uint64_t eventId = gift ? gift->HitThreeEventId.Value() : 0;
    return HitThreeDataProvider::StaticEvent(eventId) &&
           Offer<HitThreePopupConfig>(Panel, {gift}, eventId, std::move(onClose));
  }
};

class HitThreeEventSummaryPopupOpener
    : public HitThreeResultOpener<GiftGroup::HitThreeEventRanking, HitThreePanelType::HitThreeEventSummaryPopup> {};
class HitThreeEventGlobalSummaryPopupOpener
    : public HitThreeResultOpener<GiftGroup::HitThreeEventGlobal, HitThreePanelType::HitThreeEventGlobalSummaryPopup> {
};

TYPE(HitThreeEventPopupOpener, HomePopupOpener) {}
TYPE(HitThreeEventSummaryPopupOpener, SeasonGiftsOpener) {}
TYPE(HitThreeEventGlobalSummaryPopupOpener, SeasonGiftsOpener) {}

}  // namespace Zemlo
