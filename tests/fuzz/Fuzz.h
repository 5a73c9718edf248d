#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Code that reads data from outside, and valid data to begin with:
//
//   FUZZ(Sounds, "sounds", [] { return FilesBelow("content/sounds", ".wav"); }) { Sound::Decode(input); }
//
// A std::runtime_error is the right answer to damaged data. Every other exception is a failure.

namespace Fuzz {

using Inputs = std::vector<std::string>;

struct Target {
  Target(std::string_view name, void (*run)(std::string_view input), std::function<Inputs()> seeds,
         void (*repair)(std::string& input) = nullptr);

  const std::string_view Name;
  void (*const Run)(std::string_view input);
  const std::function<Inputs()> Seeds;
  void (*const Repair)(std::string& input);  // corrects checksums, so that the damage gets past them; may be null
};

// Returns the contents of small files of this kind, from the smallest to larger ones.
Inputs FilesBelow(const std::filesystem::path& folder, std::string_view extension, std::size_t count = 20);

}  // namespace Fuzz

#define FUZZ(Function, Name, ...)                                          \
  static void Function(std::string_view input);                            \
  static const Fuzz::Target Function##Target(Name, Function, __VA_ARGS__); \
  static void Function([[maybe_unused]] std::string_view input)
