#include "engine/base/Type.h"
#include "game/shell/panels/GamePanel.h"

namespace Wavecrest {

// Shows the ranking of an event. The events' own screens use the same template.
class RankingDemoPanel : public GamePanel {};
TYPE(RankingDemoPanel, GamePanel) {}

}  // namespace Wavecrest
