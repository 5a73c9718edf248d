/*
 * Contact takes one of two routes: it opens the FAQ if an IHelpshift service is found and stops
 * there, or else it composes a mail. A missing game or player only leaves its part of the mail
 * empty.
 */
#include "game/shell/platform/Support.h"

#include "framework/core/FindService.h"
#include "framework/ui/device/MailComposer.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "services/platform/IHelpshift.h"

namespace Zemlo {

void Support::Contact() {
  if (auto* supportDesk = FindService<IHelpshift>()) {
    supportDesk->ShowFAQ();
    return;
  }
  const Player* player = Live().Player.get();
  MailComposer::SendToSupport(Game::Instance() == nullptr ? "" : Game::Instance()->VersionString(),
                              player == nullptr ? "" : std::to_string(player->GetId()),
                              player == nullptr ? "" : player->Name.Value());
}

}  // namespace Zemlo
