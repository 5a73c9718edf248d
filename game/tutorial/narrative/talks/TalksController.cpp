/*
 * Turns a conversation id into an open panel and a promise for its end. StartConversation looks
 * the dialogue up in the static data, packs it into a config and shows the talk panel with it; the
 * panel then settles the promise inside that config. The "talk" command takes the same path.
 */
#include "game/tutorial/narrative/talks/TalksController.h"

#include <algorithm>
#include <exception>

#include "engine/base/Command.h"
#include "engine/base/Console.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "game/tutorial/narrative/talks/TalksPanel.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

TYPE_AS(TalksAvatarTable, TalksController::AvatarVideoClips, void) {
  Field("NameTag", &TalksController::AvatarVideoClips::NameTag);
  Field("Avatar", &TalksController::AvatarVideoClips::Avatar);
}
TYPE(TalksController, PartControllerBase) {
  Field("_avatars", &TalksController::_avatars);
}

void TalksController::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<ITalksController>(this);
}

Promise<> TalksController::StartConversation(std::int32_t id, bool closeOnFinish) {
  // StaticModel is asked only when there is a Model. Missing data at any step ends in the same
  // rejection as an unknown id.
  const auto* model = Model() == nullptr ? nullptr : StaticModel();
  const auto dialogue = model == nullptr || model->Dialogues() == nullptr ? nullptr : model->Dialogues()->Get(id);
  if (!dialogue) return Promise<>::Rejected(Format("conversation not found, id: {0}", id));

  const auto config = std::make_shared<ConversationPanelConfig>();
  config->Dialogue = dialogue;
  config->CloseOnFinish = closeOnFinish;
  auto* panels = FindService<IPanelsManager>();
  // The caller gets the config's own promise, so the config must reach the panel with OnFinished
  // unchanged.
  if (panels != nullptr && panels->ShowPanel(TalksPanelType::Talk, config)) return config->OnFinished;
  return Promise<>::Rejected(Format("Cannot open conversation panel with name {0}.", TalksPanelType::Talk));
}

const SceneObject* TalksController::GetAvatarTemplate(const DialogueLine& line) const {
  // Compares the tag itself, not its translation. The first match wins, and a match without an
  // Avatar counts as none.
  const auto found = std::ranges::find(_avatars, line.NameTag.Value(), &AvatarVideoClips::NameTag);
  return found == _avatars.end() || !found->Avatar ? nullptr : &found->Avatar->Host();
}

namespace {

void Talk(std::int32_t id) {
  auto* talks = PartsContainer::Get<TalksController>();
  if (talks == nullptr) return;
  // No caller waits for the command, so a rejection ends as a warning in the log.
  talks->StartConversation(id, /*closeOnFinish=*/true).Catch([](std::exception_ptr error) {
    Services::Log()->Warning(DescribeException(error));
  });
}

}  // namespace

COMMANDS("") {
  Command("talk", &Talk, "plays a conversation", {"id"});
}

}  // namespace Zemlo
