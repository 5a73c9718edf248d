#pragma once

#include <cstdint>

#include "engine/animation/Tween.h"
#include "engine/scene/Event.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/Property.h"
#include "game/shell/heroes/KickTarget.h"

namespace Engine {
class Animator;
}
namespace Halvik {
class AssetImage;
}

namespace Zemlo {

enum class HeroDirection { Right, Left };

// A player's hero from head to toe, in a team's colours. Use the template HeroFigure, and give it a skin or a player:
//
//   <use template="HeroFigure" _skin="1032" _team="1"/>
//
// It runs while its object moves, and plays "attack", "hit" and "cheer" as triggers of its animator. Wired to a
// HeroIdProperty or a BattleDataFighterProperty, it shows that player.
class HeroFigure : public ListeningTo<Collectable, PlayersInfo> {
 public:
  // The player's skin may arrive after the player.
  void OnEvent(PlayersInfo&) override;

  void ShowPlayer(std::int64_t playerId);
  void ShowSkin(std::uint64_t skinId);
  void SetTeam(int team);  // 0: blue, 1: red
  // Where it looks when it stands.
  void SetDirection(HeroDirection direction);

  // It shoots at the goal that it faces, or straight ahead if there is none.
  void SetGoals(Ref<KickTarget> left, Ref<KickTarget> right);
  // What it runs on, if that moves too.
  void SetGround(Ref<SceneObject> ground);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 private:
  friend struct HeroFigureType;

  void OnPropertyChanged(Ref<PropertyBase> property);
  void OnAttackPerformed();
  const Ref<KickTarget>& Goal() const { return _direction == HeroDirection::Left ? _leftGoal : _rightGoal; }
  void KickBall();
  Vector2 KickEnd(Vector2 start) const;
  void MoveBall(Vector2 start, float share);
  void HideBall();

  Vector2 PlaceOnGround() const;
  void Face(HeroDirection direction);

  std::uint64_t _skin = 0;
  int _team = 0;
  HeroDirection _direction = HeroDirection::Right;
  Ref<AssetImage> _bust;
  Ref<MultiSwitch> _teamSwitch;
  Ref<SceneObject> _sides;  // mirrored to face left
  Ref<Animator> _animator;
  Ref<SceneObject> _ball;
  Ref<SceneObject> _ground;  // the canvas by default
  Event<> _onAttackPerformed;

  std::int64_t _playerId = 0;
  Ref<KickTarget> _leftGoal;
  Ref<KickTarget> _rightGoal;
  Vector2 _place;
  bool _isRunning = false;
  Tween _flight;
};

}  // namespace Zemlo
