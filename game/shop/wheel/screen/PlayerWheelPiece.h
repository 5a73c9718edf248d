#pragma once

#include "framework/ui/widgets/Piece.h"
#include "game/shop/wheel/model/WheelData.h"

namespace Zemlo {

// Holds the wheel on the screen. The widgets around the wheel are its listeners.
class PlayerWheelPiece : public Piece<WheelData> {};

}  // namespace Zemlo
