#pragma once

#include "engine/base/Json.h"

namespace Halvik {

// For flags that arrive in many forms: true, 1, "1" and "true" in any letter case are true, all else is false.
struct BoolConverter {
  static bool Read(JsonReader& reader);
};

}  // namespace Halvik
