/*
 * Turns each score update into team 1's percentage and moves the object to the place whose range
 * contains it. The first move after enabling is a jump; later ones slide over MoveSeconds, and
 * only when the place changes. _currentTarget holds the place already chosen, so it both filters
 * out repeated scores and serves as the argument of the events.
 */
#include <ranges>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"

namespace Zemlo {

// A place for the range of team 1's share of the score, in per cent. The end does not belong to it.
class BattleMapThreshold : public Component {
 public:
  // With ranges 0 to 50 and 50 to 100, a share of 50 fits the second alone. A share of 100 needs a
  // _percentMax above 100.
  bool Contains(float percent) const { return _percentMin <= percent && percent < _percentMax; }

 private:
  friend struct BattleMapThresholdType;

  float _percentMin = 0;
  float _percentMax = 0;
};

TYPE(BattleMapThreshold, Component) {
  Field("_percentMin", &BattleMapThreshold::_percentMin);
  Field("_percentMax", &BattleMapThreshold::_percentMax);
}

// Moves its object to the place that belongs to the score. The places are siblings of the object.
class BattleMoveBehaviour : public ListeningTo<Component, ScoreUpdatedEventData> {
 public:
  void OnEvent(ScoreUpdatedEventData& score) override {
    const std::int64_t sum = score.Score1 + score.Score2;
    // Scores of 30 and 10 give 75. At 0 to 0, 50 stands for an even battle and avoids a division
    // by zero.
    MoveFor(sum == 0 ? 50 : static_cast<float>(100. * static_cast<double>(score.Score1) / static_cast<double>(sum)));
  }

 protected:
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    _currentTarget = nullptr;
    _instant = true;
  }
  void OnDisable() override {
    _move.Kill();
    ListeningWhileEnabled::OnDisable();
  }

 private:
  friend struct BattleMoveBehaviourType;

  static constexpr float MoveSeconds = 1;

  void MoveFor(float percent) {
    const auto target = std::ranges::find_if(
        _objs, [&](const Ref<BattleMapThreshold>& place) { return place && place->Contains(percent); });
    // A share outside the ranges, or one in the current place, leaves a running slide undisturbed.
    if (target == _objs.end() || *target == _currentTarget) return;
    _currentTarget = *target;
    const Vector2 position = _currentTarget->Host().Rect().LocalPosition();
    _move.Kill();
    // Only the first move after enabling gets true here; it raises _onMoveEnd without
    // _onMoveStart.
    if (std::exchange(_instant, false)) {
      Host().Rect().SetLocalPosition(position);
      _onMoveEnd.Invoke(_currentTarget);
      return;
    }
    _onMoveStart.Invoke(_currentTarget);
    _move =
        Tween::LocalPosition(Host(), position, MoveSeconds).OnComplete([this] { _onMoveEnd.Invoke(_currentTarget); });
  }

  std::vector<Ref<BattleMapThreshold>> _objs;
  Event<Ref<BattleMapThreshold>> _onMoveStart;
  Event<Ref<BattleMapThreshold>> _onMoveEnd;

  Ref<BattleMapThreshold> _currentTarget;
  bool _instant = true;
  Tween _move;
};

TYPE(BattleMoveBehaviour, Component) {
  Field("_objs", &BattleMoveBehaviour::_objs);
  Event("_onMoveStart", &BattleMoveBehaviour::_onMoveStart);
  Event("_onMoveEnd", &BattleMoveBehaviour::_onMoveEnd);
}

}  // namespace Zemlo
