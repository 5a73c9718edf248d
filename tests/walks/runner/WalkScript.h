#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Walks {

using Words = std::vector<std::string>;

struct WalkLine {
  std::string Place;  // "file:number"
  Walks::Words Words;

  std::string ToString() const;
};

// Reads a walk, with every "include FILE" replaced by that file's lines. Throws if a file is missing.
std::vector<WalkLine> LoadWalk(const std::filesystem::path& file);

}  // namespace Walks
