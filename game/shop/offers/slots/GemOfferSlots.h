#pragma once

#include <string>
#include <vector>

#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/flow/shop/Offer.h"

namespace Engine {
class Label;
}
namespace Halvik {
class GenericTimerBehaviour;
class TextSetter;
}  // namespace Halvik
namespace Parts {
class AssetImageLoader;
}

namespace Zemlo {

// The ribbon for offers of one type.
struct RibbonTextConfig {
  std::string OfferType;
  std::string RibbonTextTag;
};

// A pack of gems. A promotion also shows what the pack holds otherwise.
class GemsOfferSlot : public Component {
 public:
  void Setup(const std::shared_ptr<Logic::Offer>& offer);
  void RefreshPrice();
  void Buy();

  std::int32_t TemplateId() const { return _templateId; }

 private:
  friend struct GemsOfferSlotType;

  void ShowRibbon();

  BoolMultiSwitchProperty _isOfferReplaced;
  BoolMultiSwitchProperty _isAmountReplaced;
  BoolMultiSwitchProperty _ribbonActive;
  BoolMultiSwitchProperty _priceLoaded;
  Ref<TextSetter> _gemsAmount;
  Ref<TextSetter> _ribbon;
  Ref<TextSetter> _oldAmount;
  Ref<TextSetter> _amountDiff;
  Ref<Label> _price;
  Ref<AssetImageLoader> _image;
  Ref<AssetImageLoader> _foreground;
  Ref<GenericTimerBehaviour> _timer;
  std::vector<RibbonTextConfig> _ribbonTextConfigs;
  std::int32_t _templateId = 0;  // slots of different templates are not reused for each other

  std::shared_ptr<Logic::Offer> _offer;
};

struct OfferTemplateConfig {
  std::string OfferType;
  Ref<GemsOfferSlot> Template;
};

// The gem packs of the shop. An offer type can have a template of its own.
class GemOfferSlots : public SlotsWithDifferentTemplates {
 public:
  void Setup();

 private:
  friend struct GemOfferSlotsType;

  GemsOfferSlot* TemplateFor(const Logic::Offer& offer) const;

  Ref<GemsOfferSlot> _defaultTemplate;
  std::vector<OfferTemplateConfig> _customTemplateConfigs;
};

}  // namespace Zemlo
