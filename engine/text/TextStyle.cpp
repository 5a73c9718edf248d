/*
 * Defines the ENUM entries for the three layout enums, listing their values.
 */
#include "engine/text/TextStyle.h"

#include "engine/base/Enum.h"

namespace Engine {

ENUM(TextAlign, Left, Center, Right);
ENUM(TextAnchor, Top, Middle, Bottom);
ENUM(TextOverflow, Spill, Ellipsis, Cut);

}  // namespace Engine
