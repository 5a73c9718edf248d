#include "framework/core/engine/Waits.h"
#include "game/config/StaticData.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/GameServices.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Offers the reward of the day, once on each visit of the home screen.
class DailyRewardsOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    if (!Live().Player || IsAnyTutorialActive() || !IsDayOver() || _awaitedDay == Today()) {
      Offer(onOpen, std::move(onClose));
      return;
    }
    _awaitedDay = Today();
    _onOpen = std::move(onOpen);
    StartSequence(OfferOnNewDay(std::move(onClose)));
  }

 protected:
  void OnEnable() override { _offeredDay = {}; }
  // Leaving the home screen ends the wait for the new day.
  void OnDisable() override {
    if (const auto onOpen = std::exchange(_onOpen, nullptr)) onOpen(false);
  }

 private:
  static constexpr float LongestWaitSeconds = 10;

  // The end of the player's day.
  static std::int64_t Today() { return Live().Player->DailyReloadTimestamp.Value(); }
  static bool IsDayOver() {
    return Live().Player->DailyReloadTimestamp.IsSent() && GameServices::GetCurrentTimestamp() >= Today();
  }

  // The server sends the reward of a new day a moment after midnight. Other popups, such as that of an event which
  // begins then, come after it.
  Sequence OfferOnNewDay(std::function<void()> onClose) {
    co_await WaitUntilOrForSeconds([] { return !Live().Player || !IsDayOver(); }, LongestWaitSeconds);
    Offer(std::exchange(_onOpen, nullptr), std::move(onClose));
  }

  void Offer(const std::function<void(bool isOpened)>& onOpen, std::function<void()> onClose) {
    const bool isOpened =
        IsRewardWaiting() &&
        PanelsManager::EnqueueHomePopup(PanelType::DailyRewards, std::make_shared<HomePopup::Config>(onClose));
    if (isOpened) _offeredDay = Today();
    onOpen(isOpened);
  }

  bool IsRewardWaiting() const {
    const Root& root = Live();
    if (!root.Player || IsAnyTutorialActive()) return false;
    const Primitive<bool>& isTaken = root.Player->DailyRewardTaken;
    if (!isTaken.IsSent() || isTaken.Value() || _offeredDay == Today()) return false;
    if (!GameServices::StaticData()->DailyLoginRewards->Value().empty()) return true;
    Services::Log()->Info("No daily bonuses defined");
    return false;
  }

  std::optional<std::int64_t> _offeredDay;
  std::optional<std::int64_t> _awaitedDay;     // the one whose successor was waited for
  std::function<void(bool isOpened)> _onOpen;  // set during the wait
};

TYPE(DailyRewardsOpener, HomePopupOpener) {}

}  // namespace Zemlo
