/*
 * Drives the banner editor: it listens to the panel's tab, element and next signals and fills the
 * panel's element views from the settings of the current tab. The look being edited belongs to the
 * panel, and the controller keeps only the tab index. A choice changes that look, lets the panel
 * announce it and then redraws the views through UpdateSelected. Next passes the look on to guild
 * creation or stores it for the existing guild. The opener at the end supplies the starting look
 * and shows the panel.
 */
#include "engine/app/Resources.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/guilds/panels/find/GuildBannerCreatorPanel.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/GuildCreatePanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Changes the banner look of its panel as the player chooses.
class GuildBannerCreatorController : public Component {
 public:
  void OnTabSelected(Ref<GuildBannerLookMenuButton> button);
  void SelectedElement(GuildBannerCreatorPanel::Selection& selection);
  void OnClickNext();

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct GuildBannerCreatorControllerType;
  using Setting = GuildBannerLookAssetsSetting;

  Sequence UpdateInNextFrame();
  void UpdateSelected();
  void SetupElementsView(const Setting* setting, IGuildBannerCreatorElementsView* view) const;
  void UpdateLinks(const Setting* setting);
  const Setting* GetSetting(std::int32_t tabIndex) const;
  std::int32_t GetIdFromElement(std::int32_t index) const { return _mainView->BannerLook->GetElement(index); }

  Ref<GuildBannerCreatorPanel> _mainView;
  std::string _settingsPath;
  std::shared_ptr<const GuildBannerLookSettings> _guildBannerLookSettings;
  std::int32_t _lastSelectedTabIndex = 0;
};

TYPE(GuildBannerCreatorController, Component) {
  Field("_mainView", &GuildBannerCreatorController::_mainView);
  // The data key holds a resource path, not the settings themselves, so it fills _settingsPath and
  // Awake loads the object from there.
  Field("_guildBannerLookSettings", &GuildBannerCreatorController::_settingsPath);
}

void GuildBannerCreatorController::Awake() {
  _guildBannerLookSettings = Resources::Load<GuildBannerLookSettings>(_settingsPath);
  // A failed load is only logged. The pointer stays null, GetSetting then returns null, and the
  // views are set up empty on tab 0.
  if (!_guildBannerLookSettings) Services::Log()->Error("cannot load guild banner settings from: " + _settingsPath);
}

void GuildBannerCreatorController::OnEnable() {
  _mainView->OnTabSelected.Add(this, &GuildBannerCreatorController::OnTabSelected);
  _mainView->OnElementSelected.Subscribe(this, &GuildBannerCreatorController::SelectedElement);
  _mainView->OnClickNext.Add(this, &GuildBannerCreatorController::OnClickNext);
  // Each enabling starts again from the first tab. The index must be set before UpdateSelected,
  // which reads it.
  _lastSelectedTabIndex = _guildBannerLookSettings ? _guildBannerLookSettings->GetFirstIndex() : 0;
  UpdateSelected();
  StartSequence(UpdateInNextFrame());
}

// Undoes each subscription made in OnEnable, so a handler added there needs its counterpart here.
void GuildBannerCreatorController::OnDisable() {
  _mainView->OnTabSelected.Remove(this, &GuildBannerCreatorController::OnTabSelected);
  _mainView->OnElementSelected.Unsubscribe(this, &GuildBannerCreatorController::SelectedElement);
  _mainView->OnClickNext.Remove(this, &GuildBannerCreatorController::OnClickNext);
}

// The views may be enabled after the controller.
Sequence GuildBannerCreatorController::UpdateInNextFrame() {
  co_await NextFrame();
  UpdateSelected();
}

void GuildBannerCreatorController::UpdateSelected() {
  const Setting* setting = GetSetting(_lastSelectedTabIndex);
  _mainView->UpdateSelected(_lastSelectedTabIndex);
  SetupElementsView(setting, _mainView->GetElementView());
  UpdateLinks(setting);
}

// A null setting clears the view: no items, an empty name, no banner material and the inactive
// state. UpdateLinks relies on this for views it has no link for.
void GuildBannerCreatorController::SetupElementsView(const Setting* setting,
                                                     IGuildBannerCreatorElementsView* view) const {
  if (view == nullptr) return;
  const std::int32_t index = setting != nullptr ? setting->Index : 0;
  // The material flag and the index must reach the view before UpdateAssets, which copies both
  // into the slots it builds. In the other order the slots would report their clicks under the
  // previous tab.
  view->SetupMaterial(setting != nullptr && setting->UseGuildBannerMaterial);
  view->Setup(index);
  view->SetupName(setting != nullptr ? setting->Name : "");
  // The look itself says which item is selected, so after a change the mark follows from
  // rebuilding the list.
  view->UpdateAssets(setting != nullptr ? setting->Array : GuildBannerLookSettings::Items(), GetIdFromElement(index));
  view->ChangeActive(setting != nullptr && setting->ShowSelection);
}

void GuildBannerCreatorController::UpdateLinks(const Setting* setting) {
  const auto views = _mainView->GetElementViewForLinks();
  for (std::size_t index = 0; index < views.size(); ++index) {
    // With three link views and one link, the first view shows that link and the other two are
    // cleared, so nothing stays behind from a tab with more links.
    const bool isLinked = setting != nullptr && index < setting->Links.size();
    SetupElementsView(isLinked ? &setting->Links[index] : nullptr, views[index]);
  }
}

const GuildBannerLookAssetsSetting* GuildBannerCreatorController::GetSetting(std::int32_t tabIndex) const {
  return _guildBannerLookSettings ? _guildBannerLookSettings->GetSetting(tabIndex) : nullptr;
}

void GuildBannerCreatorController::OnTabSelected(Ref<GuildBannerLookMenuButton> button) {
  // Choosing the current tab again does nothing, which spares a rebuild of the lists.
  if (!button || button->TabIndex() == _lastSelectedTabIndex) return;
  _lastSelectedTabIndex = button->TabIndex();
  UpdateSelected();
}

void GuildBannerCreatorController::SelectedElement(GuildBannerCreatorPanel::Selection& selection) {
  // When ChangeElement returns false, nothing is announced or redrawn.
  if (!_mainView->BannerLook->ChangeElement(selection.Index, selection.Id)) return;
  // The panel first refreshes its banner and the slots that exist now; UpdateSelected then
  // rebuilds the slots to move the selection mark.
  _mainView->OnBannerLookChanged();
  UpdateSelected();
}

void GuildBannerCreatorController::OnClickNext() {
  const auto look = _mainView->BannerLook;
  // For a new guild nothing is stored yet. The look and the draft travel in the config, and this
  // panel is not closed here.
  if (_mainView->CreateGuildMode) {
    const auto config = std::make_shared<GuildCreatePanelConfig>(/*isEditMode=*/false, look, nullptr);
    config->Draft = _mainView->Draft;
    PanelsManager::Show(PanelType::GuildCreate, config);
    return;
  }
  GameServices::Game()->GuildActions->SetGuildBannerLook(look->GetRawData());
  _mainView->Close();
}

// Opens the banner creator, for a new guild or for the player's own.
class GuildBannerCreatorOpener : public Component {
 public:
  void Open() {
    PanelsManager::Show(PanelType::GuildBannerCreator,
                        std::make_shared<GuildBannerCreatorPanelConfig>(_createNewGuild, GetBannerLook(), nullptr));
  }

 private:
  friend struct GuildBannerCreatorOpenerType;

  std::shared_ptr<IGuildBannerLook> GetBannerLook() const {
    if (_createNewGuild) return std::make_shared<PredefinedGuildBannerLook>();
    const auto guild = FindMyGuild();
    // Without a guild the look is null, which GuildBannerCreatorPanel::Setup accepts as having no
    // source look.
    return guild ? guild->Banner : nullptr;
  }

  bool _createNewGuild = false;
};

TYPE(GuildBannerCreatorOpener, Component) {
  Field("_createNewGuild", &GuildBannerCreatorOpener::_createNewGuild);
  Handler("Open", &GuildBannerCreatorOpener::Open);
}

}  // namespace Zemlo
