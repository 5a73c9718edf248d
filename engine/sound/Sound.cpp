/*
 * Turns the bytes of a WAV file into 16-bit samples. Decode checks the file's signature, finds the
 * format chunk and rejects what it cannot play, and only then finds and copies the samples. Reads
 * past the end give 0 and a missing chunk is empty, so truncated files fail the same checks as
 * unsupported ones.
 */
#include "engine/sound/Sound.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <stdexcept>

namespace Engine {
namespace {

static_assert(std::endian::native == std::endian::little, "WAV files are little-endian");

// Returns 0 past the end of the data.
template <class T>
T NumberAt(std::string_view data, std::size_t at) {
  T number = 0;
  // Copied bytewise because a number in the file need not be aligned for its type.
  if (data.size() >= at + sizeof(T)) std::memcpy(&number, data.data() + at, sizeof(T));
  return number;
}

// Returns the content of the first chunk with this id, up to the end of the file. Sizes that the file claims are only
// compared, never allocated.
std::string_view FindChunk(std::string_view file, std::string_view id) {
  constexpr std::size_t header = 8;
  // The first chunk follows the 12 bytes of "RIFF", a size and "WAVE".
  for (std::size_t at = 12; at + header <= file.size();) {
    const std::size_t size = NumberAt<std::uint32_t>(file, at + 4);
    if (file.substr(at, 4) == id) return file.substr(at + header, size);
    // Chunks start at even offsets: one at 12 with a size of 5 is followed by the next at 12 + 8 +
    // 5 + 1 = 26.
    at += header + size + size % 2;
  }
  return {};
}

}  // namespace

Sound Sound::Decode(std::string_view file) {
  constexpr std::uint32_t maxRate = 192'000;
  constexpr std::uint16_t pcm = 1, extensible = 0xFFFE;
  // substr throws if it starts past the end, so the start is limited for files shorter than 8
  // bytes.
  if (!file.starts_with("RIFF") || file.substr(std::min<std::size_t>(file.size(), 8), 4) != "WAVE") {
    throw std::runtime_error("not a WAV file");
  }
  const std::string_view format = FindChunk(file, "fmt ");
  const auto encoding = NumberAt<std::uint16_t>(format, 0);
  // The extensible format keeps the actual encoding at offset 24.
  const bool isPcm = encoding == pcm || (encoding == extensible && NumberAt<std::uint16_t>(format, 24) == pcm);
  const auto channels = NumberAt<std::uint16_t>(format, 2);
  const auto rate = NumberAt<std::uint32_t>(format, 4);
  const bool is16Bit = NumberAt<std::uint16_t>(format, 14) == 16;
  if (!isPcm || !is16Bit || channels < 1 || channels > 2 || rate < 1 || rate > maxRate) {
    throw std::runtime_error("only 16-bit mono or stereo sounds of up to 192 kHz are supported");
  }

  const std::string_view samples = FindChunk(file, "data");
  // An incomplete frame at the end is dropped: 10 bytes of stereo are 5 numbers, hence 2 frames.
  const std::size_t frames = samples.size() / sizeof(std::int16_t) / channels;
  if (frames == 0) throw std::runtime_error("the sound is empty");
  Sound sound{.Rate = static_cast<int>(rate), .Channels = channels};
  sound.Samples.resize(frames * channels);
  std::memcpy(sound.Samples.data(), samples.data(), sound.Samples.size() * sizeof(std::int16_t));
  return sound;
}

}  // namespace Engine
