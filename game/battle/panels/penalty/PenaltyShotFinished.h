#pragma once

#include "framework/core/IEventData.h"

namespace Zemlo {

// The player's penalty shot at the end of a line has been shown.
struct PenaltyShotFinished : IEventData {};

}  // namespace Zemlo
