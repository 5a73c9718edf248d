#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// Decoded PCM audio.
struct Sound {
  int Rate = 0;
  int Channels = 1;
  std::vector<std::int16_t> Samples;  // interleaved

  // Decodes a 16-bit mono or stereo WAV file. Throws std::runtime_error for anything else.
  static Sound Decode(std::string_view file);

  std::size_t Length() const { return Samples.size() / static_cast<std::size_t>(Channels); }
  double Seconds() const { return Rate == 0 ? 0 : static_cast<double>(Length()) / Rate; }
};

}  // namespace Engine
