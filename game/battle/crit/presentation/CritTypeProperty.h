#pragma once

#include "framework/ui/panels/PanelType.h"
#include "game/shell/binding/Property.h"

namespace Zemlo {

// The panel that shows a critical hit.
class CritTypeProperty : public ComparedProperty<Halvik::PanelType> {};

}  // namespace Zemlo
