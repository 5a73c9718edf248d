#pragma once

#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The mixer groups that the sound switches control.
struct FMODAudioSettings {
  std::string MasterVcaName;  // if empty, the switches have no effect and are not restored
  std::string SfxVcaName;
  std::string MsxVcaName;
  float OnVolume = 1;
  float OffVolume = 0;
};

}  // namespace Halvik
