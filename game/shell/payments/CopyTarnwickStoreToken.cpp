#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/draw/Window.h"
#include "engine/ui/Screen.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/overlays/ErrorNotifier.h"

namespace Zemlo {

// For a button that copies what the player needs to log in to the web store by hand.
class CopyTarnwickStoreToken : public Component {
 public:
  void CopyStoreToken() {
    Window* window = Screen::ShownIn();
    if (window == nullptr) return;
    const Root* root = GameServices::Data();
    const Player* player = root ? root->Player.get() : nullptr;
    window->SetClipboard(player ? Format("{0} {1}", player->GetId(), player->StoreToken) : " ");
    ErrorNotifier::ShowAlert("I_STORE_TOKEN_COPIED");
  }
};

TYPE(CopyTarnwickStoreToken, Component) {
  Handler("CopyStoreToken", &CopyTarnwickStoreToken::CopyStoreToken);
}

}  // namespace Zemlo
