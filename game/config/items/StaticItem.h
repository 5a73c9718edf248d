/*
 * Describes one item as plain public fields, which the table mapping fills, with accessors on top
 * that serve the item interfaces and choose by gender.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/ui/pickers/IItemsPickerDataProvider.h"
#include "game/config/items/ItemType.h"
#include "parts/core/contracts/StaticContracts.h"

namespace Zemlo {

// The definition of an ownable item. Asset and icon ids refer to graphic files.
class StaticItem : public IStaticItem, public IIdentifiable {
 public:
  Primitive<std::string> Color1;
  Primitive<std::string> Color2;
  std::uint64_t AssetMaleId = 0;
  std::uint64_t AssetFemaleId = 0;
  std::uint64_t EffectId = 0;
  std::uint64_t MaleIconId = 0;
  // When this is 0, GetIconAsset uses the male icon for both genders.
  std::uint64_t FemaleIconId = 0;
  std::int32_t Quality = 0;  // 0: owned by every player
  ItemType Type = ItemType::None;
  std::uint64_t AdditionalSkin = 0;
  float AttackBonus = 0;
  float GiftBonus = 0;
  float XpBonus = 0;
  std::int64_t BonusDuration = 0;
  bool HideEars = false;
  std::uint64_t SkinGroup = 0;
  std::int32_t NameTag = 0;
  std::uint64_t Skin = 0;

  // The key is set apart from the mapped columns, and GetId returns it.
  void SetKey(std::uint64_t key) { Key = key; }
  std::uint64_t GetId() const override { return Key; }

  // This interface knows no gender and gives the male icon; GetIconAsset makes the distinction.
  std::uint64_t IconAssetId() const override { return MaleIconId; }
  std::uint64_t GetAsset(PlayerGender gender) const;
  std::uint64_t GetIconAsset(PlayerGender gender) const;
  // The gender is ignored, so an item suits both.
  bool IsForGender(PlayerGender) const { return true; }

  std::int32_t GetNameTag() const override { return NameTag; }
  std::int32_t GetQuality() const override { return Quality; }
  std::string_view GetFormattedQuality() const;  // e.g. "Rare"
  std::int32_t GetBonusType() const;             // 0: none, 1: attack, 2: gifts, 3: experience
  bool IsCookingRecipe() const override { return Type == ItemType::CookingRecipe; }
};

}  // namespace Zemlo
