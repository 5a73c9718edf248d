/*
 * Puts the player's id and store token on the clipboard, then shows an alert. Without a window it
 * does neither.
 */
#include "game/shell/payments/CopyTarnwickStoreToken.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/draw/Window.h"
#include "engine/ui/Screen.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/overlays/ErrorNotifier.h"

namespace Zemlo {

TYPE(CopyTarnwickStoreToken, Component) {
  Handler("CopyStoreToken", &CopyTarnwickStoreToken::CopyStoreToken);
}

void CopyTarnwickStoreToken::CopyStoreToken() {
  Window* window = Screen::CurrentWindow();
  if (window == nullptr) return;
  const Player* player = Live().Player.get();
  // Id 42 and token abc give "42 abc". Without a player only the space between them is copied.
  window->SetClipboard(player ? Format("{0} {1}", player->GetId(), player->StoreToken) : " ");
  ErrorNotifier::ShowAlert("I_STORE_TOKEN_COPIED");
}

}  // namespace Zemlo
