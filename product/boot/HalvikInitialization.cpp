/*
 * Supplies the boot component with this product's version string and game object.
 */
#include "product/boot/HalvikInitialization.h"

#include "engine/base/Type.h"
#include "product/boot/Game.h"
#include "product/boot/GameVersion.h"

namespace Wavecrest {

TYPE(HalvikInitialization, Zemlo::HalvikInitialization) {}

std::string HalvikInitialization::GameVersion() const {
  // Within this class the plain name GameVersion means the method, so the version class needs its
  // namespace.
  return Wavecrest::GameVersion::VersionString();
}

std::shared_ptr<Zemlo::Game> HalvikInitialization::CreateGame() {
  return std::make_shared<Game>();
}

}  // namespace Wavecrest
