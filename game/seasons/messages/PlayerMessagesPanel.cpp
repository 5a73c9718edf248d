/*
 * Connects the inbox screens to `SocialInfoController`, which each class looks up when needed and
 * can do without. At the start, the opener asks for a letter's id and queues the panel with it,
 * and the panel's `Setup` passes the id on to the list. While enabled, the panel also listens for
 * claimed rewards and the badge for changes of its data.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/seasons/messages/SocialInfoController.h"
#include "game/seasons/messages/SocialNewsContainer.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/contracts/configs/PlayerMessagesPanelConfig.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"
#include "parts/core/controller/PartsContainer.h"

// The inbox's panel, the badge on its icon, and the opener that shows urgent letters at the start.

namespace Zemlo {

class PlayerMessagesPanel : public HomePopup {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    HomePopup::Setup(config, tabIndex);
    const auto* own = dynamic_cast<const PlayerMessagesPanelConfig*>(config.get());
    // A config of another class opens the inbox without a chosen letter. The list may still be
    // inactive here, in which case it keeps the id until it is enabled.
    if (own != nullptr) _container->ShowMessage(own->MessageId);
  }
  // Updates the letters already listed and does not rebuild the list, so new mail does not appear
  // through this call.
  void RequestRefreshedData() override { _container->RefreshLetters(); }

 protected:
  void OnEnable() override {
    auto* controller = PartsContainer::Get<SocialInfoController>();
    if (controller != nullptr) {
      controller->ShowClaimedRewards.Subscribe(this, &PlayerMessagesPanel::OnRewardsClaimed);
    }
  }
  void OnDisable() override {
    auto* controller = PartsContainer::Get<SocialInfoController>();
    // Looked up afresh, because the controller may be gone by now. The base class is called either
    // way.
    if (controller != nullptr) {
      controller->ShowClaimedRewards.Unsubscribe(this, &PlayerMessagesPanel::OnRewardsClaimed);
    }
    HomePopup::OnDisable();
  }

 private:
  friend struct PlayerMessagesPanelType;

  void OnRewardsClaimed(ClaimedMessageRewards& rewards) {
    // The position is optional in a claim. Without one, nothing is released here.
    if (rewards.Position) HeldRewards(rewards.Answer).Release(rewards.Position);
  }

  Ref<SocialNewsContainer> _container;
};

TYPE(PlayerMessagesPanel, HomePopup) {
  Field("_container", &PlayerMessagesPanel::_container);
}

class PersonalMessagePopupOpener : public HomePopupOpener {
 public:
  // Calls `onOpen` exactly once, with true only if there was a letter and the panel was queued.
  // The `&&` keeps an empty inbox from queuing a panel. `onClose` travels inside the config and is
  // not called here if nothing opens.
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    const auto* controller = PartsContainer::Get<SocialInfoController>();
    const std::int64_t message = controller == nullptr ? 0 : controller->GetFirstMessageToShowOnStart();
    onOpen(message != 0 &&
           PanelsManager::EnqueueHomePopup(PanelType::PlayerMessagesPopup,
                                           std::make_shared<PlayerMessagesPanelConfig>(message, onClose)));
  }
};

TYPE(PersonalMessagePopupOpener, HomePopupOpener) {}

// Marks unread messages and rewards that expire soon, or else counts the rewards to claim.
class PersonalMessagesBadge : public Component {
  friend struct PersonalMessagesBadgeType;
  // `_state` receives these as the numbers 0, 1 and 2, so a new order would change what each state
  // selects.
  enum State { Hidden, Attention, Count };

  void OnEnable() override {
    auto* controller = PartsContainer::Get<SocialInfoController>();
    if (controller == nullptr) return;
    // The event is raised only when the data changes, so the current value must be fetched once on
    // enabling.
    Refresh(controller->PersonalMessagesBadge());
    controller->PersonalMessagesBadgeChanged.Subscribe(this, &PersonalMessagesBadge::Refresh);
  }
  void OnDisable() override {
    auto* controller = PartsContainer::Get<SocialInfoController>();
    if (controller != nullptr) {
      controller->PersonalMessagesBadgeChanged.Unsubscribe(this, &PersonalMessagesBadge::Refresh);
    }
  }
  void Refresh(const PersonalMessagesBadgeData& badge) {
    _number->SetText(badge.BadgeCount);
    // The mark outranks the number: 3 rewards with an unread letter give `Attention`, 3 with no
    // mark give `Count`, and 0 with no mark give `Hidden`.
    _state = badge.ShowExclamationMark ? Attention : badge.BadgeCount < 1 ? Hidden : Count;
  }

  NumberMultiSwitchProperty _state;
  Ref<TextSetter> _number;
};

TYPE(PersonalMessagesBadge, Component) {
  Field("_state", &PersonalMessagesBadge::_state);
  Field("_number", &PersonalMessagesBadge::_number);
}

}  // namespace Zemlo
