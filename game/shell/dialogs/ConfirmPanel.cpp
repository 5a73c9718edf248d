/*
 * Asks a yes/no question and hands the answer to the caller's callback. Show wraps the config in a
 * shared pointer for the panel stack, Setup turns it into text and button sprites, and Confirm and
 * Decline both end in Answer, which reports and closes.
 */
#include "game/shell/dialogs/ConfirmPanel.h"

#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/FindService.h"
#include "framework/ui/text/ILocalization.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(ConfirmPanel, GamePanel) {
  Field("_messageLabel", &ConfirmPanel::_messageLabel);
  Field("_confirmButton", &ConfirmPanel::_confirmButton);
  Field("_cancelButton", &ConfirmPanel::_cancelButton);
  Handler("Confirm", &ConfirmPanel::Confirm);
  Handler("Decline", &ConfirmPanel::Decline);
}
TYPE(ConfirmLowerDivisionTransfer, ConfirmPanel) {}

namespace {

// Gives an empty text without localization. Otherwise the config's parameters become format
// arguments, in their order, for the translation of its tag.
std::string QuestionOf(const ConfirmPanelConfig* config) {
  auto* localization = FindService<ILocalization>();
  if (localization == nullptr) return {};
  if (config == nullptr) return localization->Translate("");
  std::vector<FormatArgument> arguments;
  for (const TextParameter& parameter : config->Parameters) arguments.push_back(parameter.Argument());
  return localization->Translate(config->TranslationTag, arguments);
}

}  // namespace

bool ConfirmPanel::Show(Config config) {
  return PanelsManager::Show(PanelType::Confirm, std::make_shared<Config>(std::move(config)));
}

void ConfirmPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  // A config of another type gives null; the button sprites then stay as they are, and Answer only
  // closes the dialog.
  _config = std::dynamic_pointer_cast<const Config>(config);
  _messageLabel->SetText(QuestionOf(_config.get()));
  if (!_config) return;
  if (_config->ConfirmButtonCustomSprite) _confirmButton->SetSprite(_config->ConfirmButtonCustomSprite);
  if (_config->CancelButtonCustomSprite) _cancelButton->SetSprite(_config->CancelButtonCustomSprite);
}

void ConfirmPanel::Answer(bool isConfirmed) {
  const auto config = _config;  // the callback may set this dialog up again
  // OnConfirm is told of both answers, not just of a yes, and runs before the dialog closes.
  if (config && config->OnConfirm) config->OnConfirm(isConfirmed);
  ForceClose();
}

}  // namespace Zemlo
