#include "game/shell/panels/GamePanel.h"

namespace Wavecrest {

// The main screen after login. Its views keep themselves up to date.
class LivePage : public GamePanel {};

TYPE(LivePage, GamePanel) {}

}  // namespace Wavecrest
