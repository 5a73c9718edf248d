/*
 * Derives the file type from the name once, at construction, and formats the identity of a file as
 * text.
 */
#include "framework/assets/handles/AssetInfo.h"

#include "engine/base/Format.h"

namespace Halvik {

ENUM(AssetSource, Unknown, Local, Remote, Cache, Stream);

AssetInfo::AssetInfo(std::uint64_t fileId, std::string fileName, std::string shortFileName, std::int64_t fileSize)
    : ID(fileId), FileName(std::move(fileName)), ShortFileName(std::move(shortFileName)), FileSize(fileSize) {
  // Searching for both characters keeps a dot in a folder name from counting: "v1.2/icon" stops at
  // the slash and leaves Type empty.
  const std::size_t dot = FileName.find_last_of("./");
  if (dot == std::string::npos || FileName[dot] != '.') return;
  Type = FileName.substr(dot + 1);
  for (char& letter : Type) {
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  }
}

std::string AssetInfo::ToString() const {
  return Format("{0}:{1}\n{2}:{3}\n{4}:{5}", "ID", ID, "FileName", FileName, "Type", Type);
}

}  // namespace Halvik
