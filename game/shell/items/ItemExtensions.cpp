/*
 * Fills the add-ons that decorate an item view from the config of the item shown. The flag,
 * duplicate, taken and capped add-ons cast the config to the kind they understand and write the
 * negative state when it is another kind, so that a reused view does not keep the marks of its
 * previous item. Names go from the config to a text tag in ItemNameTag, and from there to a label
 * or a tooltip. The tooltip add-on only stores the tag in Setup and reads it later, when its
 * handler runs.
 */
#include "game/shell/items/ItemExtensions.h"

#include <algorithm>

#include "engine/math/Saturated.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/FindService.h"
#include "framework/ui/text/ILocalization.h"
#include "game/config/items/StaticItem.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/shell/items/ItemSlot.h"
#include "game/shell/items/LevelSpan.h"
#include "parts/view/tooltips/TooltipsManager.h"

namespace Zemlo {

TYPE(ItemAnimatorExtension, ItemExtension) {
  Field("_animator", &ItemAnimatorExtension::_animator);
}
TYPE(ItemFlagExtension, ItemExtension) {
  Field("_switch", &ItemFlagExtension::_switch).Optional();
}
TYPE(ItemIsNewExtension, ItemFlagExtension) {}
TYPE(ItemIsLegendaryExtension, ItemFlagExtension) {}
TYPE(ItemIsDuplicateExtension, ItemExtension) {
  Field("_duplicateSwitch", &ItemIsDuplicateExtension::_duplicateSwitch);
}
TYPE(ItemIsTakenExtension, ItemExtension) {
  Field("_takenSwitch", &ItemIsTakenExtension::_takenSwitch);
}
TYPE(CappedAmountItemExtension, ItemExtension) {
  Field("_isCapped", &CappedAmountItemExtension::_isCapped);
  Field("_uncappedAmount", &CappedAmountItemExtension::_uncappedAmount).Optional();
}
TYPE(ItemIsLevelUpExtension, ItemExtension) {
  Field("_levelUpSwitch", &ItemIsLevelUpExtension::_levelUpSwitch);
  Field("_levelUpText", &ItemIsLevelUpExtension::_levelUpText);
}
TYPE(ItemNameExtension, ItemExtension) {
  Field("_name", &ItemNameExtension::_name);
}
TYPE(ItemTooltipExtension, ItemExtension) {
  Field("_customSpawnPosition", &ItemTooltipExtension::_customSpawnPosition).Optional();
  Handler("ShowTooltip", &ItemTooltipExtension::ShowTooltip);
}

void ItemFlagExtension::Show(const std::string& parameter, bool isOn) {
  // The lookup is repeated with each call until it finds an animator, which is then kept. Without
  // one, only the switch shows the flag.
  if (!_animator) _animator = Host().GetComponent<ItemAnimatorExtension>();
  if (_animator && _animator->Animator() != nullptr) _animator->Animator()->SetBool(parameter, isOn);
  SetStateSafe(_switch, isOn);
}

void ItemIsNewExtension::Setup(IItemConfig& config) {
  const auto* item = dynamic_cast<const ItemConfig*>(&config);
  Show("isNew", item != nullptr && IsNewItem(*item));
}
bool ItemIsNewExtension::IsNewItem(const ItemConfig& config) const {
  const Gameplay* gameplay = GameServices::Game();
  // Duplicates are ruled out before the inventory is asked, and without a running game nothing
  // counts as new.
  return gameplay != nullptr && !config.Duplicate && gameplay->PlayerInventory->IsItNewItem(config.Id);
}

void ItemIsLegendaryExtension::Setup(IItemConfig& config) {
  constexpr std::int32_t HighestUsualQuality = 3;
  const auto item = FindStaticItem(config);
  // Quality 3 is still usual and 4 is the first that counts. A config without a definition is
  // never legendary.
  Show("isLegendary", item && item->Quality > HighestUsualQuality);
}

void ItemIsDuplicateExtension::Setup(IItemConfig& config) {
  const auto* reward = dynamic_cast<const Config*>(&config);
  _duplicateSwitch->SetState(reward != nullptr && reward->Duplicate);
}

void ItemIsTakenExtension::Setup(IItemConfig& config) {
  const auto* reward = dynamic_cast<const Config*>(&config);
  _takenSwitch->SetState(reward != nullptr && reward->IsTaken);
}

void CappedAmountItemExtension::Setup(IItemConfig& config) {
  const auto* capped = dynamic_cast<const ICanBeCapped*>(&config);
  // A config that cannot be capped is treated like one whose cap did not apply: the switch goes
  // off and the text, if there is one, is set to 0.
  const auto uncapped = capped == nullptr ? std::nullopt : capped->UncappedAmount;
  _isCapped = uncapped.has_value();
  if (_uncappedAmount) _uncappedAmount->SetText(uncapped.value_or(0));
}

void ItemIsLevelUpExtension::Setup(IItemConfig& config) {
  if (const auto* points = dynamic_cast<const XpConfig*>(&config)) {
    // A negative span is raised to 0 before the cast, which would otherwise turn it into a huge
    // unsigned number. Show accepts 0.
    Show(points->Amount, static_cast<std::uint64_t>(std::max<std::int64_t>(LevelSpan(), 0)));
  } else if (const auto* percentage = dynamic_cast<const XpPercentConfig*>(&config)) {
    // A level is 100 percent, so 200 counts as two levels. Negative values become 0 before the
    // conversion to unsigned.
    Show(static_cast<std::uint64_t>(Saturated(std::max(percentage->Percent(), 0.f))), 100);
  }
}
// With 300 points and 100 to a level, the text is 3 and the switch goes on. With 250 the text is
// 2, but the remainder of 50 keeps the switch off. A `level` of 0 gives no levels, and the test of
// `levels` then also prevents the division by zero in the remainder.
void ItemIsLevelUpExtension::Show(std::uint64_t amount, std::uint64_t level) {
  const std::uint64_t levels = level == 0 ? 0 : amount / level;
  _levelUpSwitch->SetState(levels > 0 && amount % level == 0);
  _levelUpText->SetText(levels);
}

std::string ItemNameTag(const IItemConfig& config) {
  if (dynamic_cast<const EnergyConfig*>(&config) != nullptr) return "T_ENERGY";
  if (dynamic_cast<const GemConfig*>(&config) != nullptr) return "T_GEMS";
  const auto item = FindStaticItem(config);
  // A NameTag of 0 means that the item has no name, which callers recognise by the empty result.
  return item && item->NameTag != 0 ? ClientStringsExt::GetTag(item->NameTag) : "";
}

void ItemNameExtension::Setup(IItemConfig& config) {
  auto* localization = FindService<ILocalization>();
  const auto item = FindStaticItem(config);
  // A definition is required here, so a config without one stays blank even where ItemNameTag
  // knows a tag for it. The tooltip has no such condition.
  const std::string tag = item && item->Type != ItemType::Card ? ItemNameTag(config) : "";
  std::string name = localization == nullptr || tag.empty() ? "" : localization->Translate(tag);
  // Without a line break, find returns npos and the minimum is the full length, so nothing is cut.
  // The colon is removed after the cut because it may end the first line: "Sword:\nSharp" becomes
  // "Sword:" and then "Sword".
  name.resize(std::min(name.find('\n'), name.size()));
  if (name.ends_with(':')) name.pop_back();
  _name->SetText(name);
}

void ItemTooltipExtension::Setup(IItemConfig& config) {
  _nameTag = ItemNameTag(config);
}
void ItemTooltipExtension::ShowTooltip() {
  const auto* tooltips = FindService<TooltipsManager>();
  // An item without a name opens no tooltip.
  if (tooltips == nullptr || _nameTag.empty()) return;
  const SceneObject& place = _customSpawnPosition ? *_customSpawnPosition : Host();
  tooltips->TextTooltipOpener()->OpenTooltipAtCurrentPanel(place.Rect().WorldPosition(), _nameTag);
}

}  // namespace Zemlo
