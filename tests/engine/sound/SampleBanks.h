#pragma once

#include <cstdint>
#include <string>

namespace Engine {

// A WAV with a constant sample value, which makes the volume easy to check.
inline std::string Wav(double seconds, std::int16_t value, std::uint32_t rate = 48'000) {
  std::string bytes;
  const auto put = [&](auto number) { bytes.append(reinterpret_cast<const char*>(&number), sizeof(number)); };
  const auto size = static_cast<std::uint32_t>(seconds * rate) * 2;
  bytes += "RIFF";
  put(size + 36);
  bytes += "WAVEfmt ";
  put(std::uint32_t{16});
  put(std::uint16_t{1});
  put(std::uint16_t{1});
  put(rate);
  put(rate * 2);
  put(std::uint16_t{2});
  put(std::uint16_t{16});
  bytes += "data";
  put(size);
  for (std::uint32_t sample = 0; sample < size / 2; ++sample) put(value);
  return bytes;
}

// A bank with two sounds: "half" lasts 0.5 s at a level of 0.5, and "one" 1 s at 0.25.
inline std::string SampleBank(const std::string& name, std::string listing) {
  std::erase(listing, '\n');  // the index must be a single line
  const std::string half = Wav(0.5, 16'384), one = Wav(1, 8'192, 8'000);
  return R"({"name":")" + name + R"(","sounds":{"half":[0,)" + std::to_string(half.size()) + R"(],"one":[)" +
         std::to_string(half.size()) + "," + std::to_string(one.size()) + "]}," + listing + "}\n" + half + one;
}

}  // namespace Engine
