#pragma once

#include "engine/math/Vector2.h"

namespace Engine {

class SceneObject;

enum class SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

// How far along a rectangle a point of the screen lies: 0 where the direction begins, 1 where it ends.
float ShareAlong(SlideDirection direction, const SceneObject& way, Vector2 screenPoint);
// Makes an object cover a part of its parent along the direction, or sit on a point of it in its own size.
void CoverAlong(SlideDirection direction, SceneObject& object, float from, float to);
void SitAlong(SlideDirection direction, SceneObject& object, float share);

}  // namespace Engine
