#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/AnimationController.h"
#include "engine/animation/BoundTrack.h"
#include "engine/scene/Event.h"

namespace Engine {

// A clip whose tracks and calls are resolved against a subtree of the scene.
class BoundClip {
 public:
  // Tracks and calls that cannot be resolved are skipped and listed in Errors; the rest of the clip still plays.
  BoundClip(SceneObject& top, const AnimationClip& clip, const std::string& name);

  const AnimationClip& Clip() const { return _clip; }
  bool IsGone() const;  // true if any animated target was destroyed

  std::vector<BoundTrack> Tracks;
  struct Call {
    double At;  // normalized time
    std::unique_ptr<Event<>> Handler;
  };
  std::vector<Call> Calls;
  std::vector<std::string> Errors;

 private:
  static std::unique_ptr<Event<>> Wire(SceneObject& top, const AnimationCall& call);

  const AnimationClip& _clip;
};

}  // namespace Engine
