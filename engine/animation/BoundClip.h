#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/AnimatedField.h"
#include "engine/animation/AnimationController.h"
#include "engine/scene/Event.h"

namespace Engine {

// A clip with all that it writes and calls in one part of the scene.
class BoundClip {
 public:
  // What does not fit the scene is left out, and listed in Errors: whatever the game waits for still comes.
  BoundClip(SceneObject& top, const AnimationClip& clip, const std::string& name);

  const AnimationClip& Clip() const { return _clip; }
  bool IsGone() const;  // in part: something that it wrote was destroyed

  std::vector<AnimatedField> Fields;
  struct Call {
    double At;  // share of the clip
    std::unique_ptr<Event<>> Handler;
  };
  std::vector<Call> Calls;
  std::vector<std::string> Errors;

 private:
  static std::unique_ptr<Event<>> Wire(SceneObject& top, const AnimationCall& call);

  const AnimationClip& _clip;
};

}  // namespace Engine
