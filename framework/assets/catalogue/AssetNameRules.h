#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

// A versioned file name is the catalogue name, "_", the 32 lower-case hexadecimal digits of the content's MD5 digest,
// "." and the extension.
namespace Halvik::AssetNameRules {

// Also drops a platform prefix ("i_", "a_", "null_") and a version prefix ("1.2.3_").
std::string GetAssetBundleName(std::string_view fileName);
std::string RemoveHashAndBundleSuffix(std::string_view fileName);
// Returns the first digest in the name.
std::optional<std::string> GetHash(std::string_view fileName);

// A versioned file name, taken apart at its last digest. The views point into the file name.
struct VersionedName {
  std::string_view Name;
  std::string_view Hash;  // in either letter case
};
// Returns nullopt unless the name has "_", a digest and "." in a row.
std::optional<VersionedName> Split(std::string_view fileName);
// Compares hexadecimal digests, ignoring letter case.
bool IsSameHash(std::string_view first, std::string_view second);

// True if the name can only denote a file directly inside a folder: it is not empty, "." or "..", and has no separator
// or control character. Names from the server must pass this test before they become paths.
bool IsSafeFileName(std::string_view fileName);

}  // namespace Halvik::AssetNameRules
