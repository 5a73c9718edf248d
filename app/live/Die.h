#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Sequence.h"

namespace Engine {
class Image;
}
namespace Zemlo {
enum class RollSlotType;
}

namespace Wavecrest {

// One of the three dice. Tumbles until Land or Rest is called.
class Die : public Component {
 public:
  void Tumble();
  void Land(RollSlotType face);
  void Rest();  // resets to the idle state

  static const char* PictureOf(RollSlotType face);

 private:
  friend struct DieType;
  Sequence KeepTumbling();

  Ref<SceneObject> _body;
  Ref<Image> _face;
  SequenceHandle _tumbling;
};

}  // namespace Wavecrest
