#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"

namespace Parts::ClickerMiniGames {

enum class MoveAxis : std::int32_t { X, Y };

// A position event together with the stage that owns it.
using PositionEvent = std::shared_ptr<IWeakObservable<float>>;

// Moves an object along a bar to the position that a stage reports.
class ProgressBarCursor : public Component {
 public:
  void Setup(PositionEvent cursorPositionEvent);
  void Disable();

 protected:
  void OnDestroy() override { Disable(); }

 private:
  friend struct ProgressBarCursorType;
  void Move(float position);

  MoveAxis _moveAxis = MoveAxis::X;
  Ref<SceneObject> _container;
  Ref<SceneObject> _cursor;

  PositionEvent _cursorPositionEvent;
};

}  // namespace Parts::ClickerMiniGames
