#pragma once

#include "engine/math/Vector2.h"

namespace Engine {

class SceneObject;

enum class SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

// Returns the position of a screen point along a rectangle, from 0 at the start of the direction to 1 at its end.
float ShareAlong(SlideDirection direction, const SceneObject& way, Vector2 screenPoint);
// CoverAlong stretches an object over a range of its parent; SitAlong places it at a point and keeps its size.
void CoverAlong(SlideDirection direction, SceneObject& object, float from, float to);
void SitAlong(SlideDirection direction, SceneObject& object, float share);

}  // namespace Engine
