#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {

// The thread that runs frames: the last one to call Claim, or by default the one that started the program.
struct MainThread {
  static void Claim();
  static bool IsCurrent();
};

}  // namespace Engine
