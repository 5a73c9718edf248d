#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Zemlo {

class TutorialTag;

// Frames the element that a tutorial step points at, and follows it.
class TutorialMarker : public Component {
 public:
  // The delay is in real seconds.
  void Activate(TutorialTag& tag, float delay);
  void Deactivate();

 protected:
  virtual void UpdatePosition(const TutorialTag& tag);
  void LateUpdate() override;

 private:
  Ref<TutorialTag> _currentTag;
  SequenceHandle _waiting;
};

}  // namespace Zemlo
