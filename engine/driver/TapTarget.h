#pragma once

#include <string>
#include <vector>

#include "engine/math/Vector2.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// What the player sees at a point and would click with a tap, and for how long it has been there. What was there when
// this was created counts as seen.
class TapTarget {
 public:
  explicit TapTarget(Vector2 point);

  // Returns the topmost object that takes touches at the point, or null. An invisible layer over the screen, as while
  // the game waits for an answer, hides nothing.
  static SceneObject* SeenObjectAt(Vector2 point);

  Vector2 Point() const { return _point; }
  void Look();  // call it at the end of each frame
  // Such as "at 320 480 on Canvas.Confirm.yes", and ", new for 0.125 s" if it was not there before.
  std::string Description() const;

 private:
  struct Sight {
    Ref<SceneObject> Clickable;
    std::vector<std::string> Texts;  // on the clickable and beside it, without counts and times
    bool operator==(const Sight&) const = default;
  };
  static Sight LookAt(Vector2 point);

  Vector2 _point;
  Sight _sight;
  double _newSince = -1;  // unscaled seconds; negative if it has always been there
};

}  // namespace Engine
