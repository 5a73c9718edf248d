#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// Samples in memory.
struct Sound {
  int Rate = 0;
  int Channels = 1;
  std::vector<std::int16_t> Samples;  // of all channels in turn

  // A WAV of 16 bits with one or two channels; everything else throws std::runtime_error.
  static Sound Decode(std::string_view file);

  std::size_t Length() const { return Samples.size() / static_cast<std::size_t>(Channels); }
  double Seconds() const { return Rate == 0 ? 0 : static_cast<double>(Length()) / Rate; }
};

}  // namespace Engine
