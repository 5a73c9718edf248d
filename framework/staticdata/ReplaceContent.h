#pragma once

#include <string_view>

#include "framework/data/Bridge.h"

namespace Halvik {

// Replaces the content of `held` with `next` in place. Unlike a server update, a static data line is the whole entry,
// so omitted members are cleared.
void ReplaceContent(Bridge& held, Bridge& next);

}  // namespace Halvik
