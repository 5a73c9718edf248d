// sounds RECIPES EVENTS BANK [FOLDER]: synthesises the recipes and writes them to a bank together with the event index.
// If FOLDER is given, each sound is also saved there as a WAV file.

#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>

#include "tools/sounds/Synth.h"

namespace {

std::string Read(const std::string& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) throw std::runtime_error(file + ": cannot be read");
  return std::string(std::istreambuf_iterator<char>(stream), {});
}

// A bare file name has an empty parent path, so the path is made absolute first and there is
// always a folder to create.
void Write(const std::filesystem::path& file, const std::string& bytes) {
  std::filesystem::create_directories(std::filesystem::absolute(file).parent_path());
  std::ofstream stream(file, std::ios::binary);
  stream << bytes;
  // Closing writes out what is still buffered, so the check below also catches errors such as a
  // full disk.
  stream.close();
  if (!stream) throw std::runtime_error(file.string() + ": cannot be written");
}

// Writes mono if both channels are identical.
std::string ToWav(std::vector<std::int16_t> samples) {
  // Samples come in left and right pairs, so their count must be even. No samples at all count as
  // mono.
  bool isMono = true;
  for (std::size_t index = 0; index < samples.size(); index += 2) isMono &= samples[index] == samples[index + 1];
  if (isMono) {
    // Works in place because the write position never overtakes the read position: 5 5 7 7 becomes
    // 5 7.
    for (std::size_t index = 0; index < samples.size(); index += 2) samples[index / 2] = samples[index];
    samples.resize(samples.size() / 2);
  }
  const std::uint16_t channels = isMono ? 1 : 2;
  const auto size = static_cast<std::uint32_t>(samples.size() * 2);
  std::string bytes;
  // The type of the argument decides how many bytes are written, hence the exact types below.
  // Bytes go out in memory order, which suits WAV on little-endian machines.
  const auto put = [&](auto number) { bytes.append(reinterpret_cast<const char*>(&number), sizeof(number)); };
  bytes += "RIFF";
  // Counts everything after this field: 200 bytes of samples give 236 here and a file of 244
  // bytes.
  put(size + 36);
  bytes += "WAVEfmt ";
  put(std::uint32_t{16});
  put(std::uint16_t{1});
  put(channels);
  put(static_cast<std::uint32_t>(SampleRate));
  put(static_cast<std::uint32_t>(SampleRate) * channels * 2);
  put(static_cast<std::uint16_t>(channels * 2));
  put(std::uint16_t{16});
  bytes += "data";
  put(size);
  return bytes.append(reinterpret_cast<const char*>(samples.data()), size);
}

void Run(const std::vector<std::string>& arguments) {
  if (arguments.size() < 3) throw std::runtime_error("sounds RECIPES EVENTS BANK [FOLDER]");
  std::string sounds;
  std::string places;
  for (const Recipe& recipe : ReadRecipes(arguments[0])) {
    std::string wav;
    try {
      wav = ToWav(Play(recipe));
    } catch (const std::exception& error) {
      throw std::runtime_error(arguments[0] + ": " + recipe.Name + ": " + error.what());
    }
    std::ostringstream place;
    // An entry holds offset and length, counted from the first byte after the index. Sounds of 244
    // and 444 bytes get [0,244] and [244,444], so the offset must be taken before the sound is
    // appended.
    place << (places.empty() ? "" : ",") << '"' << recipe.Name << "\":[" << sounds.size() << "," << wav.size() << "]";
    places += place.str();
    sounds += wav;
    if (arguments.size() > 3) Write(std::filesystem::path(arguments[3]) / (recipe.Name + ".wav"), wav);
  }

  std::string events = Read(arguments[1]);
  const std::size_t begin = events.find('{');
  if (begin == std::string::npos) throw std::runtime_error(arguments[1] + ": not a JSON object");
  events.erase(0, begin + 1);
  // A newline ends the index and the sounds follow it, so the events must not contain one. Their
  // own closing brace closes the merged object.
  std::erase(events, '\n');
  Write(arguments[2], "{\"sounds\":{" + places + "}," + events + "\n" + sounds);
}

}  // namespace

int main(int argc, char** argv) {
  try {
    Run({argv + 1, argv + argc});
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
