#pragma once

#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// Shows nothing, but fingers touch it.
class TouchArea : public Graphic {
 protected:
  void Draw(DrawList&, const Paint&) override {}
  Rect DrawnArea() const override { return {}; }
};

}  // namespace Engine
