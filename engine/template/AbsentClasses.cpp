/*
 * Stores one replaceable predicate and asks it about class names; without one, no class counts as
 * absent.
 */
#include "engine/template/AbsentClasses.h"

namespace Engine {

namespace {
AbsentClasses::Test test = nullptr;
}

void AbsentClasses::Use(Test isAbsent) {
  test = isAbsent;
}

bool AbsentClasses::Contains(std::string_view className) {
  return test != nullptr && test(className);
}

}  // namespace Engine
