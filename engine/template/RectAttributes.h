#pragma once

#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

class RectTransform;

// The attributes that position an object:
//
//   anchor="top"             top, bottom, left, right, center, stretch, or one word per axis: "top-left",
//                            "top-stretch", "stretch-left"; or numbers: "0.5 1", "0 0.5 1 1". Also sets the pivot.
//   pivot="0.5 0"
//   size="800 200"           on a stretched axis, relative to the parent's size
//   pos="0 -20"              from the anchor to the pivot; up and right are positive
//   offsets="20 0"           insets from the anchors: "all", "horizontal vertical" or "left top right bottom"
//   scale="0.5" rotation="45" depth="1"
class RectAttributes {
 public:
  // In the order they must be applied, since later ones depend on earlier ones.
  static constexpr std::string_view Names[] = {"anchor", "pivot",    "size",  "offsets",
                                               "pos",    "rotation", "scale", "depth"};

  // Returns false and changes nothing if the value is invalid.
  static bool Set(RectTransform& rect, std::string_view name, std::string_view text);
};

}  // namespace Engine
