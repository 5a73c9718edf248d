/*
 * Shows the player's skins as slots and equips the one that is clicked. Refresh builds the slots
 * and marks the skin in use. A click goes from the slot, with its key, to ChangeSkin, which starts
 * the change and marks the item as seen. While a change is running, _loading makes further clicks
 * do nothing. OnEnable clears that flag, points the hero property at the player and records the
 * time of the visit in the local data.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/items/StaticSkins.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/heroes/SkinIdProperty.h"
#include "game/shell/heroes/SkinsLogic.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// A skin in the wardrobe.
class HeroSkinPreviewSlot : public Component {
 public:
  using OnSkinSelected = std::function<void(std::uint64_t skinId)>;

  void Setup(const StaticSkin* skin, bool isSelected, OnSkinSelected onSkinSelected) {
    // Without a skin the key is 0, and the id property, the item lookup and the callback then work
    // with that 0.
    _key = skin != nullptr ? skin->Key : 0;
    _isSelected = isSelected;
    if (_skinId) _skinId->SetValue(_key);
    _onSkinSelected = std::move(onSkinSelected);
    const auto item = StaticItemsExtensions::GetStaticItem(*GameServices::StaticData()->StaticItems, _key);
    // The icon is the male one whatever the player's gender. If the key has no static item, asset
    // 0 is passed on instead of the load being skipped.
    _icon->LoadAssetAsync(item ? item->GetIconAsset(PlayerGender::Male) : 0);
  }

 private:
  friend struct HeroSkinPreviewSlotType;

  void OnClicked() {
    if (_onSkinSelected) _onSkinSelected(_key);
  }

  Ref<SkinIdProperty> _skinId;
  BoolMultiSwitchProperty _isSelected;
  Ref<AssetImage> _icon;

  std::uint64_t _key = 0;
  OnSkinSelected _onSkinSelected;
};

TYPE(HeroSkinPreviewSlot, Component) {
  Field("_skinId", &HeroSkinPreviewSlot::_skinId).Optional();
  Field("_isSelected", &HeroSkinPreviewSlot::_isSelected);
  Field("_icon", &HeroSkinPreviewSlot::_icon);
  Handler("OnClicked", &HeroSkinPreviewSlot::OnClicked);
}

// The player's wardrobe.
class HeroSkinEditPanel : public RefreshedOn<GamePanel, Player, PlayerItems> {
 public:
  void RequestRefreshedData() override { Refresh(); }

 protected:
  void OnEnable() override;

 private:
  friend struct HeroSkinEditPanelType;

  void Refresh() override;
  void ChangeSkin(std::uint64_t id);

  Ref<Slots> _slots;
  BoolMultiSwitchProperty _loading;
  Ref<HeroIdProperty> _heroIdProperty;
};

TYPE(HeroSkinEditPanel, GamePanel) {
  Field("_slots", &HeroSkinEditPanel::_slots).ListOf<HeroSkinPreviewSlot>();
  Field("_loading", &HeroSkinEditPanel::_loading);
  Field("_heroIdProperty", &HeroSkinEditPanel::_heroIdProperty);
}

void HeroSkinEditPanel::OnEnable() {
  RefreshedOn::OnEnable();
  // Without this, a flag left from an earlier visit would make ChangeSkin ignore each click.
  _loading = false;
  _heroIdProperty->SetValue(MyPlayerId());
  GameServices::LocalData()->HeroEditPanelSeenTs->Set(GameServices::GetCurrentTimestamp());
}

void HeroSkinEditPanel::Refresh() {
  const auto skins = SkinsLogic::GetAllPlayerSkins();
  // Read once, so that the slots are all compared with the same skin. If no key matches, none is
  // marked.
  const std::uint64_t selected = SkinsLogic::GetSkinId(MyPlayerId());
  _slots->RebuildSlots<HeroSkinPreviewSlot>(skins, [&, this](HeroSkinPreviewSlot& slot, const auto& skin) {
    // The callback doesn't capture a key, because the slot passes back the one it was set up with.
    slot.Setup(skin.get(), skin->Key == selected, WhileAlive(this, [this](std::uint64_t id) { ChangeSkin(id); }));
  });
}

void HeroSkinEditPanel::ChangeSkin(std::uint64_t id) {
  if (_loading) return;
  // Has to come before the change starts, since a change that finished at once would clear the
  // flag first and leave it set for good.
  _loading = true;
  SkinsLogic::ChangeSkin(id).Finally(WhileAlive(this, [this] { _loading = false; }));
  // Runs as soon as the change has been started, not when it ends, so the item is marked even if
  // the change fails.
  GameServices::Game()->PlayerInventory->MarkItemAsSeen(id);
}

}  // namespace Zemlo
