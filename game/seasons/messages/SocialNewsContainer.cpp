/*
 * Builds the list of letters and brings a wanted one into view. A request that arrives while the
 * list is inactive waits in `_messageId` until `OnEnable`, and an active list is rebuilt at once.
 * The rebuild notes the wanted slot in `_slotToShow`, and a sequence then scrolls to it.
 */
#include "game/seasons/messages/SocialNewsContainer.h"

#include "engine/controls/ScrollView.h"
#include "framework/core/engine/ScrollRectExtensions.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/seasons/messages/SocialInfoController.h"
#include "game/seasons/messages/SocialNewsSlot.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

TYPE(SocialNewsContainer, Component) {
  Field("_slots", &SocialNewsContainer::_slots).ListOf<SocialNewsSlot>();
  Field("_scrollRect", &SocialNewsContainer::_scrollRect);
}

void SocialNewsContainer::ShowMessage(std::int64_t messageId) {
  if (messageId == 0 || messageId == _messageId) return;
  if (Host().IsActiveInHierarchy()) {
    RefreshData(messageId);
  } else {
    _messageId = messageId;
  }
}

void SocialNewsContainer::RefreshLetters() {
  for (const auto& slot : _slots->SpawnedSlots()) {
    if (auto* letter = dynamic_cast<SocialNewsSlot*>(slot.Get())) letter->Refresh();
  }
}

void SocialNewsContainer::OnEnable() {
  // Takes the waiting id and clears it in one step, so the same letter is not opened again the
  // next time the list is shown.
  RefreshData(std::exchange(_messageId, 0));
}

void SocialNewsContainer::RefreshData(std::int64_t showMessageId) {
  const auto* controller = PartsContainer::Get<SocialInfoController>();
  const auto news = controller == nullptr ? SocialInfoController::News() : controller->GetNews();
  // Forgets the slot of an earlier build, which may now hold another letter. If the wanted id is
  // not in the news, this stays null and nothing scrolls.
  _slotToShow = nullptr;
  _slots->RebuildSlots<SocialNewsSlot>(news, [&](SocialNewsSlot& slot, const auto& message) {
    const bool isWanted = showMessageId != 0 && message->GetId() == showMessageId;
    if (isWanted) _slotToShow = &slot;
    slot.Setup(message, isWanted);
  });
  if (_slotToShow) StartSequence(ScrollToSlot());
}

// The list has its new layout one frame later.
Sequence SocialNewsContainer::ScrollToSlot() {
  co_await WaitForFrames(1);
  // Tested again, since another rebuild during the waiting frame may have cleared it.
  if (_slotToShow) {
    _scrollRect->SetVerticalPosition(ScrollRectExtensions::GetVerticalTop(*_scrollRect, _slotToShow->Host()));
  }
}

}  // namespace Zemlo
