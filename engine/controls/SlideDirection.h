#pragma once

#include "engine/math/Vector2.h"

namespace Engine {

class SceneObject;

enum class SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

// Returns the position of a screen point along the track, from 0 at the start of the direction to 1 at its end.
float ShareAlong(SlideDirection direction, const SceneObject& track, Vector2 screenPoint);
// StretchAlong makes an object cover a range of its parent; PlaceAlong moves it to a point and keeps its size.
void StretchAlong(SlideDirection direction, SceneObject& object, float from, float to);
void PlaceAlong(SlideDirection direction, SceneObject& object, float share);

}  // namespace Engine
