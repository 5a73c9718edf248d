/*
 * Lets templates wire the change event and call Refresh as a handler.
 */
#include "framework/ui/widgets/Piece.h"

#include "engine/base/Type.h"

namespace Halvik {

TYPE(PieceBase, Component) {
  Event("_onPieceChanged", &PieceBase::_onPieceChanged);
  Handler("Refresh", &PieceBase::Refresh);
}

}  // namespace Halvik
