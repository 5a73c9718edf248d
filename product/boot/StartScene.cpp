/*
 * Places an instance of the template under the given root object.
 */
#include "product/boot/StartScene.h"

#include "engine/template/Templates.h"

namespace Wavecrest {

void BuildStartScene(SceneObject& root) {
  Templates::Create("Start", &root);
}

}  // namespace Wavecrest
