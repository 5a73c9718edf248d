/*
 * Carries a question for the player, as a translation tag with its parameters, and the callback
 * that receives the answer. The parameters own their strings, so the config can outlive the texts
 * it was built from.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/ui/panels/PanelSettings.h"
#include "game/shell/contracts/TextParameter.h"

namespace Engine {
class Sprite;
}

namespace Zemlo {

// For PanelType::Confirm and PanelType::ConfirmLowerDivisionTransfer.
struct ConfirmPanelConfig : PanelConfig {
  using Callback = std::function<void(bool isConfirmed)>;

  ConfirmPanelConfig(Callback onConfirm, std::string translationTag, std::vector<TextParameter> parameters = {})
      : OnConfirm(std::move(onConfirm)), TranslationTag(std::move(translationTag)), Parameters(std::move(parameters)) {}
  ConfirmPanelConfig(Callback onConfirm, std::string translationTag, std::shared_ptr<Sprite> confirmSprite,
                     std::shared_ptr<Sprite> cancelSprite, std::vector<TextParameter> parameters = {})
      : ConfirmPanelConfig(std::move(onConfirm), std::move(translationTag), std::move(parameters)) {
    // Assigned in the body because a constructor that delegates cannot also initialise members.
    ConfirmButtonCustomSprite = std::move(confirmSprite);
    CancelButtonCustomSprite = std::move(cancelSprite);
  }

  Callback OnConfirm;  // may be empty; not called if the dialog is closed without an answer
  std::string TranslationTag;
  std::vector<TextParameter> Parameters;
  // Both sprites stay null when the shorter constructor is used.
  std::shared_ptr<Sprite> ConfirmButtonCustomSprite;
  std::shared_ptr<Sprite> CancelButtonCustomSprite;
};

}  // namespace Zemlo
