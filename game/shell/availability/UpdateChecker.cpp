/*
 * Decides whether to queue the update popup and asks the server for the latest version when its
 * last answer is too old. Two times hold this back: a reminder time in the local data, set once a
 * popup is queued, and `_askAgainTs`, kept in this object and set after a successful check.
 */
#include "game/shell/availability/UpdateChecker.h"

#include <stdexcept>

#include "engine/base/Type.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/shell/contracts/PanelType.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(UpdateChecker, HomePopupOpener) {}

void UpdateChecker::OpenPopup(std::function<void(bool)> onOpen, std::function<void()> onClose) {
  const Game* game = Game::Instance();
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // A popup queued at 1000 sets the reminder to 87400, so a call at 87399 ends here and one at
  // 87400 goes on.
  if (!game || game->IsAnyTutorialActive() || game->LocalData->NextUpdateReminderTs->Get() > now) {
    if (onOpen) onOpen(false);
    return;
  }
  if (now < _askAgainTs) {
    TryShowUpdatePanel(onOpen, std::move(onClose));
    return;
  }
  game->Gameplay->ServerActions->CheckLatestVersion(
      [self = Ref(this), now, onOpen = std::move(onOpen), onClose = std::move(onClose)](bool isSuccess) {
        // A failed check leaves the time alone, so the next call asks again. The popup is still
        // tried with the version known so far.
        if (self && isSuccess) self->_askAgainTs = now + DAY_IN_SECONDS;
        TryShowUpdatePanel(onOpen, onClose);
      });
}

void UpdateChecker::TryShowUpdatePanel(const std::function<void(bool)>& onOpen, std::function<void()> onClose) {
  const Game* game = Game::Instance();
  // The version test comes first, so nothing is queued and `onClose` is not handed over unless
  // there is a newer version.
  const bool isQueued = game && IsNewer(game->DataProvider->Root->VersionLatest.Value(), game->Version()) &&
                        PanelsManager::EnqueueHomePopup(PanelType::UpdateAvailable,
                                                        std::make_shared<HomePopup::Config>(std::move(onClose)));
  if (isQueued) game->LocalData->NextUpdateReminderTs->Set(GameServices::GetCurrentTimestamp() + DAY_IN_SECONDS);
  if (onOpen) onOpen(isQueued);
}

bool UpdateChecker::IsNewer(const std::string& latest, const Version& running) {
  try {
    return Version::Parse(latest) > running;
  } catch (const std::invalid_argument&) {
    return false;
  }
}

}  // namespace Zemlo
