#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {

// The thread that runs frames. It is the one that called Claim last, else the one that loaded the program.
struct MainThread {
  static void Claim();
  static bool IsCurrent();
};

}  // namespace Engine
