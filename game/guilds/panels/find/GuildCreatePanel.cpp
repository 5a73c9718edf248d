/*
 * Runs one form for two jobs, founding a guild and editing the player's own, and Setup picks the
 * job from the config's edit flag. Setup fills the entries from the guild or from defaults, then
 * lays a draft over them if there is one. Typed text goes through ValuesChanged, which decides
 * whether the name is long enough and whether the button is on, and CreateGuild or UpdateGuild
 * then sends the entries off. The level list and the type list share one blocker, so opening one
 * first closes the other. The banner is designed in a separate panel, which is reached differently
 * in each mode.
 */
#include "game/guilds/panels/find/GuildCreatePanel.h"

#include "engine/base/Utf8.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/guilds/panels/find/GuildCreateSlots.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/session/Setup.h"
#include "game/shell/contracts/configs/GuildBannerCreatorPanelConfig.h"
#include "game/shell/overlays/Refusal.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Opened with a config in edit mode.
class GuildEditPanel : public GuildCreatePanel {};

TYPE(GuildCreatePanel, GamePanel) {
  Field("_minGuildNameLength", &GuildCreatePanel::_minGuildNameLength);
  Field("_nameInput", &GuildCreatePanel::_nameInput);
  Field("_descriptionInput", &GuildCreatePanel::_descriptionInput);
  Field("_nameCharacterLimitText", &GuildCreatePanel::_nameCharacterLimitText);
  Field("_descriptionCharacterLimitText", &GuildCreatePanel::_descriptionCharacterLimitText);
  Field("_createSwitch", &GuildCreatePanel::_createSwitch);
  // The optional references may be unset in a layout, so code that uses them tests them first or,
  // for _editMode, goes through SetStateSafe.
  Field("_guildCreateCost", &GuildCreatePanel::_guildCreateCost).Optional();
  Field("_ownGems", &GuildCreatePanel::_ownGems).Optional();
  Field("_editMode", &GuildCreatePanel::_editMode).Optional();
  Field("_guildBanner", &GuildCreatePanel::_guildBanner).Optional();
  Field("_requiredLevelLabel", &GuildCreatePanel::_requiredLevelLabel);
  Field("_chooseReqLevelSwitch", &GuildCreatePanel::_chooseReqLevelSwitch);
  Field("_requiredLevels", &GuildCreatePanel::_requiredLevels).ListOf<GuildRequiredLevelSlot>();
  Field("_guildTypeLabel", &GuildCreatePanel::_guildTypeLabel);
  Field("_chooseGuildTypeSwitch", &GuildCreatePanel::_chooseGuildTypeSwitch);
  Field("_guildTypeSlots", &GuildCreatePanel::_guildTypeSlots).ListOf<GuildTypeSlot>();
  Field("_blocker", &GuildCreatePanel::_blocker);
  Handler("CreateGuild", &GuildCreatePanel::CreateGuild);
  Handler("UpdateGuild", &GuildCreatePanel::UpdateGuild);
  Handler("ChooseReqLevel", &GuildCreatePanel::ChooseReqLevel);
  Handler("ChooseGuildType", &GuildCreatePanel::ChooseGuildType);
  Handler("OnClickBlocker", &GuildCreatePanel::OnClickBlocker);
  Handler("EditGuildBanner", &GuildCreatePanel::EditGuildBanner);
  Handler("CloseGuildCreate", &GuildCreatePanel::CloseGuildCreate);
}
TYPE(GuildEditPanel, GuildCreatePanel) {}

void GuildCreatePanel::Awake() {
  GamePanel::Awake();
  _nameInput->ValueChanged.Add(this, &GuildCreatePanel::ValuesChanged);
  _descriptionInput->ValueChanged.Add(this, &GuildCreatePanel::ValuesChanged);
}

void GuildCreatePanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  const auto* own = dynamic_cast<const Config*>(config.get());
  // A null config, or one of another type, leads to creation mode with no close callback and no
  // draft.
  _isEditMode = own != nullptr && own->IsEditMode;
  _onClose = own != nullptr ? own->OnClose : nullptr;
  SetStateSafe(_editMode, _isEditMode);
  const auto guild = _isEditMode ? FindMyGuild() : nullptr;
  // The guild's values go in first because a draft holds newer, unsaved entries and has to
  // overwrite them. If the player's guild can't be found in edit mode, the form starts from the
  // defaults.
  ShowGuild(guild.get());
  _draft = own != nullptr ? own->Draft : nullptr;
  if (_draft) ShowDraft(*_draft);
  if (_isEditMode) {
    // Edit mode shows the banner by guild id, with -1 when the guild isn't found. This path leaves
    // _newGuildBanner untouched, so code that dereferences it has to rule out edit mode first.
    if (_guildBanner) _guildBanner->Setup(guild ? guild->Id : -1, /*showCap=*/true, /*joinEnabled=*/false);
    return;
  }
  // The form makes a look object of its own for the new guild, starting from the config's look or
  // from null.
  _newGuildBanner = std::make_shared<PredefinedGuildBannerLook>(own != nullptr ? own->GuildBannerLook.get() : nullptr);
  if (_guildBanner) _guildBanner->Setup(_newGuildBanner.get());
}

void GuildCreatePanel::ShowGuild(const Guild* guild) {
  _nameInput->SetText(guild != nullptr ? guild->Name.Value() : "");
  _descriptionInput->SetText(guild != nullptr ? guild->Description.Value() : "");
  // The first level is 0, so a new guild starts with no level limit and open to join.
  _reqLevel = guild != nullptr ? guild->ReqLevel.Value() : Levels.front();
  _guildType = guild != nullptr ? guild->GuildType() : GuildType::Open;
  RefreshLabels();
}

// Replaces all four entries, so a draft wins even where its texts are empty. The labels don't
// follow the fields by themselves and need the refresh.
void GuildCreatePanel::ShowDraft(const GuildDraft& draft) {
  _nameInput->SetText(draft.Name);
  _descriptionInput->SetText(draft.Description);
  _reqLevel = draft.ReqLevel;
  _guildType = draft.Type;
  RefreshLabels();
}

void GuildCreatePanel::OnEnable() {
  // Brings the counters and the button up to date even if no text has changed since the form was
  // last shown.
  ValuesChanged();
  const Root& root = Live();
  if (_guildCreateCost) {
    _guildCreateCost->SetText(root.Setup ? root.Setup->GuildCreateCostGems.Value() : 0);
  }
  if (_ownGems) _ownGems->SetText(root.Player ? root.Player->Gems.Value() : 0);
}

void GuildCreatePanel::OnDisable() {
  // Writes through the shared pointer, so whoever else holds the draft sees the entries as they
  // were when the form was hidden. The values are matched by position and must keep the order of
  // the draft's members.
  if (_draft) *_draft = {_nameInput->Text(), _descriptionInput->Text(), _reqLevel, _guildType};
  // The choosers toggle on the switches' state, so a switch left on would make the next click
  // close a list instead of opening it.
  _blocker->SetState(false);
  _chooseReqLevelSwitch->SetState(false);
  _chooseGuildTypeSwitch->SetState(false);
}

// An open list would lie above the popup that covers the form.
void GuildCreatePanel::Update() {
  if (_blocker->State() > 0 && !IsOnTop()) OnClickBlocker();
}

void GuildCreatePanel::ValuesChanged() {
  // The length comes from Utf8::Length because the size of a std::string counts bytes, and a
  // letter such as é takes two of them.
  const auto nameLength = static_cast<std::int32_t>(Utf8::Length(_nameInput->Text()));
  // With the default minimum of 3, "ab" is refused and "abc" passes. The test for more than 0
  // keeps an empty name out even if the layout sets the minimum to 0.
  _createAvailable = nameLength > 0 && nameLength >= _minGuildNameLength;
  _nameCharacterLimitText->SetText(nameLength, _nameInput->CharacterLimit());
  _descriptionCharacterLimitText->SetText(Utf8::Length(_descriptionInput->Text()), _descriptionInput->CharacterLimit());

  const Root& root = Live();
  // Both amounts must have been sent before they are compared. Otherwise, two values that still
  // read as 0 would pass as 0 >= 0 and turn the button on too early.
  const bool isPriceKnown =
      root.Player && root.Player->Gems.IsSent() && root.Setup && root.Setup->GuildCreateCostGems.IsSent();
  const bool isAffordable = isPriceKnown && root.Player->Gems.Value() >= root.Setup->GuildCreateCostGems.Value();
  // Saving an existing guild depends on the name alone, while founding one also needs enough gems.
  _createSwitch->SetState(_createAvailable && (_isEditMode || isAffordable));
}

void GuildCreatePanel::CreateGuild() {
  // This check also protects the use of _newGuildBanner below, which Setup creates in creation
  // mode only.
  if (_isEditMode) return;
  if (!_createAvailable) {
    ShowRefusal("G_NAME_TOO_SHORT");
    return;
  }
  GameServices::Game()->GuildActions->CreateGuild(_nameInput->Text(), _descriptionInput->Text(),
                                                  _newGuildBanner->GetRawData(), _reqLevel,
                                                  _guildType == GuildType::Open);
}

void GuildCreatePanel::UpdateGuild() {
  if (!_isEditMode) return;
  if (!_createAvailable) {
    ShowRefusal("G_NAME_TOO_SHORT");
    return;
  }
  // The banner isn't among the arguments, since edit mode leaves it to the creator panel. The
  // answer may come after the panel is gone, so the callback that uses this is wrapped in
  // WhileAlive.
  GameServices::Game()->GuildActions->EditGuild(
      _nameInput->Text(), _descriptionInput->Text(), _reqLevel, _guildType == GuildType::Open,
      WhileAlive(this, [this](bool isSuccess) { OnGuildUpdated(isSuccess); }));
}

void GuildCreatePanel::OnGuildUpdated(bool isSuccess) {
  Services::Log()->Info(isSuccess ? "edit guild success" : "edit guild failed");
  // After a failure the form stays open with its entries, so the player can try again.
  if (isSuccess) Close();
}

void GuildCreatePanel::RefreshLabels() {
  _requiredLevelLabel->SetText(RequiredLevelText(_reqLevel));
  _guildTypeLabel->SetText(GuildTypeText(_guildType));
}

void GuildCreatePanel::ChooseReqLevel() {
  // The other list has to be closed first. Closing it turns the shared blocker off, so doing it
  // afterwards would leave the newly opened list without a blocker.
  ShowTypeChooser(false);
  ShowLevelChooser(_chooseReqLevelSwitch->State() <= 0);
}

void GuildCreatePanel::ShowLevelChooser(bool isOpen) {
  _chooseReqLevelSwitch->SetState(isOpen);
  _blocker->SetState(isOpen);
  if (!isOpen) return;
  // The slots are rebuilt at each opening, so the mark sits on the level chosen now. With
  // _reqLevel at 20, index 2 is the marked one.
  _requiredLevels->RebuildSlots<GuildRequiredLevelSlot>(
      static_cast<int>(Levels.size()), [this](GuildRequiredLevelSlot& slot, int index) {
        const std::int32_t level = Levels.at(static_cast<std::size_t>(index));
        slot.Setup(level, level == _reqLevel, [this](std::int32_t chosen) { OnReqLevelSelected(chosen); });
      });
}

// Called from the clicked slot. The label is refreshed before the list closes, and nothing is sent
// until the player creates or saves the guild.
void GuildCreatePanel::OnReqLevelSelected(std::int32_t level) {
  _reqLevel = level;
  RefreshLabels();
  ShowLevelChooser(false);
}

void GuildCreatePanel::ChooseGuildType() {
  // As in ChooseReqLevel, the other list is closed first so that the blocker ends up matching this
  // one.
  ShowLevelChooser(false);
  ShowTypeChooser(_chooseGuildTypeSwitch->State() <= 0);
}

void GuildCreatePanel::ShowTypeChooser(bool isOpen) {
  _chooseGuildTypeSwitch->SetState(isOpen);
  _blocker->SetState(isOpen);
  if (!isOpen) return;
  constexpr std::array types{GuildType::Close, GuildType::Open};
  _guildTypeSlots->RebuildSlots<GuildTypeSlot>(
      static_cast<int>(types.size()), [&, this](GuildTypeSlot& slot, int index) {
        const GuildType type = types.at(static_cast<std::size_t>(index));
        // The callback that the slot keeps captures only this, because the local array is gone by
        // the time of a click.
        slot.Setup(type, type == _guildType, [this](GuildType chosen) { OnGuildTypeSelected(chosen); });
      });
}

void GuildCreatePanel::OnGuildTypeSelected(GuildType type) {
  _guildType = type;
  RefreshLabels();
  ShowTypeChooser(false);
}

void GuildCreatePanel::OnClickBlocker() {
  // Closes both lists without asking which is open, as closing a closed one only sets its switch
  // off again.
  ShowLevelChooser(false);
  ShowTypeChooser(false);
}

void GuildCreatePanel::EditGuildBanner() {
  if (_isEditMode) {
    // The creator closes this popup, which comes back with its entries.
    const auto form = std::make_shared<Config>(/*isEditMode=*/true, nullptr, nullptr);
    // The unsaved entries travel in the new config's draft, and the closing callback holds that
    // config alive until the edit popup is shown again. Setup then puts them over the guild's
    // stored values.
    form->Draft =
        std::make_shared<GuildDraft>(GuildDraft{_nameInput->Text(), _descriptionInput->Text(), _reqLevel, _guildType});
    const auto guild = FindMyGuild();
    PanelsManager::Show(PanelType::GuildBannerCreator,
                        std::make_shared<GuildBannerCreatorPanelConfig>(
                            /*createGuildMode=*/false, guild ? guild->Banner : nullptr,
                            [form] { PanelsManager::Show(PanelType::GuildEdit, form); }));
    return;
  }
  // The creator receives the same look object that this form holds, so the form only has to draw
  // it again when called back.
  const auto redraw = WhileAlive(this, [this] {
    if (_guildBanner) _guildBanner->Setup(_newGuildBanner.get());
  });
  PanelsManager::Show(PanelType::GuildBannerCreator, std::make_shared<GuildBannerCreatorPanelConfig>(
                                                         /*createGuildMode=*/true, _newGuildBanner, redraw));
}

void GuildCreatePanel::Close() {
  // The callback is taken out of the field before it runs, so a second Close, even one made from
  // inside the callback, can't run it twice.
  if (const auto onClose = std::exchange(_onClose, nullptr)) onClose();
  GamePanel::Close();
}

void GuildCreatePanel::CloseGuildCreate() {
  // Emptying the field here also keeps Close from repeating the callback if closing the two panels
  // leads there.
  if (const auto onClose = std::exchange(_onClose, nullptr)) onClose();
  if (PanelsManager* panels = PanelsManager::Instance()) panels->Close(2);
}

}  // namespace Zemlo
