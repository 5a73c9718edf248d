#pragma once

#include <optional>

#include "engine/math/Rect.h"

namespace Engine {
class SceneObject;
}

namespace Halvik {

enum class ModifiedAxis { None = 0, Horizontal = 1, Vertical = 2, Both = 3 };

// Screen-space geometry for rectangles with different parents.
namespace RectTransformExtensions {

// Spans the lower left to the upper right corner. Rotated objects may have a negative size.
Rect WorldRect(const SceneObject& element);
// Touching edges do not overlap. With `allowInverse`, negative sizes are normalized first.
bool Overlaps(const SceneObject& a, const SceneObject& b, bool allowInverse = false);
// The top and right edges of `a` are exclusive.
bool Contains(const SceneObject& a, const SceneObject& b);

// Returns the size a stretched element would have if its parent enclosed all its descendants.
Vector2 GetRealRectSize(const SceneObject& element);

// Resets the element to its original position, then moves it inside `containmentRect` or the screen. The first call
// stores the original position and half the on-screen size; pass both to later calls.
ModifiedAxis KeepStaticRectInScreen(SceneObject& element, std::optional<Vector2>& originalPosition,
                                    std::optional<Vector2>& screenDiff, const SceneObject* containmentRect = nullptr);
// For elements whose size changes.
ModifiedAxis KeepDynamicRectInScreen(SceneObject& element, std::optional<Vector2>& originalPosition,
                                     const SceneObject* containmentRect = nullptr);

}  // namespace RectTransformExtensions
}  // namespace Halvik
