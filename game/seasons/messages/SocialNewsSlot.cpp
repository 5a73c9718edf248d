/*
 * Shows one letter of the inbox with its parts, rewards and badge, and lets the player open it and
 * claim from it. `Setup` resets the slot for a message and fills it, after which `Refresh` updates
 * only the badge and the rewards. Opening goes through `ToggleOpened`, which marks the message as
 * read and starts a fade that `Update` carries on. A claim runs through the controller and ends in
 * another `Refresh`.
 */
#include "game/seasons/messages/SocialNewsSlot.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "game/flow/GameServices.h"
#include "game/seasons/messages/MessageParts.h"
#include "game/seasons/messages/SocialInfoController.h"
#include "game/shell/items/ItemSpawner.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

TYPE(SocialNewsSlot, Component) {
  Field("_messageTypes", &SocialNewsSlot::_messageTypes);
  Field("_isOpened", &SocialNewsSlot::_isOpened);
  Field("_slots", &SocialNewsSlot::_slots);
  Field("_title", &SocialNewsSlot::_title);
  Field("_time", &SocialNewsSlot::_time);
  Field("_rewards", &SocialNewsSlot::_rewards).ListOf<ItemSpawner>();
  Field("_rewardsSwitch", &SocialNewsSlot::_rewardsSwitch);
  Field("_claimed", &SocialNewsSlot::_claimed);
  Field("_mainGraphic", &SocialNewsSlot::_mainGraphic);
  Field("_hasGraphic", &SocialNewsSlot::_hasGraphic);
  Field("_badge", &SocialNewsSlot::_badge);
  Field("_contentCanvasGroup", &SocialNewsSlot::_contentCanvasGroup);
  Field("_contentAnimationDuration", &SocialNewsSlot::_contentAnimationDuration);
  Handler("ToggleOpened", &SocialNewsSlot::ToggleOpened);
  Handler("ClaimReward", &SocialNewsSlot::ClaimReward);
}

// Slots may be set up again for another message, so the state of the previous one is reset first.
// A null message gives an empty slot.
void SocialNewsSlot::Setup(std::shared_ptr<IPlayerMessage> message, bool isOpened) {
  _message = std::move(message);
  _isOpened = false;
  _isAnimating = false;
  _contentCanvasGroup->SetAlpha(0);
  _title->SetText(_message ? _message->GetTitle() : "");
  _time->SetText(TimeFormatter::TimeTillNow(_message ? _message->GetTimestamp() : 0, GameServices::Localization(),
                                            GameServices::GetCurrentTimestamp));
  ShowParts();
  Refresh();
  const std::uint64_t header = _message ? _message->GetHeaderAssetId() : 0;
  // Header id 0 means no picture. The switch is set in both cases, so a reused slot does not keep
  // the earlier setting.
  _hasGraphic = header != 0;
  if (header != 0) _mainGraphic->Setup(header, {});
  // Takes the same path as a tap, so the letter fades in and counts as read. `_isOpened` must be
  // false by now, because the call flips it.
  if (isOpened) ToggleOpened();
}

void SocialNewsSlot::ShowParts() {
  const auto* controller = PartsContainer::Get<SocialInfoController>();
  const auto parts = _message && controller != nullptr
                         ? controller->MessageFormatter().FormatMessage(_message->GetMessage())
                         : std::vector<MessageConfigPtr>();
  // Picks the first view that accepts the part, so a more general view belongs after a special
  // one. Null means that no view fits.
  const auto templateOf = [&](int index) {
    const MessageConfig& part = *parts[static_cast<std::size_t>(index)];
    const auto found = std::ranges::find_if(
        _messageTypes, [&](const Ref<MessagePart>& view) { return view && view->CanHandle(part); });
    return found == _messageTypes.end() ? nullptr : found->Get();
  };
  // The callbacks refer to the local `parts`, so they must not be kept beyond this call.
  _slots->RebuildSlots<MessagePart>(
      static_cast<int>(parts.size()),
      [&](MessagePart& view, int index) { view.Setup(parts[static_cast<std::size_t>(index)], {}); }, templateOf);
}

void SocialNewsSlot::Refresh() {
  RefreshBadge();
  RefreshRewards();
}

void SocialNewsSlot::RefreshBadge() {
  const auto* controller = PartsContainer::Get<SocialInfoController>();
  // Without a message the id is 0, for which the controller answers false.
  _badge = controller != nullptr && controller->ShowMessageExclamationMark(_message ? _message->GetId() : 0);
}

void SocialNewsSlot::RefreshRewards() {
  const ItemConfigs rewards = _message ? _message->GetRewards() : ItemConfigs();
  _rewards->RebuildSlots<ItemSpawner>(rewards, [](ItemSpawner& slot, const auto& reward) { slot.Setup(reward); });
  _rewardsSwitch = !rewards.empty();
  // An empty slot counts as claimed.
  _claimed = !_message || _message->IsTaken();
}

void SocialNewsSlot::CheckRead() {
  auto* controller = PartsContainer::Get<SocialInfoController>();
  // `ToggleOpened` calls this for closing too, where nothing is to be marked.
  if (!_isOpened || !_message || controller == nullptr) return;
  controller->MarkMessageAsRead(_message->GetId());
  RefreshBadge();
}

void SocialNewsSlot::ToggleOpened() {
  _isOpened = !_isOpened;
  // Only opening fades. On closing, the content goes to alpha 0 at once and `Update` has nothing
  // to do.
  _isAnimating = _isOpened;
  _animationElapsedTime = 0;
  _contentCanvasGroup->SetAlpha(0);
  CheckRead();
}

void SocialNewsSlot::Update() {
  if (!_isAnimating) return;
  _animationElapsedTime += Time::DeltaTime();
  // With a duration of 0.5, an elapsed 0.125 gives alpha 0.25. At 0.6 the share of 1.2 is cut to
  // 1, which also ends the animation.
  const float share = std::clamp(_animationElapsedTime / _contentAnimationDuration, 0.f, 1.f);
  _contentCanvasGroup->SetAlpha(share);
  _isAnimating = share < 1;
}

void SocialNewsSlot::ClaimReward() {
  auto* controller = PartsContainer::Get<SocialInfoController>();
  if (!_message || _message->GetId() <= 0 || !_message->HasRewardToClaim() || controller == nullptr) return;
  // The slot may show another letter by the time the answer comes. Holding the message keeps it
  // alive, so the comparison cannot confuse it with a new one at the same address.
  const auto refresh = [this, claimed = _message] {
    if (_message == claimed) Refresh();  // otherwise the list has been rebuilt
  };
  const auto claim = controller->ClaimMessageRewards(_message->GetId(), _rewards->Host().Rect().WorldPosition());
  // Shows the reward as claimed while the request is under way. It is set before the callbacks are
  // attached, so it cannot overwrite their result. After a failure, `Refresh` goes back to what
  // the message itself says.
  _claimed = true;
  claim.Then(this, refresh).Catch(this, refresh);
}

}  // namespace Zemlo
