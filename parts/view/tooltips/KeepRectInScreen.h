#pragma once

#include "engine/scene/Component.h"

namespace Parts {

// Moves its object back when it hangs over an edge of the screen. If it is too large, its left and bottom edges show.
class KeepRectInScreen : public Component {
 public:
  void KeepInScreen();
  // The same for content that is new in this frame and has no layout yet.
  void AdjustAfterContentChange();

 private:
  friend struct KeepRectInScreenType;
  float _padding = 0;  // pixels
};

}  // namespace Parts
