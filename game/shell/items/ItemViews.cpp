/*
 * Fills reward views from their configs. IsValid tells by dynamic_cast whether a view fits a
 * config, and Setup casts again to read it, so Setup may run only on a config that IsValid
 * accepts. Each Setup here writes its texts and images first and hands the config to
 * SetupExtensions last.
 */
#include "game/shell/items/ItemViews.h"

#include "framework/assets/views/AssetImage.h"
#include "framework/core/FindService.h"
#include "framework/ui/text/ILocalization.h"
#include "game/shell/items/LevelSpan.h"
#include "parts/core/contracts/IFeatureIcons.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

TYPE(AmountItem, ItemBase) {
  Field("_amount", &AmountItem::_amount);
}
// ResourceItem is a template and is not registered itself, so these types name AmountItem, which
// registers _amount, as their base.
TYPE(AttackPointsItem, AmountItem) {}
TYPE(EnergyItem, AmountItem) {}
TYPE(GemItem, AmountItem) {}
TYPE(SeasonPointsItem, AmountItem) {}
TYPE(SoftCurrencyItem, AmountItem) {}
TYPE(XpItem, AmountItem) {}
TYPE(IconSlot, AmountItem) {
  Field("_image", &IconSlot::_image);
}
TYPE(FeatureRewardItem, ItemBase) {
  Field("_name", &FeatureRewardItem::_name);
  Field("_icon", &FeatureRewardItem::_icon);
  Field("_noIcon", &FeatureRewardItem::_noIcon).Optional();
}

bool XpItem::IsValid(const IItemConfig& config) const {
  return dynamic_cast<const XpConfig*>(&config) != nullptr || dynamic_cast<const XpPercentConfig*>(&config) != nullptr;
}
void XpItem::Setup(IItemConfig& config) {
  if (const auto* points = dynamic_cast<const XpConfig*>(&config)) {
    _amount->SetText(points->Amount);
  } else {
    // With a level that runs from 1000 to 1800 points, 25 percent shows as 200. If the level's
    // limits are not known, the span is 0 and so is the amount.
    _amount->SetText(ExperienceOf(dynamic_cast<const XpPercentConfig&>(config).Percent()));
  }
  SetupExtensions(config);
}

bool IconSlot::IsValid(const IItemConfig& config) const {
  return dynamic_cast<const IconConfig*>(&config) != nullptr;
}
void IconSlot::Setup(IItemConfig& config) {
  const auto& icon = dynamic_cast<const IconConfig&>(config);
  // An AssetId of 0 means no picture. Clearing keeps the picture of an earlier Setup from staying.
  icon.AssetId == 0 ? _image->Clear() : _image->LoadAssetAsync(icon.AssetId);
  _amount->SetText(icon.Amount);
  SetupExtensions(config);
}

bool FeatureRewardItem::IsValid(const IItemConfig& config) const {
  return dynamic_cast<const FeatureRewardConfig*>(&config) != nullptr;
}
void FeatureRewardItem::Setup(IItemConfig& config) {
  const std::string& name = dynamic_cast<const FeatureRewardConfig&>(config).Name;
  std::string title;
  auto* texts = FindService<ILocalization>();
  const bool hasTitle = texts != nullptr && texts->TryTranslate(title, "FEATURE_" + name, {});
  // The raw name is shown if there is no localization service or no text for "FEATURE_" plus the
  // name.
  _name->SetText(hasTitle ? title : name);
  const auto* icons = PartsContainer::Get<IFeatureIcons>();
  const std::uint64_t icon = icons == nullptr ? 0 : icons->GetFeatureIconId(name);
  icon == 0 ? _icon->Clear() : _icon->LoadAssetAsync(icon);
  if (_noIcon) _noIcon->SetActive(icon == 0);
  SetupExtensions(config);
}

}  // namespace Zemlo
