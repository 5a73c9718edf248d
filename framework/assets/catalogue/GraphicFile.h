#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

// One version of a file: its digest and size for each platform and quality. Stored as a JSON array of the 13 fields in
// the order below. An absent digest is an empty string.
struct GraphicFile {
  std::string Version;  // the lowest game version that may use this row
  std::string HashPng;
  std::string HashAndroid;
  std::string HashIos;
  std::string HashAndroidSd;
  std::string HashIosSd;
  std::int64_t SizePng = 0;
  std::int64_t SizeAndroid = 0;
  std::int64_t SizeIos = 0;
  std::int64_t SizeAndroidSd = 0;
  std::int64_t SizeIosSd = 0;
  std::string HashSound;
  std::int64_t SizeSound = 0;

  Halvik::Version VersionNumber{{0, 0}};  // Version, parsed when the row is read

  bool IsValid(const Halvik::Version& gameVersion, Platform platform) const;

  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
};

// The versions of one file. The first valid row applies.
struct GraphicFileVersions {
  std::uint64_t Key = 0;  // the file id
  std::vector<GraphicFile> Rows;

  void SetKey(std::uint64_t key) { Key = key; }
  // Returns the row that applies, or null.
  const GraphicFile* FindValid(const Version& gameVersion, Platform platform) const;
  bool IsValid(const Version& gameVersion) const { return FindValid(gameVersion, DeviceInfo::Platform()) != nullptr; }

  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
};

}  // namespace Halvik
