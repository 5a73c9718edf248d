/*
 * Pairs the identifier that TimeUtils resolves through ICU with a name, and renders both for
 * messages.
 */
#pragma once

#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

struct TimeZone {
  std::string Id;  // "Europe/Warsaw"
  std::string Name;

  std::string ToString() const { return "Time Zone: Id:" + Id + " Name:" + Name; }
};

}  // namespace Halvik
