/*
 * Shows a listed dialogue by its index, for game code and for a console command. The service is
 * registered while its component is enabled. ShowDialogue() packs the dialogue and the callbacks
 * into a config, and the panel calls back when the last entry is over.
 */
#include "game/tutorial/narrative/dialogues/DialoguesService.h"

#include "engine/base/Command.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/tutorial/narrative/dialogues/DialoguePanel.h"

namespace Zemlo {

TYPE(DialoguesService, Component) {
  Field("_dialogues", &DialoguesService::_dialogues);
}

void DialoguesService::OnEnable() {
  // A scene may be enabled before the services are set up, and then there is nothing to register
  // with.
  if (Services::Initialized()) Services::Core()->AddSceneService<DialoguesService>(this);
}
void DialoguesService::OnDisable() {
  GameServices::RemoveService<DialoguesService>(this);
}

bool DialoguesService::ShowDialogue(std::int32_t index, std::function<void()> onFinish, bool closeOnFinish) {
  if (index < 0 || index >= std::ssize(_dialogues)) {
    Services::Log()->Error(Format("there is no dialogue {0}", index), {}, this);
    return false;
  }
  const auto config = std::make_shared<DialoguePanelConfig>();
  config->Dialogues = _dialogues[static_cast<std::size_t>(index)];
  config->OnFinish = [onFinish = std::move(onFinish), closeOnFinish] {
    // Closing comes first, so that onFinish can show another dialogue in the same panel without
    // having it closed straight away.
    if (closeOnFinish) PanelsManager::Close(DialoguePanelType::DialoguePanel);
    if (onFinish) onFinish();
  };
  return PanelsManager::Show(DialoguePanelType::DialoguePanel, config);
}

namespace {

std::string ShowDialogue(std::int32_t index) {
  auto* dialogues = FindService<DialoguesService>();
  // The lookup gives null where no such service is registered, which is reported like a failed
  // show.
  return dialogues != nullptr && dialogues->ShowDialogue(index, nullptr, true) ? "" : "the dialogue was not shown";
}

}  // namespace

COMMANDS("") {
  Command("dialogue", &ShowDialogue, "shows a dialogue", {Arg("index").Default("0")});
}

}  // namespace Zemlo
