#pragma once

#include <string_view>

#include "framework/data/Bridge.h"

namespace Halvik {

// Puts what `next` holds into the object that views hold. Unlike the server's messages, a line of static data is the
// whole entry: what it leaves out is gone.
void ReplaceContent(Bridge& held, Bridge& next);

}  // namespace Halvik
