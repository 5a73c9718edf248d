// Feeds damaged input to one of the targets, until it fails or a limit is reached:
//   fuzz TARGET FOLDER [OPTION...]    FOLDER receives the input that fails; the options are those of libFuzzer
//   fuzz TARGET FILE...               replays inputs
//   fuzz                              lists the targets
#include <algorithm>
#include <atomic>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <random>
#include <stdexcept>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/base/File.h"
#include "engine/math/Random.h"
#include "tests/fuzz/Fuzz.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/WrongValues.h"

// The driver of libFuzzer, called from main below, so that the program can choose a target and
// start the engine before any input runs.
extern "C" int LLVMFuzzerRunDriver(int* count, char*** arguments, int (*run)(const std::uint8_t*, std::size_t));
// Changes the data in place and returns the new size, which is at most maxSize.
extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t maxSize);

namespace fs = std::filesystem;

namespace Fuzz {
namespace {

constexpr std::size_t MaxLoggedBytes = 1 << 20;  // for one input

// Targets register from the constructors of static objects in several source files, whose order is
// not defined. A static inside a function exists from the first call on, whichever file comes
// first.
std::vector<const Target*>& Targets() {
  static std::vector<const Target*> targets;
  return targets;
}
// Set by main before the driver starts. RunOne and the mutator use it without a check.
const Target* current = nullptr;
// Atomic, so that the log observer may add to it from another thread.
std::atomic<std::size_t> loggedBytes = 0;

// Runs one input for libFuzzer. The log count and the random seeds are reset first, so that an
// input that is replayed draws the same random numbers. Exceptions other than std::runtime_error
// are not caught and so end the process as a failure.
int RunOne(const std::uint8_t* data, std::size_t size) {
  loggedBytes = 0;
  Engine::Random::UseFixedSeeds(1);
  try {
    current->Run({reinterpret_cast<const char*>(data), size});
  } catch (const std::runtime_error&) {  // how damaged data is refused
  }
  if (loggedBytes > MaxLoggedBytes) {
    std::cerr << "one input has logged " << loggedBytes << " bytes\n";
    // Aborting makes libFuzzer report the input as a crash and keep it, so a flood of log text
    // counts as a failure too.
    std::abort();
  }
  return 0;
}

}  // namespace

Target::Target(std::string_view name, void (*run)(std::string_view input), std::function<Inputs()> seeds,
               void (*repair)(std::string& input))
    : Name(name), Run(run), Seeds(std::move(seeds)), Repair(repair) {
  // Only the address is kept, so a target must live as long as the program, as the static ones
  // made by FUZZ do.
  Targets().push_back(this);
}

Inputs FilesBelow(const fs::path& folder, std::string_view extension, std::size_t count) {
  constexpr std::uintmax_t maxSize = 40'000;  // larger files take too long
  std::vector<std::pair<std::uintmax_t, fs::path>> files;
  for (const auto& entry : fs::recursive_directory_iterator(folder, fs::directory_options::follow_directory_symlink)) {
    const bool isWanted = entry.path().extension() == extension && entry.file_size() <= maxSize;
    if (isWanted) files.emplace_back(entry.file_size(), entry.path());
  }
  // Orders by size and then by path, so the choice does not depend on the order in which the
  // folder is read.
  std::ranges::sort(files);
  count = std::min(count, files.size());
  Inputs contents;
  for (std::size_t index = 0; index < count; ++index) {
    // Spreads the choice evenly over the sizes: of 10 files, a count of 4 takes those at 0, 2, 5
    // and 7. With no files count is 0, and the loop with its division never runs.
    contents.push_back(Engine::ReadFile(files[index * files.size() / count].second).value());
  }
  return contents;
}

}  // namespace Fuzz

// Called by libFuzzer.
extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t maxSize,
                                               unsigned seed) {
  std::minstd_rand random(seed);
  std::string input(reinterpret_cast<const char*>(data), size);
  // Bytes changed at random would mostly break the syntax of JSON or XML, so three of four such
  // inputs get wrong values instead.
  const bool isText = input.starts_with('{') || input.starts_with('<');
  if (isText && random() % 4 > 0) {
    ReplaceWithWrongValues(input, random);
  } else {
    input.resize(LLVMFuzzerMutate(data, size, maxSize));
    // The mutation happened in data, and resize has only set the length, so the bytes still have
    // to be copied over.
    std::memcpy(input.data(), data, input.size());
  }
  // One time in four the checksums stay as they are, so that the check itself is also tried.
  if (Fuzz::current->Repair != nullptr && random() % 4 > 0) Fuzz::current->Repair(input);
  // Wrong values can make the text longer than the buffer, which holds maxSize bytes.
  input.resize(std::min(input.size(), maxSize));
  std::memcpy(data, input.data(), input.size());
  return input.size();
}

int main(int count, char** arguments) {
  using Fuzz::Targets;
  if (count < 3) {
    for (const Fuzz::Target* target : Targets()) std::cout << target->Name << '\n';
    return 0;
  }
  const auto found = std::ranges::find(Targets(), std::string_view(arguments[1]), &Fuzz::Target::Name);
  if (found == Targets().end()) {
    std::cerr << "there is no target \"" << arguments[1] << "\"\n";
    return 2;
  }
  Fuzz::current = *found;

  const TemporaryFolder data;
  Engine::Application::Start({.DataFolder = data});
  // One level above Exception, to keep the terminal quiet while the observer counts the text.
  Engine::Console::SetTerminalLevel(static_cast<Engine::LogType>(static_cast<int>(Engine::LogType::Exception) + 1));
  Engine::Console::SetObserver([](Engine::LogType, std::string_view text) { Fuzz::loggedBytes += text.size(); });

  std::vector<std::string> options(arguments + 2, arguments + count);
  // The driver expects the program first and knows nothing of targets: "fuzz pictures out -runs=9"
  // becomes "fuzz out -runs=9". That puts the folder at options[1], which is replaced below.
  options.insert(options.begin(), arguments[0]);
  if (const fs::path output = arguments[2]; !fs::is_regular_file(output)) {
    const fs::path seeds = output / "seeds";
    // The seeds are written anew on each run, and whatever libFuzzer added among them goes too.
    // Failing inputs lie one level higher and stay.
    fs::remove_all(seeds);
    fs::create_directories(seeds);
    int number = 0;
    for (const std::string& seed : Fuzz::current->Seeds()) {
      Engine::ReplaceFile(seeds / std::to_string(++number), seed, false);
    }
    options[1] = seeds;
    // The prefix is put directly before the file name, hence the slash.
    options.push_back("-artifact_prefix=" + output.string() + "/");
    options.push_back("-keep_seed=1");  // also where the code was compiled without counters
  }
  std::vector<char*> pointers;
  // These point into the strings of options, which must not change from here on.
  for (std::string& option : options) pointers.push_back(option.data());
  pointers.push_back(nullptr);
  int pointerCount = static_cast<int>(options.size());
  char** pointerList = pointers.data();
  return LLVMFuzzerRunDriver(&pointerCount, &pointerList, Fuzz::RunOne);
}
