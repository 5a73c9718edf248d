/*
 * Registers the shared loader fields. The image is required only when there is no bundle loader.
 */
#include "game/shell/widgets/MultiObjectLoader.h"

namespace Zemlo {

TYPE(MultiObjectLoaderBase, Component) {
  Field("_image", &MultiObjectLoaderBase::_image).Unless("_bundleBundleLoader");
  Field("_bundleBundleLoader", &MultiObjectLoaderBase::_bundleBundleLoader).Optional();
  Field("_loadingSwitch", &MultiObjectLoaderBase::_loadingSwitch).Optional();
}

}  // namespace Zemlo
