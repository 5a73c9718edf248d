#pragma once

#include "engine/base/UndeclaredKeys.h"

namespace Halvik {

// Exists while data of the server is read. Development builds and tests then log an error for each key that no class
// declares, because the client or the server has misspelled it. Players' builds ignore such keys: the server may be
// newer.
class ServerDataScope : UndeclaredKeys::Scope {
 public:
  ServerDataScope();

  // Makes players' builds report too. For unit tests, before any thread starts.
  static void ReportInAllBuilds();
};

}  // namespace Halvik
