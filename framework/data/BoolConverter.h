#pragma once

#include "engine/base/Json.h"

namespace Halvik {

// Parses a lenient boolean: true, 1, "1" and case-insensitive "true" are true; everything else is false.
struct BoolConverter {
  static bool Read(JsonReader& reader);
};

}  // namespace Halvik
