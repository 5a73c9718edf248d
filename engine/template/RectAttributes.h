#pragma once

#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

class RectTransform;

// The attributes that place an object:
//
//   anchor="top"             top, bottom, left, right, center, stretch, or one word for each axis: "top-left",
//                            "top-stretch", "stretch-left"; or numbers: "0.5 1", "0 0.5 1 1". The pivot goes along.
//   pivot="0.5 0"
//   size="800 200"           along a stretched axis: how much larger than the parent
//   pos="0 -20"              from the anchor to the pivot; up and right are positive
//   offsets="20 0"           how far the edges lie inside the anchors: all, "sides top-and-bottom" or "left top right
//                            bottom"
//   scale="0.5" rotation="45" depth="1"
class RectAttributes {
 public:
  // In the order in which they have to be set, as one builds on the other.
  static constexpr std::string_view Names[] = {"anchor", "pivot",    "size",  "offsets",
                                               "pos",    "rotation", "scale", "depth"};

  // False when the text is wrong; nothing has changed then.
  static bool Set(RectTransform& rect, std::string_view name, std::string_view text);
};

}  // namespace Engine
