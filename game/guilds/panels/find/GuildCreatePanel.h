/*
 * Declares the form for a guild's name, description, required level, type and banner, used both to
 * found a guild and to edit one. The handlers change the entries kept here, and the private
 * methods carry each change to the labels, lists and switches. Setup has to run before the
 * handlers, as it chooses the mode and prepares the banner look.
 */
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/GuildCreatePanelConfig.h"
#include "game/shell/guilds/PredefinedGuildBannerLook.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class Label;
}

namespace Halvik {
class MarletInputField;
class Slots;
}  // namespace Halvik

namespace Zemlo {

namespace Abstracts {
class GuildBanner;
}

// Where a player founds a guild. GuildEditPanel changes the player's own guild in the same way.
class GuildCreatePanel : public GamePanel {
 public:
  using Config = GuildCreatePanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  // Runs the config's close callback, at most once per Setup, before the panel itself closes.
  void Close() override;

  void CreateGuild();
  void UpdateGuild();
  void ChooseReqLevel();
  void ChooseGuildType();
  void OnClickBlocker();
  void EditGuildBanner();
  void CloseGuildCreate();  // together with the panel under it

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 private:
  friend struct GuildCreatePanelType;

  void ShowGuild(const Guild* guild);
  void ShowDraft(const GuildDraft& draft);
  void ValuesChanged();
  void OnReqLevelSelected(std::int32_t level);
  void OnGuildTypeSelected(GuildType type);
  void OnGuildUpdated(bool isSuccess);
  void RefreshLabels();
  // Sets the list's switch and the shared blocker together, and fills the slots only when opening.
  void ShowLevelChooser(bool isOpen);
  void ShowTypeChooser(bool isOpen);

  // A slot's index is a position in this array, and the first entry is the default for a new
  // guild.
  static constexpr std::array Levels{0, 10, 20, 30, 40, 50, 70, 100, 150, 200, 250, 300};  // 0: any level

  // In characters. The layout can replace this default, as the field is registered under its name.
  std::int32_t _minGuildNameLength = 3;
  Ref<MarletInputField> _nameInput;
  Ref<MarletInputField> _descriptionInput;
  Ref<TextSetter> _nameCharacterLimitText;
  Ref<TextSetter> _descriptionCharacterLimitText;
  Ref<MultiSwitch> _createSwitch;  // on while the guild can be created or saved
  Ref<TextSetter> _guildCreateCost;
  Ref<TextSetter> _ownGems;
  Ref<MultiSwitch> _editMode;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Label> _requiredLevelLabel;
  Ref<MultiSwitch> _chooseReqLevelSwitch;
  Ref<Slots> _requiredLevels;
  Ref<Label> _guildTypeLabel;
  Ref<MultiSwitch> _chooseGuildTypeSwitch;
  Ref<Slots> _guildTypeSlots;
  // On while either list is open, so that a click beside the list can close it.
  Ref<MultiSwitch> _blocker;

  std::int32_t _reqLevel = 0;
  GuildType _guildType = GuildType::Open;
  // Tells only whether the name is long enough. ValuesChanged sets it, and both sending methods
  // rely on it.
  bool _createAvailable = false;
  bool _isEditMode = false;
  // Set in creation mode and shared with the banner creator while that designs the look.
  std::shared_ptr<PredefinedGuildBannerLook> _newGuildBanner;
  std::function<void()> _onClose;
  // Shared with the config that brought it. It may be null, and then the entries aren't kept when
  // the form is hidden.
  std::shared_ptr<GuildDraft> _draft;
};

}  // namespace Zemlo
