/*
 * Adds all playing voices into one stereo buffer, resampling each to the output rate. Control
 * calls only edit the voice list under the mutex, and the next Mix picks up the changes. A voice
 * leaves the list when Add reports its end or when Remove is called.
 */
#include "engine/sound/AudioMixer.h"

#include <algorithm>
#include <cmath>

namespace Engine {

AudioMixer::Voice AudioMixer::Play(std::shared_ptr<const Sound> sound, Loudness loudness, float pitch, bool isLooping) {
  const std::scoped_lock lock(_mutex);
  // Ids start at 1, so callers can use 0 for no voice. Now equals Next, so the first buffer has no
  // volume ramp.
  _playing.push_back({.Id = ++_last,
                      .What = std::move(sound),
                      .Now = loudness,
                      .Next = loudness,
                      .Pitch = pitch,
                      .IsLooping = isLooping});
  return _last;
}

// An unknown id is ignored, because Mix may already have removed the voice.
template <class F>
void AudioMixer::With(Voice voice, F change) {
  const std::scoped_lock lock(_mutex);
  const auto found = std::ranges::find(_playing, voice, &Playing::Id);
  if (found != _playing.end()) change(*found);
}

void AudioMixer::Change(Voice voice, Loudness loudness, float pitch) {
  With(voice, [&](Playing& playing) {
    playing.Next = loudness;
    playing.Pitch = pitch;
  });
}
void AudioMixer::Pause(Voice voice, bool isPaused) {
  With(voice, [&](Playing& playing) { playing.IsPaused = isPaused; });
}
void AudioMixer::Stop(Voice voice) {
  With(voice, [](Playing& playing) {
    playing.Next = {0, 0};
    playing.IsStopping = true;
    // Mix skips paused voices, so a voice left paused would neither fade out nor be removed.
    playing.IsPaused = false;
  });
}
void AudioMixer::Remove(Voice voice) {
  const std::scoped_lock lock(_mutex);
  std::erase_if(_playing, [voice](const Playing& playing) { return playing.Id == voice; });
}

void AudioMixer::Mix(std::span<float> output) {
  std::ranges::fill(output, 0.f);
  {
    const std::scoped_lock lock(_mutex);
    // A paused voice is not passed to Add, so it keeps its place and stays in the list.
    std::erase_if(_playing, [&](Playing& playing) { return !playing.IsPaused && !Add(playing, output); });
  }
  for (float& sample : output) sample = std::clamp(sample, -1.f, 1.f);
}

// Mixes one voice into the output. Returns false when it has finished.
bool AudioMixer::Add(Playing& playing, std::span<float> output) {
  const Sound& sound = *playing.What;
  const auto channels = static_cast<std::size_t>(sound.Channels);
  const std::size_t length = sound.Length();
  // Source frames per output frame: a 24000 Hz sound at pitch 1 advances by 0.5.
  const double step = static_cast<double>(playing.Pitch) * sound.Rate / Rate;
  const std::size_t frames = output.size() / 2;
  const float slope = 1.f / static_cast<float>(std::max<std::size_t>(frames, 1));
  const auto sample = [&](std::size_t frame, std::size_t channel) {
    // Interpolation may ask for one frame past the end. A loop takes its first frame there, other
    // sounds repeat the last.
    if (frame >= length) frame = playing.IsLooping ? frame - length : length - 1;
    return static_cast<float>(sound.Samples[frame * channels + channel]) / 32768;
  };

  for (std::size_t frame = 0; frame < frames; ++frame) {
    if (playing.Place >= static_cast<double>(length)) {
      if (!playing.IsLooping) return false;
      // The remainder keeps the overshoot, so the loop stays in time. With 100 frames, place 100.5
      // becomes 0.5.
      playing.Place = std::fmod(playing.Place, static_cast<double>(length));
    }
    const auto place = static_cast<std::size_t>(playing.Place);
    const float between = static_cast<float>(playing.Place - static_cast<double>(place));
    const float share = static_cast<float>(frame) * slope;
    const auto interpolated = [&](std::size_t channel) {
      const float from = sample(place, channel);
      return from + (sample(place + 1, channel) - from) * between;
    };
    const float left = interpolated(0);
    const float right = channels == 2 ? interpolated(1) : left;
    output[frame * 2] += left * std::lerp(playing.Now.Left, playing.Next.Left, share);
    output[frame * 2 + 1] += right * std::lerp(playing.Now.Right, playing.Next.Right, share);
    playing.Place += step;
  }
  // The next ramp starts where this one ended. A stopping voice has now faded to zero over one
  // buffer and can go.
  playing.Now = playing.Next;
  return !playing.IsStopping;
}

}  // namespace Engine
