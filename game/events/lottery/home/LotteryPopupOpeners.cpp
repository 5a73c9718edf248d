/*
 * Decides which lottery popups the home screen offers. LotteryEventInfoPanelOpener announces the
 * running event and remembers the run, and if the player's data is missing it asks for a refresh
 * once that data arrives. The other openers look for a gift of their group and offer it in their
 * panel.
 */
#include "game/events/lottery/LotteryEventsPanelType.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/events/lottery/panels/LotteryPanelConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/AnnouncedRun.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/session/Tutorial.h"
#include "game/seasons/season/results/SeasonGiftsOpener.h"

namespace Zemlo {

// Presents each run of an event once.
class LotteryEventInfoPanelOpener : public HomePopupOpener, public IEventListener<PlayerLotteryEvents> {
 public:
  void Setup(std::function<void()> refreshAction) override {
    // The base gets the action before the subscription, because OnEvent calls RefreshAction.
    HomePopupOpener::Setup(std::move(refreshAction));
    GameServices::Subscribe<PlayerLotteryEvents>(this);
  }
  void OnEvent(PlayerLotteryEvents&) override {
    // The flag is cleared as it is read, so one wait causes one refresh and other player updates
    // cause none.
    if (std::exchange(_isDataDue, false)) RefreshAction();
  }
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    // The answer is given at once. If TryOpen gives up before it builds the panel's config,
    // onClose is dropped without a call.
    onOpen(TryOpen(std::move(onClose)));
  }

 private:
  // Returns true only if the panel was queued. The start time is part of the check, so an event
  // that runs again with a new start is announced again. With 5 stages, a player at stage 5 still
  // gets the panel, while one at stage 6 does not.
  bool TryOpen(std::function<void()> onClose) {
    const auto running = LotteryEventsDataProvider::ActiveEvent();
    if (IsAnyTutorialActive() || !running) return false;
    const std::uint32_t id = running->EventId();
    const std::int64_t start = running->StartTimestamp.Value();
    const LocalDataManager& localData = *GameServices::LocalData();
    AnnouncedRun announced(localData.SeenLotteryEventInfoPopups, localData.AnnouncedLotteryRun);
    if (announced.Is(id, start)) return false;
    const auto staticEvent = LotteryEventsDataProvider::StaticEvent(id);
    const auto playerEvent = LotteryEventsDataProvider::PlayerEvent(id);
    // Reached only for a run that is not yet announced, so players who have seen it cause no
    // refresh.
    _isDataDue = !playerEvent;  // after a level-up it comes with a later message
    // Players who repeat the last stage of an unlimited event already know it.
    if (!staticEvent || !playerEvent || staticEvent->StagesCount() < playerEvent->CurrentStage.Value()) return false;
    const auto config = std::make_shared<LotteryEventInfoPanelConfig>(id, std::move(onClose));
    if (!PanelsManager::EnqueueHomePopup(LotteryEventsPanelType::LotteryEventInfo, config)) return false;
    // The run is stored only after the queue has taken the panel, so a refused one can be tried
    // again.
    announced.Set(id, start);
    return true;
  }

  bool _isDataDue = false;
};

// Hands out a gift of an event that is over.
template <GiftGroup Group, LotteryEventsPanelType Panel>
class LotteryGiftOpener : public SeasonGiftsOpener {
 protected:
  bool TryOpen(const GiftsInventory& gifts, std::function<void()> onClose) override {
    const GiftPtr gift = gifts.GetFirstGiftOrDefault(Group);
    // Without a gift the right side is not evaluated, which protects gift->Id.
    return gift && Offer<LotteryGiftPanelConfig>(Panel, {gift}, gift->Id, std::move(onClose));
  }
};

// These are named classes because TYPE takes a plain name: the comma between template arguments
// would split the macro's arguments.
class LotteryEventFinishedHomePopupOpener
    : public LotteryGiftOpener<GiftGroup::Lottery, LotteryEventsPanelType::LotteryEventFinished> {};
class LotteryEventRankingRewardsPopupOpener
    : public LotteryGiftOpener<GiftGroup::LotteryEventRanking,
                               LotteryEventsPanelType::LotteryEventRankingRewardsClaim> {};
// Both ranking groups open the same panel and differ only in the gifts they look for.
class LotteryEventGlobalRankingRewardsPopupOpener
    : public LotteryGiftOpener<GiftGroup::LotteryEventGlobal, LotteryEventsPanelType::LotteryEventRankingRewardsClaim> {
};

TYPE(LotteryEventInfoPanelOpener, HomePopupOpener) {}
TYPE(LotteryEventFinishedHomePopupOpener, SeasonGiftsOpener) {}
TYPE(LotteryEventRankingRewardsPopupOpener, SeasonGiftsOpener) {}
TYPE(LotteryEventGlobalRankingRewardsPopupOpener, SeasonGiftsOpener) {}

}  // namespace Zemlo
