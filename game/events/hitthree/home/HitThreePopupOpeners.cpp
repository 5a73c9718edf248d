#include <algorithm>
#include <set>

#include "game/events/hitthree/HitThreePanelType.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/events/hitthree/panels/HitThreeConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Presents each event once.
class HitThreeEventPopupOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    onOpen(TryOpen(std::move(onClose)));
  }

 private:
  static bool TryOpen(std::function<void()> onClose) {
    const auto running = HitThreeDataProvider::RunningEvent();
    const LocalDataManager* localData = GameServices::LocalData();
    if (IsAnyTutorialActive() || !running || localData == nullptr || HitThreeLogic::IsLocked()) return false;
    const std::uint64_t id = running->Id.Value();
    auto& seen = localData->SeenHitThreeEventInfoPopups;
    if (std::ranges::count(seen->Get(), id) > 0 || !HitThreeDataProvider::StaticEvent(id)) return false;
    const auto config = std::make_shared<HitThreePopupConfig>(id, std::move(onClose));
    if (!PanelsManager::EnqueuePopup(HitThreePanelType::HitThreeEventPopup, config)) return false;
    // An event that has left the schedule may come back later, and is then new again.
    seen->Modify([id](auto& ids) {
      std::erase_if(ids, [](std::uint64_t known) { return !HitThreeLogic::Get(known); });
      ids.push_back(id);
    });
    return true;
  }
};

// Hands out the newest result of an event. One that the player has not collected is offered again on the next visit
// of the home screen.
template <GiftGroup Group, HitThreePanelType Panel>
class HitThreeResultOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    onOpen(TryOpen(std::move(onClose)));
  }

 protected:
  void OnEnable() override { _offered.clear(); }

 private:
  bool TryOpen(std::function<void()> onClose) {
    const Gameplay* game = GameServices::Game();
    if (IsAnyTutorialActive() || game == nullptr || !game->GiftsInventory) return false;
    const auto gift = game->GiftsInventory->GetFirstGiftOrDefault(Group);
    if (!gift || _offered.contains(gift->Id)) return false;
    const std::uint64_t eventId = gift->HitThreeEventId.Value();
    if (!HitThreeDataProvider::StaticEvent(eventId)) return false;
    const auto config = std::make_shared<HitThreePopupConfig>(eventId, std::move(onClose));
    if (!PanelsManager::EnqueuePopup(Panel, config)) return false;
    _offered.insert(gift->Id);
    return true;
  }

  std::set<std::int64_t> _offered;
};

class HitThreeEventSummaryPopupOpener
    : public HitThreeResultOpener<GiftGroup::HitThreeEventRanking, HitThreePanelType::HitThreeEventSummaryPopup> {};
class HitThreeEventGlobalSummaryPopupOpener
    : public HitThreeResultOpener<GiftGroup::HitThreeEventGlobal, HitThreePanelType::HitThreeEventGlobalSummaryPopup> {
};

TYPE(HitThreeEventPopupOpener, HomePopupOpener) {}
TYPE(HitThreeEventSummaryPopupOpener, HomePopupOpener) {}
TYPE(HitThreeEventGlobalSummaryPopupOpener, HomePopupOpener) {}

}  // namespace Zemlo
