/*
 * Joins the three-part version and the build number into one string, and parses it once, on first
 * use.
 */
#include "product/boot/GameVersion.h"

#include "engine/base/Format.h"

namespace Wavecrest {

const Halvik::Version& GameVersion::Version() {
  static const Halvik::Version version = Halvik::Version::Parse(VersionString());
  return version;
}

std::string GameVersion::VersionString() {
  return Format("{0}.{1}", VERSION, BUILD_NUMBER);
}

}  // namespace Wavecrest
