/*
 * Reacts to the reward and the status of an opened link. A reward that may be shown is queued as a
 * popup, and then the reward, the status and the required level are cleared. A status that names a
 * known refusal raises an alert instead.
 */
#include "engine/base/Type.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Shows what a link has given the player, or says why it has given nothing.
class DeepLinkRewards : public ListeningTo<Component, DeepLinkReward, DeepLinkStatus> {
 public:
  void OnEvent(DeepLinkReward& reward) override {
    Root& root = *GameServices::Data();
    // A cleared status is empty.
    const bool isRefused = !root.DeepLinkStatus.Value().empty() && !root.DeepLinkStatus.IsCorrect();
    const Configs items = reward.Get();
    // Nothing is cleared on this path, so a reward held back by a tutorial stays in the model for
    // a later event.
    if (IsAnyTutorialActive() || isRefused || items.empty()) return;
    constexpr int Priority = -998;  // after the level-up panel, before the home popups
    PanelsManager::EnqueuePopup(PanelType::RewardsPopup,
                                std::make_shared<RewardsPopupConfig>(ItemConfigs(items.begin(), items.end()),
                                                                     ClientStringsExt::Translate("T_SPECIAL_GIFT"),
                                                                     nullptr, HeldRewards(reward)),
                                Priority);
    // Must follow the creation of the popup's config, which is built from the reward.
    reward.Clear();
    root.DeepLinkStatus.Clear();
    root.DeepLinkAvailableLevel.Clear();
  }

  void OnEvent(DeepLinkStatus& status) override {
    // At most one alert appears, and the first match wins. A status that fits none of the three
    // shows nothing.
    if (status.IsUsed()) {
      ErrorNotifier::ShowAlert("I_LINK_GIFT_ALREADY_RECEIVED");
    } else if (status.IsExpired()) {
      ErrorNotifier::ShowAlert("I_LINK_GIFT_EXPIRED");
    } else if (status.IsTooLowLevel()) {
      ErrorNotifier::ShowAlert("I_LINK_GIFT_TOO_LOW_LEVEL", Live().DeepLinkAvailableLevel.Value());
    }
  }
};

TYPE(DeepLinkRewards, Component) {}

}  // namespace Zemlo
