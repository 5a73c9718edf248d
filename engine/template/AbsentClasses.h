#pragma once

#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// Some templates list parts of many features. A program with only some of the modules, such as a test, leaves out the
// parts of the others: their elements and all references to them are skipped without an error.
class AbsentClasses {
 public:
  using Test = bool (*)(std::string_view className);

  // `isAbsent` recognises the classes of the modules that the program does not contain. By default there are none, so
  // that each unknown class is an error.
  static void Use(Test isAbsent);
  static bool Contains(std::string_view className);
};

}  // namespace Engine
