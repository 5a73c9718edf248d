#pragma once

#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Namespaces.h"

namespace Halvik {

enum class CompressionLevel { Optimal, Fastest, NoCompression };

// Creates ZIP archives in memory. Returns an empty string on failure.
struct Packer {
  using Entry = std::pair<std::string, std::string>;  // name and content

  static std::string CreateZip(std::string_view entryName, std::string_view content,
                               CompressionLevel compressionLevel = CompressionLevel::Optimal);
  static std::string CreateZip(std::span<const Entry> content,
                               CompressionLevel compressionLevel = CompressionLevel::Optimal);
};

}  // namespace Halvik
