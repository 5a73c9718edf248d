/*
 * Maps the short column names of owned items and item definitions to fields, and derives assets,
 * icons, quality names and bonus types from a definition.
 */
#include "game/config/items/StaticItem.h"

#include <array>

#include "framework/data/BoolConverter.h"
#include "game/config/items/Item.h"

namespace Zemlo {

// An item type that isn't listed here is read as None. PlayerGender has no such fallback.
ENUM(ItemType, None, Boost, Card, ChestKey, Energy, Gems, Xp, Skin, Frame, LotteryPoints, JokerCard, PredefinedItem,
     CookingRecipe)
    .UnknownIsZero();
ENUM(PlayerGender, Male, Female);

// The default name, ItemType, would clash with the enum.
TYPE_AS(ItemTable, Item, Bridge) {
  Member("id", &Item::Id);
  Member("c", &Item::Amount);
}

TYPE(StaticItem, Bridge) {
  Member("c1", &StaticItem::Color1);
  Member("c2", &StaticItem::Color2);
  Member("fm", &StaticItem::AssetMaleId);
  Member("ff", &StaticItem::AssetFemaleId);
  Member("fb", &StaticItem::EffectId);
  Member("fi", &StaticItem::MaleIconId);
  Member("ffi", &StaticItem::FemaleIconId);
  Member("q", &StaticItem::Quality);
  Member("t", &StaticItem::Type);
  Member("eskin", &StaticItem::AdditionalSkin);
  Member("bon_att", &StaticItem::AttackBonus);
  Member("bon_gift", &StaticItem::GiftBonus);
  Member("bon_xp", &StaticItem::XpBonus);
  Member("dur", &StaticItem::BonusDuration);
  Member("he", &StaticItem::HideEars).Read<BoolConverter>();
  Member("sg", &StaticItem::SkinGroup);
  Member("cn", &StaticItem::NameTag);
  Member("skin", &StaticItem::Skin);
}

std::uint64_t StaticItem::GetAsset(PlayerGender gender) const {
  // Unlike the icon below, a missing female asset is not replaced: the result is then 0.
  return gender == PlayerGender::Female ? AssetFemaleId : AssetMaleId;
}
std::uint64_t StaticItem::GetIconAsset(PlayerGender gender) const {
  return gender == PlayerGender::Female && FemaleIconId != 0 ? FemaleIconId : MaleIconId;
}

std::string_view StaticItem::GetFormattedQuality() const {
  constexpr std::array<std::string_view, 5> names = {"", "Common", "Uncommon", "Rare", "Epic"};
  // Quality 3 gives "Rare", while 0, negative values and 5 or more give an empty text.
  return Quality > 0 && Quality < std::ssize(names) ? names[static_cast<std::size_t>(Quality)] : std::string_view();
}

std::int32_t StaticItem::GetBonusType() const {
  // The first positive bonus decides, so an item with both attack and experience bonuses reports
  // 1.
  if (AttackBonus > 0) return 1;
  if (GiftBonus > 0) return 2;
  return XpBonus > 0 ? 3 : 0;
}

}  // namespace Zemlo
