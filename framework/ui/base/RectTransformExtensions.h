#pragma once

#include <optional>

#include "engine/math/Rect.h"

namespace Engine {
class SceneObject;
}

namespace Halvik {

enum class ModifiedAxis { None = 0, Horizontal = 1, Vertical = 2, Both = 3 };

// How rectangles of different parents lie to each other, seen on the screen.
namespace RectTransformExtensions {

// Between its lower left and its upper right corner; turned objects may have negative sizes.
Rect WorldRect(const SceneObject& element);
// Common edges alone are not enough. With `allowInverse`, negative sizes count as what they cover.
bool Overlaps(const SceneObject& a, const SceneObject& b, bool allowInverse = false);
// The upper and right edges of `a` belong to its neighbour.
bool Contains(const SceneObject& a, const SceneObject& b);

// What a stretched element would measure if its parent were as large as everything below it.
Vector2 GetRealRectSize(const SceneObject& element);

// Puts the element where it belongs, and from there as far as needed into the area, or else into the screen. The first
// call notes where it belongs and half of its size on the screen; the caller keeps both for the next ones.
ModifiedAxis KeepStaticRectInScreen(SceneObject& element, std::optional<Vector2>& originalPosition,
                                    std::optional<Vector2>& screenDiff, const SceneObject* containmentRect = nullptr);
// For elements whose size changes.
ModifiedAxis KeepDynamicRectInScreen(SceneObject& element, std::optional<Vector2>& originalPosition,
                                     const SceneObject* containmentRect = nullptr);

}  // namespace RectTransformExtensions
}  // namespace Halvik
