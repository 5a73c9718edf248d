#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"

namespace Zemlo {

// Sets the colour behind everything, so that a development build can be told from a production build.
class CameraClearColorChanger : public Component {
 public:
  void Setup(const Color& color);

 protected:
  void Awake() override;

 private:
  friend struct CameraClearColorChangerType;

  Color _devColor = Colors::Black;
  Color _prodColor = Colors::Black;
};

}  // namespace Zemlo
