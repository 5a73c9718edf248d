/*
 * Loads sound banks, checks them and hands out their decoded sounds. Read and Open split the data
 * at the first newline, ReadIndex fills the bank from the JSON before it, and Check rejects bad
 * offsets and references, so that Find can use them without further tests. Sounds are decoded on
 * first request, from memory or from the file, and cached in the bank.
 */
#include "engine/sound/AudioBank.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <stdexcept>

#include "engine/base/Console.h"
#include "engine/base/Type.h"

namespace Engine {

TYPE(AudioEffect, void) {
  Member("volume", &AudioEffect::Volume);
  Member("pitch", &AudioEffect::Pitch);
}
TYPE(AudioEvent, void) {
  Member("sounds", &AudioEvent::Sounds);
  Member("group", &AudioEvent::Group);
  Member("volume", &AudioEvent::Volume);
  Member("pitch", &AudioEvent::Pitch);
  Member("pan", &AudioEvent::Pan);
  Member("loop", &AudioEvent::IsLooping);
  Member("fadeIn", &AudioEvent::FadeIn);
  Member("fadeOut", &AudioEvent::FadeOut);
  Member("parameters", &AudioEvent::Parameters);
}
TYPE(AudioSnapshot, void) {
  Member("groups", &AudioSnapshot::Groups);
  Member("fade", &AudioSnapshot::Fade);
}
TYPE(AudioGroupSettings, void) {
  Member("in", &AudioGroupSettings::Parent);
  Member("volume", &AudioGroupSettings::Volume);
}
TYPE(AudioBank, void) {
  Member("name", &AudioBank::Name);
  Member("events", &AudioBank::Events);
  Member("snapshots", &AudioBank::Snapshots);
  Member("groups", &AudioBank::Groups);
  Member("parameters", &AudioBank::Parameters);
  // An entry must be an [offset, length] pair, which Check tests before ReadSound uses it.
  Member("sounds", &AudioBank::_places);
}

// Interpolates between the two points around the parameter and holds the end values outside them.
// With points [0, 0] and [10, 1], 2.5 gives 0.25 and 20 gives 1.
float AudioEffect::At(const std::vector<std::vector<float>>& points, float parameter) {
  if (points.empty()) return 1;
  // The comparison is strict, so the next point lies above the parameter and the one before it
  // does not. The division below therefore never has a zero divisor.
  const auto next = std::ranges::find_if(points, [&](const auto& point) { return point[0] > parameter; });
  if (next == points.begin()) return next->at(1);
  const auto& from = *std::prev(next);
  if (next == points.end()) return from[1];
  return std::lerp(from[1], next->at(1), (parameter - from[0]) / (next->at(0) - from[0]));
}

std::shared_ptr<const AudioBank> AudioBank::Read(std::string data) {
  const std::size_t end = data.find('\n');
  if (end == std::string::npos) throw std::runtime_error("the bank has no index");
  // The index is parsed before the move below, because the view points into the data.
  const auto bank = ReadIndex(std::string_view(data).substr(0, end), data.size() - end - 1);
  bank->_start = end + 1;
  bank->_data = std::move(data);
  return bank;
}

std::shared_ptr<const AudioBank> AudioBank::Open(const std::filesystem::path& file) {
  std::ifstream stream(file, std::ios::binary);
  std::string index;
  // If the file ends without a newline, getline succeeds but sets eof, so a lone unfinished line
  // is rejected too.
  if (!std::getline(stream, index) || stream.eof()) throw std::runtime_error("the bank has no index");
  const auto bank = ReadIndex(index, std::filesystem::file_size(file) - index.size() - 1);
  bank->_start = index.size() + 1;
  bank->_file = file;
  return bank;
}

std::shared_ptr<AudioBank> AudioBank::ReadIndex(std::string_view json, std::uint64_t soundsSize) {
  auto bank = std::make_shared<AudioBank>();
  std::string error;
  FromJson(json, *bank, [&](std::string_view message, std::string_view path) {
    // Later messages are dropped, so the exception names the first problem.
    if (error.empty()) error = std::string(message) + " at " + std::string(path);
  });
  if (!error.empty()) throw std::runtime_error(error);
  bank->Check(soundsSize);
  return bank;
}

void AudioBank::Check(std::uint64_t soundsSize) const {
  if (Name.empty()) throw std::runtime_error("the bank has no name");
  for (const auto& [name, place] : _places) {
    // The subtraction avoids the overflow that offset + length could have. With 100 bytes of
    // sounds, offset 90 and length 20 fail because 20 > 10.
    if (place.size() != 2 || place[0] > soundsSize || place[1] > soundsSize - place[0]) {
      throw std::runtime_error("sound \"" + name + "\" extends past the end of the file");
    }
  }
  for (const auto& [path, event] : Events) {
    if (event.Sounds.empty()) throw std::runtime_error("\"" + path + "\" has no sound");
    for (const std::string& sound : event.Sounds) {
      if (!_places.contains(sound))
        throw std::runtime_error("there is no sound \"" + sound + "\" for \"" + path + "\"");
    }
    for (const auto& [name, effect] : event.Parameters) {
      for (const auto* points : {&effect.Volume, &effect.Pitch}) {
        // AudioEffect::At reads both numbers of a point unchecked. Points compare as whole pairs,
        // so two may share a parameter if their values ascend, which makes the curve jump there.
        const bool isRight = std::ranges::all_of(*points, [](const auto& point) { return point.size() == 2; }) &&
                             std::ranges::is_sorted(*points);
        if (!isRight)
          throw std::runtime_error("parameter \"" + name + "\" of \"" + path +
                                   "\" must be [parameter, value] pairs in ascending order");
      }
    }
  }
}

std::shared_ptr<const Sound> AudioBank::Find(const std::string& sound) const {
  const auto place = _places.find(sound);
  if (place == _places.end()) return nullptr;
  // Adds an empty entry on the first request. Both the decoded sound and its fallback are stored
  // through this reference.
  std::shared_ptr<const Sound>& decoded = _sounds[sound];
  if (decoded) return decoded;
  try {
    decoded = std::make_shared<const Sound>(Sound::Decode(ReadSound(place->second[0], place->second[1])));
  } catch (const std::exception& error) {
    Console::Write(LogType::Error, "sound bank \"" + Name + "\", \"" + sound + "\": " + error.what());
    // One silent sample replaces a sound that fails to decode. It is cached too, so the error is
    // logged once and the caller still gets a sound.
    decoded = std::make_shared<const Sound>(Sound{.Rate = 1000, .Samples = {0}});
  }
  return decoded;
}

std::string AudioBank::ReadSound(std::uint64_t offset, std::uint64_t size) const {
  if (_file.empty()) return _data.substr(_start + offset, size);
  std::string sound(size, '\0');
  std::ifstream stream(_file, std::ios::binary);
  stream.seekg(static_cast<std::streamoff>(_start + offset));
  // A short read also fails here, and Find turns the exception into silence.
  if (!stream.read(sound.data(), static_cast<std::streamsize>(size))) throw std::runtime_error("cannot read the file");
  return sound;
}

}  // namespace Engine
