/*
 * Gives the skin wardrobe and the frame chooser their panel types.
 */
#pragma once

#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

enum class SkinsPanelType { HeroSkinEditPanel, ChangeUserFrame };

}  // namespace Zemlo
