/*
 * Shows the choices for one banner element as a list of slots and reports the picked one to the
 * panel. The view is first given a tab index and a material flag, and UpdateAssets then builds one
 * slot for each item with them. A click runs the slot's callback, which passes the tab and the
 * item's position to the panel; the slots do not change the edited look themselves. When the panel
 * raises OnBannerChanged, slots that show a whole banner make their preview again from the current
 * look.
 */
#include "engine/ui/graphic/Image.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/guilds/panels/find/GuildBannerCreatorPanel.h"
#include "game/shell/guilds/GuildBanner.h"
#include "game/shell/guilds/GuildBannerMaterials.h"

namespace Zemlo {

// One choice for an element of the banner. It shows a colour, a picture or the whole banner with this choice.
class GuildBannerLookElementBehaviour : public Component {
 public:
  // `item` may be null.
  void Setup(const GuildBannerLookItem* item, std::int32_t itemIndex, bool isSelected, std::int32_t tabIndex,
             std::function<void()> onSelected, bool useGuildBannerMaterial);
  void Select();
  void OnBannerChanged(IGuildBannerLook& look);

 private:
  friend struct GuildBannerLookElementBehaviourType;
  // Index of the element that a preview blanks before it applies its own choice.
  static constexpr std::int32_t ClearedElement = 1;

  Ref<Image> _background;
  Ref<Image> _image;
  Ref<GuildBannerImage> _banner;
  Ref<MultiSwitch> _selectedSwitch;
  Ref<MultiSwitch> _elementTypeSwitch;

  std::function<void()> _onSelected;
  bool _useGuildBannerMaterial = false;
  std::int32_t _itemIndex = 0;
  std::int32_t _tabIndex = 0;
};

TYPE(GuildBannerLookElementBehaviour, Component) {
  Field("_background", &GuildBannerLookElementBehaviour::_background);
  Field("_image", &GuildBannerLookElementBehaviour::_image);
  Field("_banner", &GuildBannerLookElementBehaviour::_banner);
  Field("_selectedSwitch", &GuildBannerLookElementBehaviour::_selectedSwitch);
  Field("_elementTypeSwitch", &GuildBannerLookElementBehaviour::_elementTypeSwitch).Optional();
  Handler("Select", &GuildBannerLookElementBehaviour::Select);
}

// The arguments are stored because Select and OnBannerChanged need them later. A null item leaves
// a white background and no sprite, and the last line hides the slot.
void GuildBannerLookElementBehaviour::Setup(const GuildBannerLookItem* item, std::int32_t itemIndex, bool isSelected,
                                            std::int32_t tabIndex, std::function<void()> onSelected,
                                            bool useGuildBannerMaterial) {
  _itemIndex = itemIndex;
  _tabIndex = tabIndex;
  _onSelected = std::move(onSelected);
  _useGuildBannerMaterial = useGuildBannerMaterial;
  const auto sprite = item != nullptr ? item->Sprite() : nullptr;
  _background->SetTint(item != nullptr ? item->Tint : Colors::White);
  // The type switch is optional, hence the safe call.
  SetStateSafe(_elementTypeSwitch, tabIndex);
  _image->SetSprite(sprite);
  // The picture and the banner exclude each other. With the banner material only the banner shows;
  // without it the sprite shows if there is one, and otherwise just the tinted background.
  _image->Host().SetActive(sprite && !useGuildBannerMaterial);
  _banner->Host().SetActive(useGuildBannerMaterial);
  _selectedSwitch->SetState(isSelected);
  Host().SetActive(item != nullptr);
}

void GuildBannerLookElementBehaviour::Select() {
  if (_onSelected) _onSelected();
}

void GuildBannerLookElementBehaviour::OnBannerChanged(IGuildBannerLook& look) {
  if (!_useGuildBannerMaterial) return;
  // The choice is tried out on a local look built from the current one.
  PredefinedGuildBannerLook preview(&look);
  preview.ChangeElement(ClearedElement, -1);
  // This has to follow the clearing. For tab 2 and item 4, element 1 becomes -1 and element 2
  // becomes 4. For tab 1 and item 4, element 1 is first -1 and then 4; the other order would wipe
  // out the very choice being shown.
  preview.ChangeElement(_tabIndex, _itemIndex);
  auto* materials = FindService<GuildBannerMaterials>();
  // If there is no materials service, the banner is given a null material.
  _banner->SetMaterial(materials != nullptr ? materials->Get(preview) : nullptr);
}

// The choices for one element, in a list.
class GuildBannerCreatorElementsView : public Component, public IGuildBannerCreatorElementsView {
 public:
  // Despite its name, the argument is the index of the tab, not of the selected item. Slots
  // already built keep the old one until UpdateAssets runs again.
  void Setup(std::int32_t selected) override { _tabIndex = selected; }
  void SetupName(const std::string& nameTag) override { _name->ShowTag(nameTag); }
  void UpdateAssets(const Items& assets, std::int32_t selectedId) override;
  void ChangeActive(bool state) override { _state->SetState(state); }
  void SetupMaterial(bool useGuildBannerMaterial) override { _useGuildBannerMaterial = useGuildBannerMaterial; }

 private:
  friend struct GuildBannerCreatorElementsViewType;

  Ref<GuildBannerCreatorPanel> _mainView;
  Ref<MultiSwitch> _state;
  Ref<Slots> _slots;
  Ref<TextSetter> _name;

  std::int32_t _tabIndex = 0;
  bool _useGuildBannerMaterial = false;
};

TYPE(GuildBannerCreatorElementsView, Component) {
  Field("_mainView", &GuildBannerCreatorElementsView::_mainView);
  Field("_state", &GuildBannerCreatorElementsView::_state);
  Field("_slots", &GuildBannerCreatorElementsView::_slots).ListOf<GuildBannerLookElementBehaviour>();
  Field("_name", &GuildBannerCreatorElementsView::_name);
}

void GuildBannerCreatorElementsView::UpdateAssets(const Items& assets, std::int32_t selectedId) {
  const auto setup = [&](GuildBannerLookElementBehaviour& slot, int index) {
    // The callback outlives this call, so it captures the panel, tab and position by value. Each
    // slot thus keeps reporting the tab it was built for.
    const auto onSelected = [panel = _mainView, tab = _tabIndex, index] {
      if (panel) panel->SelectElement(tab, index);
    };
    // An item's id is its position in the list: a selectedId of 2 marks the third slot, and one
    // outside the list marks none.
    slot.Setup(&assets[static_cast<std::size_t>(index)], index, index == selectedId, _tabIndex, onSelected,
               _useGuildBannerMaterial);
    _mainView->OnBannerChanged.Subscribe(&slot, &GuildBannerLookElementBehaviour::OnBannerChanged);
    // The event is raised only when the look changes, so a new slot has to draw its first preview
    // here.
    slot.OnBannerChanged(*_mainView->BannerLook);
  };
  _slots->RebuildSlots<GuildBannerLookElementBehaviour>(static_cast<int>(assets.size()), setup);
}

}  // namespace Zemlo
