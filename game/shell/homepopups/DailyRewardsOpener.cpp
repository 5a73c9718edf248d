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
    const bool isOpened =
        IsRewardWaiting() &&
        PanelsManager::EnqueuePopup(PanelType::DailyRewards, std::make_shared<HomePopup::Config>(onClose));
    if (isOpened) _offeredDay = Today();
    onOpen(isOpened);
  }

 protected:
  void OnEnable() override { _offeredDay = {}; }

 private:
  // The end of the player's day.
  static std::int64_t Today() { return Live().Player->DailyReloadTimestamp.Value(); }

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
};

TYPE(DailyRewardsOpener, HomePopupOpener) {}

}  // namespace Zemlo
