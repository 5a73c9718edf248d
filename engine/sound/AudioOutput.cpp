/*
 * Connects the mixer to the default SDL audio device. Open starts a device whose callback pulls
 * samples from the mixer, so the mixer must outlive it until Close. The functions share one device
 * id, where 0 means closed.
 */
#include "engine/sound/AudioOutput.h"

#include <SDL.h>
#include <fcntl.h>
#include <unistd.h>

#include "engine/sound/AudioMixer.h"

namespace Engine {
namespace {

SDL_AudioDeviceID device = 0;

// Discards the standard error stream, to which the system's sound libraries write while they probe for a device.
class QuietErrors {
 public:
  QuietErrors() {
    const int sink = open("/dev/null", O_WRONLY | O_CLOEXEC);
    if (sink < 0) return;
    // Keeps a copy of the real stream for the destructor. If this or the open fails, _saved stays
    // -1 and nothing is redirected or restored.
    _saved = fcntl(STDERR_FILENO, F_DUPFD_CLOEXEC, 0);
    if (_saved >= 0) dup2(sink, STDERR_FILENO);
    close(sink);
  }
  QuietErrors(const QuietErrors&) = delete;
  ~QuietErrors() {
    if (_saved < 0) return;
    dup2(_saved, STDERR_FILENO);
    close(_saved);
  }

 private:
  int _saved = -1;
};

// SDL gives the size in bytes: 1024 stereo frames of 4-byte floats are 8192 bytes, or 2048
// samples.
void FillBuffer(void* mixer, Uint8* bytes, int size) {
  static_cast<AudioMixer*>(mixer)->Mix(
      {reinterpret_cast<float*>(bytes), static_cast<std::size_t>(size) / sizeof(float)});
}

}  // namespace

bool AudioOutput::Open(AudioMixer& mixer) {
  if (device != 0) return true;
  const QuietErrors quiet;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  SDL_AudioSpec wanted{};
  wanted.freq = AudioMixer::Rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.callback = FillBuffer;
  wanted.userdata = &mixer;
  // With no allowed changes, SDL converts to the wanted format itself, so the callback can rely on
  // stereo floats at the mixer's rate.
  device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (device == 0) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  // SDL opens devices paused.
  SDL_PauseAudioDevice(device, 0);
  return true;
}

void AudioOutput::Close() {
  if (device == 0) return;
  SDL_CloseAudioDevice(device);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  device = 0;
}

bool AudioOutput::IsOpen() {
  return device != 0;
}

void AudioOutput::SetPaused(bool isPaused) {
  if (device != 0) SDL_PauseAudioDevice(device, isPaused ? 1 : 0);
}

}  // namespace Engine
