/*
 * Synthesises a recipe into interleaved 16-bit stereo samples. Play creates a Player, whose
 * constructor sizes the track; Run then mixes the tones of all layers into it, adds reverb, and
 * either wraps the tail into the loop or trims the end. Each tone is built sample by sample from
 * summed sine partials or filtered noise, then shaped by an envelope. Oscillator and filter state
 * lives in members that are reset for every voice, so voices must be rendered one after the other.
 * Play finally scales the result to a fixed peak.
 */
#include "tools/sounds/Synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>
#include <random>
#include <stdexcept>

namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;
constexpr float Rate = SampleRate;

struct Partial {
  float Ratio;
  float Amount;
  float Fading = 1;  // decay rate relative to the fundamental
};

struct Instrument {
  std::vector<Partial> Partials;  // if empty, band-passed noise is used
  float Attack = 0.002f;
  float Decay = 0;  // seconds until inaudible; 0 sustains
  float Release = 0.02f;
  float Spread = 0;   // detuning of three voices, in cents
  float Vibrato = 0;  // depth as a fraction of the frequency, at 6 Hz
  float Trill = 0;    // whistle warble
  float Drop = 0;     // initial pitch drop, for drums
};

// Fields left out keep their defaults. Player stores partial state in arrays of 8, so an
// instrument can have at most 8 partials.
const std::map<std::string, Instrument>& Instruments() {
  static const std::map<std::string, Instrument> instruments{
      {"sine", {.Partials = {{1, 1}}}},
      {"soft", {.Partials = {{1, 1}, {2, 0.2f, 2}, {3, 0.08f, 3}}, .Attack = 0.004f, .Decay = 0.6f, .Release = 0.05f}},
      {"marimba",
       {.Partials = {{1, 1}, {3.98f, 0.3f, 3}, {9.9f, 0.1f, 8}}, .Attack = 0.001f, .Decay = 1, .Release = 0.1f}},
      {"bell",
       {.Partials = {{1, 1}, {2, 0.5f, 1.5f}, {2.76f, 0.4f, 2}, {5.4f, 0.2f, 3.5f}, {8.9f, 0.1f, 6}},
        .Attack = 0.001f,
        .Decay = 2.4f,
        .Release = 0.2f}},
      {"pluck",
       {.Partials = {{1, 1}, {2, 0.5f, 1.4f}, {3, 0.33f, 2}, {4, 0.22f, 2.7f}, {5, 0.15f, 3.5f}, {6, 0.1f, 4.5f}},
        .Attack = 0.002f,
        .Decay = 1.5f,
        .Release = 0.1f}},
      {"bass",
       {.Partials = {{1, 1}, {2, 0.45f, 1.6f}, {3, 0.18f, 2.5f}}, .Attack = 0.006f, .Decay = 1.8f, .Release = 0.05f}},
      {"brass",
       {.Partials = {{1, 1}, {2, 0.8f}, {3, 0.6f}, {4, 0.42f}, {5, 0.28f}, {6, 0.17f}, {7, 0.1f}},
        .Attack = 0.035f,
        .Release = 0.09f,
        .Spread = 5,
        .Vibrato = 0.003f}},
      {"pad", {.Partials = {{1, 1}, {2, 0.3f}, {3, 0.12f}, {4, 0.05f}}, .Attack = 0.5f, .Release = 0.9f, .Spread = 9}},
      {"whistle", {.Partials = {{1, 1}, {2, 0.06f}}, .Attack = 0.015f, .Release = 0.04f, .Trill = 1}},
      {"drum",
       {.Partials = {{1, 1}, {1.6f, 0.25f, 2}}, .Attack = 0.001f, .Decay = 0.45f, .Release = 0.05f, .Drop = 1.6f}},
      {"noise", {.Attack = 0.001f, .Release = 0.03f}},
  };
  return instruments;
}

using Track = std::vector<std::array<float, 2>>;

// Renders one recipe, once: Run moves the track out. The recipe is held by reference and must
// outlive the player.
class Player {
 public:
  explicit Player(const Recipe& recipe) : _recipe(recipe) {
    float end = recipe.Loop;
    for (const Layer& layer : recipe.Layers) {
      const auto count = static_cast<float>(layer.Notes.size()) * static_cast<float>(layer.Times);
      // The last note starts after count - 1 steps. The extra second leaves room for the release,
      // at most 0.9 in the table. Four notes with step and length 0.1 need 0.3 + 0.1 + 1 = 1.4
      // seconds.
      end = std::max(end, layer.At + layer.Step * (count - 1) + layer.For + 1);
    }
    // Reverb rings on after the last note, hence the extra 1.5 seconds.
    _track.resize(static_cast<std::size_t>((end + (recipe.Room > 0 ? 1.5f : 0)) * Rate));
  }

  Track Run() {
    for (const Layer& layer : _recipe.Layers) Add(layer);
    // Reverb comes before wrapping, so that its tail also flows into the start of the loop. A loop
    // is not trimmed, as that would change its length.
    if (_recipe.Room > 0) AddRoom();
    if (_recipe.Loop > 0) {
      Wrap(static_cast<std::size_t>(_recipe.Loop * Rate));
    } else {
      CutSilence();
    }
    return std::move(_track);
  }

 private:
  void Add(const Layer& layer) {
    const auto found = Instruments().find(layer.Instrument);
    if (found == Instruments().end()) throw std::runtime_error("there is no instrument \"" + layer.Instrument + "\"");
    // A copy, so that the layer's overrides do not alter the shared table.
    Instrument instrument = found->second;
    if (layer.Attack >= 0) instrument.Attack = layer.Attack;
    if (layer.Decay >= 0) instrument.Decay = layer.Decay;
    float at = layer.At;
    for (int time = 0; time < layer.Times; ++time) {
      for (const Layer::Note& note : layer.Notes) {
        // Keeps chords about as loud as single notes: four tones get 1 / sqrt(4) = 0.5 each. The
        // maximum avoids dividing by zero for a rest.
        const float share = 1 / std::sqrt(static_cast<float>(std::max<std::size_t>(note.Tones.size(), 1)));
        for (const auto& [from, to] : note.Tones) AddTone(instrument, layer, at, from, to, share);
        at += layer.Step;
      }
    }
  }

  void AddTone(const Instrument& instrument, const Layer& layer, float at, float from, float to, float share) {
    const auto start = static_cast<std::size_t>(at * Rate);
    const auto length = static_cast<std::size_t>((layer.For + instrument.Release) * Rate);
    const float volume = layer.Volume * share;
    // Panning lowers the far side and leaves the near one: 0.5 gives left 0.5 and right 1.
    const float left = volume * std::min(1.f, 1 - layer.Pan);
    const float right = volume * std::min(1.f, 1 + layer.Pan);
    const int voices = instrument.Spread > 0 ? 3 : 1;
    for (int voice = 0; voice < voices; ++voice) {
      // Three voices are offset by -1, 0 and 1 times Spread; a single voice gets offset 0 and so a
      // factor of 1.
      const float detune = std::exp2(instrument.Spread * static_cast<float>(voice - voices / 2) / 1200);
      // Pan the outer voices to the sides.
      const float lean = voices == 1 ? 0 : 0.4f * static_cast<float>(voice - 1);
      float phase = 0;
      _band = {};
      for (std::size_t step = 0; step < length && start + step < _track.size(); ++step) {
        const float time = static_cast<float>(step) / Rate;
        // Glides by equal ratios, as pitch is heard: 900>300 passes about 520 Hz halfway. The
        // minimum holds the end frequency during the release.
        float tone = detune * from * std::pow(to / from, std::min(time / layer.For, 1.f));
        if (instrument.Vibrato > 0) tone *= 1 + instrument.Vibrato * std::sin(Turn * 6 * time);
        if (instrument.Trill > 0) tone *= 1 + 0.03f * std::sin(Turn * 31 * time);
        // Starts at 1 + Drop times the frequency, 2.6 for the drum, and falls to the normal pitch
        // within a fraction of a second.
        if (instrument.Drop > 0) tone *= 1 + instrument.Drop * std::exp(-time * 45);
        phase += tone / Rate;
        // Stays within one turn, which preserves float precision; Sum relies on it to recognise a
        // wrap.
        phase -= std::floor(phase);
        float value = instrument.Partials.empty() ? Noise(tone) : Sum(instrument, phase, time, step);
        value *= Shape(instrument, layer.For, time) / static_cast<float>(voices);
        if (instrument.Trill > 0) value *= 0.75f + 0.25f * std::sin(Turn * 31 * time);
        _track[start + step][0] += value * left * (1 - lean);
        _track[start + step][1] += value * right * (1 + lean);
      }
    }
  }

  static float Shape(const Instrument& instrument, float held, float time) {
    // The lower bound of half a millisecond avoids dividing by zero when a layer sets attack to 0.
    float value = std::min(1.f, time / std::max(instrument.Attack, 0.0005f));
    // Applies to noise alone, because Sum already fades each partial at its own rate. exp(-6.9) is
    // about 0.001, so Decay is the time to fall to a thousandth.
    if (instrument.Partials.empty() && instrument.Decay > 0) value *= std::exp(-6.9f * time / instrument.Decay);
    // A straight ramp that reaches zero Release seconds after the note ends.
    if (time > held) value *= std::max(0.f, 1 - (time - held) / instrument.Release);
    return value;
  }

  float Sum(const Instrument& instrument, float phase, float time, std::size_t step) {
    // Updating the decay every 64 samples is accurate enough.
    if (step % 64 == 0) {
      for (std::size_t index = 0; index < instrument.Partials.size(); ++index) {
        const Partial& partial = instrument.Partials[index];
        const float fading = instrument.Decay > 0 ? std::exp(-6.9f * time * partial.Fading / instrument.Decay) : 1;
        _amounts[index] = partial.Amount * fading;
      }
      // Step 0 marks a new voice, so AddTone has to start counting there.
      if (step == 0) _phases = {}, _before = 0;
    }
    float sum = 0;
    for (std::size_t index = 0; index < instrument.Partials.size(); ++index) {
      const float ratio = instrument.Partials[index].Ratio;
      // Harmonics derive from the base phase; inharmonic partials track their own.
      float own = phase * ratio;
      // When phase wraps from 1 to 0, a whole-number ratio jumps by whole turns, which sine does
      // not show. Other ratios would click, so they add up the movement instead.
      if (ratio != std::floor(ratio)) {
        float moved = phase - _before;
        // Undoes the wrap: from 0.98 to 0.01 is -0.97, which becomes 0.03.
        if (moved < 0) moved += 1;
        own = _phases[index] += moved * ratio;
      }
      sum += _amounts[index] * std::sin(Turn * own);
    }
    _before = phase;
    return sum;
  }

  // White noise, band-pass filtered around the frequency.
  float Noise(float tone) {
    const float white = std::uniform_real_distribution<float>(-1, 1)(_random);
    // Capping the frequency at Rate / 6 limits the coefficient to 2 * sin(pi / 6) = 1, which keeps
    // the filter from running away.
    const float speed = 2 * std::sin(std::numbers::pi_v<float> * std::min(tone, Rate / 6) / Rate);
    _band[0] += speed * _band[1];
    const float high = white - _band[0] - 0.7f * _band[1];
    _band[1] += speed * high;
    return _band[1];
  }

  // Reverb: four parallel comb filters followed by two all-pass filters.
  void AddRoom() {
    for (std::size_t side = 0; side < 2; ++side) {
      std::vector<float> wet(_track.size());
      for (const float seconds : {0.0297f, 0.0371f, 0.0411f, 0.0437f}) {
        // The right side gets delays 0.7 ms longer, so the two sides differ and the room sounds
        // wide.
        const auto delay = static_cast<std::size_t>((seconds + 0.0007f * static_cast<float>(side)) * Rate);
        std::vector<float> echo(_track.size());
        float dull = 0;
        for (std::size_t step = 0; step < _track.size(); ++step) {
          const float back = step < delay ? 0 : echo[step - delay];
          // Averages the echo with its past, so high frequencies die away sooner than low ones.
          dull += 0.5f * (back - dull);
          // The feedback of 0.78 is below 1, so the echoes fade out.
          echo[step] = _track[step][side] + 0.78f * dull;
          wet[step] += 0.25f * back;
        }
      }
      for (const float seconds : {0.005f, 0.0017f}) {
        const auto delay = static_cast<std::size_t>(seconds * Rate);
        // Needs its own buffer, because later steps still read the unfiltered wet values.
        std::vector<float> blurred(wet.size());
        for (std::size_t step = 0; step < wet.size(); ++step) {
          const float before = step < delay ? 0 : wet[step - delay];
          const float after = step < delay ? 0 : blurred[step - delay];
          blurred[step] = before + 0.7f * (after - wet[step]);
        }
        wet = std::move(blurred);
      }
      for (std::size_t step = 0; step < _track.size(); ++step) _track[step][side] += _recipe.Room * wet[step];
    }
  }

  void Wrap(std::size_t length) {
    // The modulo also folds tails longer than a whole loop. With a 2 second loop in a 3 second
    // track, the last second is added to the first.
    for (std::size_t step = length; step < _track.size(); ++step) {
      for (std::size_t side = 0; side < 2; ++side) _track[step % length][side] += _track[step][side];
    }
    _track.resize(length);
  }

  void CutSilence() {
    const float loudest = Loudest(_track);
    // The limit is relative to the peak, so quiet sounds are not cut short. For a silent track it
    // is 0 and nothing is removed.
    while (!_track.empty() && std::max(std::abs(_track.back()[0]), std::abs(_track.back()[1])) < loudest / 1000) {
      _track.pop_back();
    }
  }

 public:
  static float Loudest(const Track& track) {
    float loudest = 0;
    for (const auto& [left, right] : track) loudest = std::max({loudest, std::abs(left), std::abs(right)});
    return loudest;
  }

 private:
  const Recipe& _recipe;
  Track _track;
  std::minstd_rand _random{7};  // fixed seed for reproducible builds
  // Low-pass and band-pass state of the noise filter, in this order.
  std::array<float, 2> _band{};
  // Current level of each partial, which Sum refreshes every 64 samples.
  std::array<float, 8> _amounts{};
  std::array<float, 8> _phases{};
  float _before = 0;
};

}  // namespace

std::vector<std::int16_t> Play(const Recipe& recipe) {
  const Track track = Player(recipe).Run();
  const float loudest = Player::Loudest(track);
  // Must come before the division by loudest below.
  if (loudest <= 0) throw std::runtime_error("the sound is silent");
  std::vector<std::int16_t> samples;
  samples.reserve(track.size() * 2);
  for (const auto& frame : track) {
    // The loudest sample becomes 29000, below the 16-bit limit of 32767, and half of it 14500.
    // Layer volumes therefore matter only relative to each other within a sound.
    for (const float value : frame) samples.push_back(static_cast<std::int16_t>(std::lround(value / loudest * 29'000)));
  }
  return samples;
}
