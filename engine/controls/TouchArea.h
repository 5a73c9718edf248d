#pragma once

#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// An invisible graphic that receives pointer input.
class TouchArea : public Graphic {
 protected:
  void Draw(DrawList&, const Paint&) override {}
  Rect DrawnArea() const override { return {}; }
};

}  // namespace Engine
