/*
 * Switches the markers for skins that are still new. IsItNewSkin marks a single skin, whose id
 * comes in through a SkinIdProperty. NewSkinsBadge stands for a whole panel: it compares the time
 * when that panel was seen with NewItemTs, then asks SkinsLogic for a new skin. The two classes at
 * the end supply the time and the event of their own panel, so seeing one panel does not put out
 * the badge of the other.
 */
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/heroes/SkinIdProperty.h"
#include "game/shell/heroes/SkinsLogic.h"

// Markers of skins that the player has not tried yet.

namespace Zemlo {

TYPE(SkinIdProperty, PropertyBase) {}

// Marks a new skin. Wire it to a SkinIdProperty.
class IsItNewSkin : public RefreshedOn<Collectable, SeenItemsEventData> {
  friend struct IsItNewSkinType;

  void OnPropertyChanged(Ref<SkinIdProperty> property) {
    // A null property leaves the last id and its mark in place.
    if (!property) return;
    _skinId = property->Value();
    Refresh();
  }
  void Refresh() override { _switch->SetState(SkinsLogic::IsItNewSkin(_skinId)); }

  Ref<MultiSwitch> _switch;
  std::uint64_t _skinId = 0;
};

TYPE(IsItNewSkin, Collectable) {
  Field("_switch", &IsItNewSkin::_switch);
  Handler("OnPropertyChanged", &IsItNewSkin::OnPropertyChanged);
}

// On while a skin is new that has come since the player last opened a panel.
template <class TPanelSeen>
class NewSkinsBadge : public RefreshedOn<Component, SeenItemsEventData, TPanelSeen, PlayerItems> {
 protected:
  virtual std::int64_t PanelSeenTs(const LocalDataManager& localData) const = 0;

  void Refresh() override {
    const LocalDataManager& localData = *GameServices::LocalData();
    // With the panel seen at 100 and NewItemTs at 120, a new skin turns the badge on; seen at 120
    // or later, it stays off. The times are compared first, so the inventory is searched only when
    // they allow a badge.
    _switch->SetState(PanelSeenTs(localData) < localData.NewItemTs->Get() && SkinsLogic::IsThereAnyNewSkin());
  }

  Ref<MultiSwitch> _switch;
};

class NewSkinsBadgeHeroEditPanel : public NewSkinsBadge<HeroEditPanelSeenEventData> {
  friend struct NewSkinsBadgeHeroEditPanelType;
  std::int64_t PanelSeenTs(const LocalDataManager& localData) const override {
    return localData.HeroEditPanelSeenTs->Get();
  }
};

TYPE(NewSkinsBadgeHeroEditPanel, Component) {
  // The field is a protected member of the template, so its address has to be taken through the
  // derived class.
  Field("_switch", &NewSkinsBadgeHeroEditPanel::_switch);
}

class NewSkinsBadgeHeroPanel : public NewSkinsBadge<HeroPanelSeenEventData> {
  friend struct NewSkinsBadgeHeroPanelType;
  std::int64_t PanelSeenTs(const LocalDataManager& localData) const override {
    return localData.HeroPanelSeenTs->Get();
  }
};

TYPE(NewSkinsBadgeHeroPanel, Component) {
  Field("_switch", &NewSkinsBadgeHeroPanel::_switch);
}

}  // namespace Zemlo
