#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Zemlo {

class BattleKickInputArea;
class BattleKickVisualization;

// One of the places that the player can shoot at. It includes its edges.
class BattleKickTarget : public Component {
 public:
  bool IsIn(Vector2 canvasPosition) const;
};

// Lets the player kick the ball once: by dragging from the ball to aim, or by tapping a target. A hint appears if the
// player waits.
class BattleKickBehaviour : public Component {
 public:
  void OnTargetClick(std::int32_t target);
  void Finish();  // the ball flies, also without a kick
  void Reset();   // allows another kick

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 private:
  friend struct BattleKickBehaviourType;

  void OnBallTouch();
  void ShouldKick();
  Sequence KickInNextFrame();
  void Kick();
  void Kick(std::int32_t target);
  void ClearAim();

  Vector2 TouchPosition() const;
  float MeasureForce(Vector2 touchPosition) const;
  void LayOutTargetingArea();

  void ResetHint(bool isTargeting);
  void HideHint();
  Sequence ShowHintLater(float seconds);

  Ref<BattleKickInputArea> _ballArea;
  Ref<SceneObject> _targetingAreaView;  // where the ball can be pulled back
  Ref<BattleKickInputArea> _targetingArea;
  Ref<BattleKickVisualization> _visualization;
  Ref<SceneObject> _kickStartPosition;
  std::vector<Ref<BattleKickTarget>> _targets;
  Event<std::int32_t> _kickEvent;  // receives the index of the target
  float _minForce = 50;
  Ref<SceneObject> _swipeTooltip;

  bool _kicked = false;
  bool _targeting = false;
  float _kickingForce = 0;
  SequenceHandle _hint;
};

}  // namespace Zemlo
