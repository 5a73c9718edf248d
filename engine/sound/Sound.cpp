#include "engine/sound/Sound.h"

#include <cstring>
#include <limits>
#include <memory>
#include <stdexcept>
#include <string>

#include <SDL.h>

namespace Engine {

Sound Sound::Decode(std::string_view file) {
  constexpr int MaxRate = 192'000;
  if (file.size() > std::numeric_limits<int>::max()) throw std::runtime_error("the WAV file is too large");

  SDL_AudioSpec format{};
  Uint8* bytes = nullptr;
  Uint32 size = 0;
  SDL_RWops* source = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  if (SDL_LoadWAV_RW(source, SDL_TRUE, &format, &bytes, &size) == nullptr) {
    throw std::runtime_error(std::string("cannot read the WAV file: ") + SDL_GetError());
  }
  const std::unique_ptr<Uint8, void (*)(Uint8*)> owner(bytes, SDL_FreeWAV);
  if (format.format != AUDIO_S16SYS || format.channels > 2 || format.freq > MaxRate) {
    throw std::runtime_error("only 16-bit mono or stereo sounds of up to 192 kHz are supported");
  }

  Sound sound{.Rate = format.freq, .Channels = format.channels};
  const std::size_t frames = size / sizeof(std::int16_t) / format.channels;
  if (frames == 0) throw std::runtime_error("the sound is empty");
  sound.Samples.resize(frames * format.channels);
  std::memcpy(sound.Samples.data(), bytes, sound.Samples.size() * sizeof(std::int16_t));
  return sound;
}

}  // namespace Engine
