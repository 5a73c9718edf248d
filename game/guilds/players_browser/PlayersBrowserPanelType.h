/*
 * Declares an enum for the player browser's panels, with a single value.
 */
#pragma once

namespace Zemlo {

enum class PlayersBrowserPanelType { SearchPlayersPanel };

}  // namespace Zemlo
