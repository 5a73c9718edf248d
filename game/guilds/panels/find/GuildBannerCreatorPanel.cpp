/*
 * Holds the banner look being edited and connects the tab buttons, the element views and the
 * subscribers of its events. Setup builds the working look from the config. Tab and element
 * choices are only passed on as events, so a subscriber that changes BannerLook must call
 * OnBannerLookChanged afterwards for the banner and the previews to follow.
 */
#include "game/guilds/panels/find/GuildBannerCreatorPanel.h"

#include "engine/scene/SceneObject.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/shell/binding/GuildProperties.h"

namespace Zemlo {

TYPE(GuildBannerLookMenuButton, Component) {
  Field("_selectedSwitch", &GuildBannerLookMenuButton::_selectedSwitch);
  Field("_assetsSetting", &GuildBannerLookMenuButton::_assetsSetting);
}
TYPE(GuildBannerCreatorPanel, GamePanel) {
  Field("_configProperty", &GuildBannerCreatorPanel::_configProperty).Optional();
  Field("_guildBanner", &GuildBannerCreatorPanel::_guildBanner);
  Field("_buttons", &GuildBannerCreatorPanel::_buttons);
  Handler("MarkSelected", &GuildBannerCreatorPanel::MarkSelected);
  Handler("Next", &GuildBannerCreatorPanel::Next);
}

void GuildBannerLookMenuButton::MarkSelected(bool isSelected) {
  _selectedSwitch->SetState(isSelected);
}

void GuildBannerCreatorPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  const auto own = std::dynamic_pointer_cast<const Config>(config);
  if (_configProperty) _configProperty->SetValue(own);
  // A config of another type, or none, gives a null source look, and create mode is then off.
  BannerLook = std::make_shared<PredefinedGuildBannerLook>(own ? own->BannerLook.get() : nullptr);
  CreateGuildMode = own && own->CreateGuildMode;
  _onClose = own ? own->OnClose : nullptr;
  // Setting the panel up again keeps the draft, so what it holds is not lost.
  if (!IsSetUpAgain()) Draft = std::make_shared<GuildDraft>();
  _guildBanner->Setup(BannerLook.get());
}

void GuildBannerCreatorPanel::Close() {
  // The callback is taken out first, so a repeated or nested Close cannot run it twice. It runs
  // last, once the base class has done its closing.
  const auto onClose = std::exchange(_onClose, nullptr);
  GamePanel::Close();
  if (onClose) onClose();
}

void GuildBannerCreatorPanel::MarkSelected(Ref<GuildBannerLookMenuButton> button) {
  if (button) OnTabSelected.Invoke(button);
}

void GuildBannerCreatorPanel::SelectElement(std::int32_t index, std::int32_t id) {
  Selection selection{index, id};
  OnElementSelected.Raise(selection);
}

void GuildBannerCreatorPanel::UpdateSelected(std::int32_t selectedTabIndex) {
  for (const auto& button : _buttons) {
    if (button) button->MarkSelected(button->TabIndex() == selectedTabIndex);
  }
}

void GuildBannerCreatorPanel::OnBannerLookChanged() {
  _guildBanner->Setup(BannerLook.get());
  OnBannerChanged.Raise(*BannerLook);
}

std::vector<IGuildBannerCreatorElementsView*> GuildBannerCreatorPanel::ElementsViews() {
  std::vector<IGuildBannerCreatorElementsView*> views;
  // The view interface is not itself a component, so every component on the panel's object is
  // tried with a cast.
  for (Component* component : Host().GetComponents<Component>()) {
    if (auto* view = dynamic_cast<IGuildBannerCreatorElementsView*>(component)) views.push_back(view);
  }
  return views;
}

IGuildBannerCreatorElementsView* GuildBannerCreatorPanel::GetElementView() {
  const auto views = ElementsViews();
  return views.empty() ? nullptr : views.front();
}

std::vector<IGuildBannerCreatorElementsView*> GuildBannerCreatorPanel::GetElementViewForLinks() {
  auto views = ElementsViews();
  // The first view belongs to the current tab, as in GetElementView, and the rest to its links: of
  // three views, the second and third are returned. Component order therefore decides the role of
  // each view.
  if (!views.empty()) views.erase(views.begin());
  return views;
}

}  // namespace Zemlo
