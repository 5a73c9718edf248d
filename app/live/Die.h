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

// One of the three dice. It tumbles until it is told what it shows.
class Die : public Component {
 public:
  void Tumble();
  void Land(RollSlotType face);
  void Rest();  // as if it had never been thrown

  static const char* PictureOf(RollSlotType face);

 private:
  friend struct DieType;
  Sequence KeepTumbling();

  Ref<SceneObject> _body;
  Ref<Image> _face;
  SequenceHandle _tumbling;
};

}  // namespace Wavecrest
