#pragma once

#include <string>

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/profile/PlayerNameCheck.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// A panel with a field for the player's name, which the server checks while it is being typed.
class PlayerNamePanel : public ListeningTo<GamePanel, CheckName> {
 public:
  void OnEvent(CheckName& answer) override;
  void RequestRefreshedData() override { _check.AskAgain(); }

 protected:
  void Awake() override;
  void OnEnable() override;

  // The name that the field begins with.
  virtual std::string InitialName() const = 0;
  virtual void OnNameSaved() = 0;

  std::string InputName() const { return _inputField->Text(); }
  void SaveName();

 private:
  friend struct PlayerNamePanelType;

  void OnInputValueChanged(const std::string& name);

  Ref<MarletInputField> _inputField;
  Ref<TextSetter> _characterLimitText;
  Ref<MultiSwitch> _nameAvailable;
  Ref<MultiSwitch> _button;
  Ref<Label> _errorMessage;

  bool _savesOnceChecked = false;
  bool _isSaving = false;
  PlayerNameCheck _check;
};

}  // namespace Zemlo
