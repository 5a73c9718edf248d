/*
 * Mixes on one thread while another keeps starting, changing, pausing and stopping voices, then
 * checks that the mixer ends in silence.
 */
#include <array>
#include <atomic>
#include <thread>

#include <gtest/gtest.h>

#include "engine/sound/AudioMixer.h"

namespace Engine {

TEST(AudioMixerThreads, MixesWhileAnotherThreadChangesVoices) {
  AudioMixer mixer;
  std::atomic<bool> isOver = false;
  std::atomic<int> audibleBuffers = 0;
  std::thread device([&] {
    std::array<float, 256> samples{};
    while (!isOver) {
      mixer.Mix(samples);
      audibleBuffers += samples[255] != 0;
    }
  });
  const auto sound =
      std::make_shared<const Sound>(Sound{.Rate = 48'000, .Samples = std::vector<std::int16_t>(100, 500)});
  // Runs on past 2,000 rounds until a buffer had sound, so the test cannot pass without the two
  // threads having overlapped.
  for (int round = 0; round < 2'000 || audibleBuffers == 0; ++round) {
    const AudioMixer::Voice voice = mixer.Play(sound, {1, 1}, 1, round % 2 == 0);
    mixer.Change(voice, {0.5f, 0.5f}, 2);
    if (round % 3 == 0) mixer.Pause(voice, true);
    mixer.Stop(voice);
  }
  isOver = true;
  device.join();
  std::array<float, 256> samples{};
  // The first buffer may still hold a fading remainder, so the second is judged.
  mixer.Mix(samples);
  mixer.Mix(samples);
  EXPECT_EQ(samples[255], 0);
}

}  // namespace Engine
