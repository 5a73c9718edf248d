/*
 * Registers a panel type that takes everything from GamePanel with PartsPanelSettings and adds
 * nothing.
 */
#include "engine/base/Type.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Wavecrest {

class DormantHomePanel : public Halvik::GamePanel<PartsPanelSettings> {};

TYPE(DormantHomePanel, Halvik::GamePanel<PartsPanelSettings>) {}

}  // namespace Wavecrest
