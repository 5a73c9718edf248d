/*
 * Builds the gift list by matching each award with a slot template, and keeps each gift's row up
 * to date. GiftsSlots asks the templates in turn whether their validation accepts the award, and
 * the chosen kind of slot is then set up with it. The comparison classes answer whether an
 * existing slot came from an equivalent template. A GiftSlot fills its own texts and timer, then
 * passes the gift on to its extensions.
 */
#include "game/home/gifts/slots/GiftSlot.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/home/gifts/slots/GiftSlotExtension.h"
#include "game/model/player/PlayerMessages.h"

namespace Zemlo {

TYPE(AwardSlotTypeValidation, Component) {}
TYPE(GiftSlotTypeValidation, AwardSlotTypeValidation) {
  Field("_giftType", &GiftSlotTypeValidation::_giftType);
}
TYPE(MessageSlotTypeValidation, AwardSlotTypeValidation) {}
TYPE(AwardSlot, Component) {
  Field("_typeValidation", &AwardSlot::_typeValidation);
}
TYPE(GiftSlot, AwardSlot) {
  Field("_sendTime", &GiftSlot::_sendTime);
  Field("_willExpireSoon", &GiftSlot::_willExpireSoon);
  Field("_timeLeft", &GiftSlot::_timeLeft).Optional();
  Field("_extensions", &GiftSlot::_extensions);
}
TYPE(GiftSlotComparison, Component) {}
TYPE(AwardSlotsComparison, Component) {
  Field("_comparisionContent", &AwardSlotsComparison::_comparisionContent);
}
TYPE(GiftsSlots, SlotsWithDifferentTemplates) {
  Field("_default", &GiftsSlots::_default);
  Field("_templates", &GiftsSlots::_templates);
}

bool GiftSlotTypeValidation::IsValid(const Award* award) const {
  const auto* gift = dynamic_cast<const Gift*>(award);
  // One template can serve several groups. With an empty list it accepts no gift.
  return gift != nullptr && std::ranges::find(_giftType, gift->GetGroup()) != _giftType.end();
}

bool MessageSlotTypeValidation::IsValid(const Award* award) const {
  return dynamic_cast<const PlayerMessage*>(award) != nullptr;
}

void GiftSlot::Setup(const std::shared_ptr<Award>& award) {
  const auto gift = std::dynamic_pointer_cast<Gift>(award);
  // Null, or an award that isn't a gift, hides the slot and leaves its extensions untouched.
  if (!gift) {
    _grantedTs = 0;
    Host().SetActive(false);
    return;
  }
  // Must be set before ShowSendTime, which reads it here and again from Update.
  _grantedTs = gift->Timestamp;
  const std::int64_t secondsLeft = gift->SecondsToExpire(GameServices::GetCurrentTimestamp());
  _willExpireSoon = secondsLeft < DAY_IN_SECONDS;
  SetupTimer(secondsLeft, gift->EndTimestamp());
  ShowSendTime();
  for (const Ref<GiftSlotExtension>& extension : _extensions) {
    if (extension) extension->Setup(gift);
  }
}

void GiftSlot::SetupTimer(std::int64_t secondsLeft, std::int64_t endTimestamp) {
  if (!_timeLeft) return;
  _timeLeft->StopAndHideTimer();  // the slot may have shown another gift
  // Only 1 to 86399 seconds get a timer. At 86400 the gift has a full day left, and at 0 there is
  // nothing to count down.
  if (secondsLeft < 1 || secondsLeft >= DAY_IN_SECONDS) return;
  // When the time runs out the row hides itself, without waiting for the list to be rebuilt.
  _timeLeft->SetTimer(GameServices::GetCurrentTimestamp, endTimestamp,
                      WhileAlive(this, [this] { Host().SetActive(false); }));
}

void GiftSlot::ShowSendTime() {
  _sendTime->SetText(
      TimeFormatter::TimeTillNow(_grantedTs, GameServices::Localization(), GameServices::GetCurrentTimestamp));
}

void GiftSlot::Update() {
  // Unscaled time keeps the text current even if game time is slowed or paused. It is rewritten a
  // little less than once a second.
  _timeUpdateDelay += Time::UnscaledDeltaTime();
  if (_timeUpdateDelay <= 1) return;
  _timeUpdateDelay = 0;
  ShowSendTime();
}

bool GiftSlotComparison::AreEqual(const Component* spawnedObj, const Component* slotTemplate) const {
  const auto* spawned = dynamic_cast<const GiftSlot*>(spawnedObj);
  const auto* wanted = dynamic_cast<const GiftSlot*>(slotTemplate);
  if (spawned == nullptr || wanted == nullptr) return false;
  const auto* validation = dynamic_cast<const GiftSlotTypeValidation*>(&wanted->TypeValidation());
  // Slots match if their templates list the same groups in the same order. A template without a
  // gift validation never matches here.
  return validation != nullptr &&
         validation->IsSame(dynamic_cast<const GiftSlotTypeValidation*>(&spawned->TypeValidation()));
}

bool AwardSlotsComparison::AreEqual(const Component* spawnedObj, const Component* slotTemplate) const {
  // An empty result isn't remembered as such, so the search is repeated on the next call.
  if (_comparisons.empty()) _comparisons = _comparisionContent->GetComponents<ITemplateComparison>();
  return std::ranges::any_of(_comparisons,
                             [&](const ITemplateComparison* one) { return one->AreEqual(spawnedObj, slotTemplate); });
}

void GiftsSlots::Setup(const Awards& awards) {
  // Both lambdas refer to `awards` by reference, so they must not be kept beyond this call.
  RebuildSlots<AwardSlot>(
      static_cast<int>(awards.size()),
      [&](AwardSlot& slot, int index) { slot.Setup(awards[static_cast<std::size_t>(index)]); },
      [&](int index) { return TemplateFor(awards[static_cast<std::size_t>(index)].get()); });
}

AwardSlot* GiftsSlots::TemplateFor(const Award* award) const {
  const auto found =
      std::ranges::find_if(_templates, [&](const Ref<AwardSlot>& slot) { return slot && slot->IsValid(award); });
  // Order in `_templates` decides when several accept the award. Null entries are skipped, and
  // `_default` serves awards that none accepts.
  return (found == _templates.end() ? _default : *found).Get();
}

}  // namespace Zemlo
