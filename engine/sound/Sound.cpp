#include "engine/sound/Sound.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace Engine {
namespace {

template <class T>
T Take(std::string_view& bytes) {
  if (bytes.size() < sizeof(T)) throw std::runtime_error("truncated WAV file");
  T value;
  std::memcpy(&value, bytes.data(), sizeof(T));
  bytes.remove_prefix(sizeof(T));
  return value;
}

struct WavFormat {
  std::uint16_t Coding;
  std::uint16_t Channels;
  std::uint32_t Rate;
  std::uint32_t BytesPerSecond;
  std::uint16_t BytesPerFrame;
  std::uint16_t Bits;
};

}  // namespace

Sound Sound::Decode(std::string_view file) {
  if (file.size() < 12 || !file.starts_with("RIFF") || file.substr(8, 4) != "WAVE") {
    throw std::runtime_error("not a WAV file");
  }
  file.remove_prefix(12);
  Sound sound;
  while (file.size() >= 8) {
    const std::string_view name = file.substr(0, 4);
    file.remove_prefix(4);
    const std::size_t size = Take<std::uint32_t>(file);
    std::string_view chunk = file.substr(0, size);
    file.remove_prefix(std::min(file.size(), size + size % 2));
    if (name == "fmt ") {
      const WavFormat format = Take<WavFormat>(chunk);
      if (format.Coding != 1 || format.Bits != 16 || format.Channels < 1 || format.Channels > 2 || format.Rate == 0 ||
          format.Rate > 192'000) {
        throw std::runtime_error("only 16-bit mono and stereo WAV files are supported");
      }
      sound.Rate = static_cast<int>(format.Rate);
      sound.Channels = format.Channels;
    } else if (name == "data") {
      if (sound.Rate == 0) throw std::runtime_error("missing WAV format chunk");
      const std::size_t frames = chunk.size() / 2 / static_cast<std::size_t>(sound.Channels);
      if (frames == 0) break;
      sound.Samples.resize(frames * static_cast<std::size_t>(sound.Channels));
      std::memcpy(sound.Samples.data(), chunk.data(), sound.Samples.size() * 2);
      return sound;
    }
  }
  throw std::runtime_error("the sound is empty");
}

}  // namespace Engine
