#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/lists/slots/ITemplateComparison.h"
#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "parts/core/gifts/Gift.h"

namespace Engine {
class Label;
}
namespace Halvik {
class GenericTimerBehaviour;
}

namespace Zemlo {

class GiftSlotExtension;

// Decides which awards a slot template is for.
class AwardSlotTypeValidation : public Component {
 public:
  virtual bool IsValid(const Award* award) const = 0;
};

class GiftSlotTypeValidation : public AwardSlotTypeValidation {
 public:
  bool IsValid(const Award* award) const override;
  bool IsSame(const GiftSlotTypeValidation* other) const { return other != nullptr && other->_giftType == _giftType; }

 private:
  friend struct GiftSlotTypeValidationType;

  std::vector<GiftGroup> _giftType;
};

class MessageSlotTypeValidation : public AwardSlotTypeValidation {
 public:
  bool IsValid(const Award* award) const override;
  bool IsSame(const MessageSlotTypeValidation* other) const { return other != nullptr; }
};

// A row of the gift list.
class AwardSlot : public Component {
 public:
  virtual void Setup(const std::shared_ptr<Award>& award) = 0;
  bool IsValid(const Award* award) const { return _typeValidation->IsValid(award); }
  const AwardSlotTypeValidation& TypeValidation() const { return *_typeValidation; }

 private:
  friend struct AwardSlotType;

  Ref<AwardSlotTypeValidation> _typeValidation;
};

// A gift, or a notice of a loss. Its extensions show what is particular to its kind.
class GiftSlot : public AwardSlot {
 public:
  static constexpr std::int64_t DAY_IN_SECONDS = 86400;

  void Setup(const std::shared_ptr<Award>& award) override;

 protected:
  void Update() override;

 private:
  friend struct GiftSlotType;

  void SetupTimer(std::int64_t secondsLeft, std::int64_t endTimestamp);
  void ShowSendTime();

  Ref<Label> _sendTime;
  BoolMultiSwitchProperty _willExpireSoon;
  Ref<GenericTimerBehaviour> _timeLeft;
  std::vector<Ref<GiftSlotExtension>> _extensions;

  std::int64_t _grantedTs = 0;
  float _timeUpdateDelay = 0;
};

// Lets a rebuilt list keep the slots that already have the right template.
class GiftSlotComparison : public Component, public ITemplateComparison {
 public:
  bool AreEqual(const Component* spawnedObj, const Component* slotTemplate) const override;
};

// Combines the comparisons on another object: one for each class of slots.
class AwardSlotsComparison : public Component, public ITemplateComparison {
 public:
  bool AreEqual(const Component* spawnedObj, const Component* slotTemplate) const override;

 private:
  friend struct AwardSlotsComparisonType;

  Ref<SceneObject> _comparisionContent;
  mutable std::vector<ITemplateComparison*> _comparisons;  // found on first use
};

// The gift list. Each award gets the first template that accepts it.
class GiftsSlots : public SlotsWithDifferentTemplates {
 public:
  using Awards = std::vector<std::shared_ptr<Award>>;

  void Setup(const Awards& awards);

 private:
  friend struct GiftsSlotsType;

  AwardSlot* TemplateFor(const Award* award) const;

  Ref<AwardSlot> _default;
  std::vector<Ref<AwardSlot>> _templates;
};

}  // namespace Zemlo
