/*
 * Shows a hero on the canvas: loads the bust for a skin or a player, turns the figure by the way
 * it moves, and flies a ball when OnAttackPerformed is called. A player's id comes in through
 * ShowPlayer, is turned into a skin id by SkinsLogic, and ends in ShowSkin, which loads the bust.
 * Update compares the figure's place with _place, the one from the frame before, to tell running
 * from standing. A run may turn the figure, but _direction keeps the side that was set, and only
 * that aims the kick.
 */
#include "game/shell/heroes/HeroFigure.h"

#include "engine/animation/Animator.h"
#include "engine/frame/Time.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/layout/CanvasSpace.h"
#include "game/config/items/StaticSkins.h"
#include "game/flow/GameServices.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/heroes/SkinsLogic.h"

namespace Zemlo {

ENUM(HeroDirection, Right, Left);

TYPE(KickTarget, Component) {
  Event("_onHit", &KickTarget::Hit);
}
TYPE(HeroFigure, Collectable) {
  Field("_skin", &HeroFigure::_skin);
  Field("_team", &HeroFigure::_team);
  Field("_direction", &HeroFigure::_direction);
  Field("_bust", &HeroFigure::_bust);
  Field("_teamSwitch", &HeroFigure::_teamSwitch);
  Field("_sides", &HeroFigure::_sides);
  Field("_animator", &HeroFigure::_animator);
  Field("_ball", &HeroFigure::_ball);
  Field("_ground", &HeroFigure::_ground).Optional();
  Event("_onAttackPerformed", &HeroFigure::_onAttackPerformed);
  Handler("OnPropertyChanged", &HeroFigure::OnPropertyChanged);
  Handler("OnAttackPerformed", &HeroFigure::OnAttackPerformed);
  Handler("SetTeam", &HeroFigure::SetTeam);
}

namespace {

const std::string RunFlag = "isRunning";
constexpr std::string_view AttackState = "attack";

// In canvas units, a second where it is a speed.
constexpr float SlowestRun = 14;
constexpr float LongestStep = 60;  // a longer way in one frame is a new place, not a run
constexpr float BallSpeed = 1500;
constexpr float LongKick = 640;
constexpr float ArcShare = 0.16f;  // the height of a kick's arc, as a share of its way

}  // namespace

void HeroFigure::ShowPlayer(std::int64_t playerId) {
  // The same player again starts no second load. OnDisable clears _playerId, so after it the same
  // id gets through and the skin is looked up anew.
  if (playerId == 0 || playerId == _playerId) return;
  _playerId = playerId;
  ShowSkin(SkinsLogic::GetSkinId(playerId));
}

void HeroFigure::OnEvent(PlayersInfo&) {
  // Without a player the skin is compared with itself, so a figure that was only given a skin
  // keeps it when player records arrive.
  const std::uint64_t skin = _playerId == 0 ? _skin : SkinsLogic::GetSkinId(_playerId);
  if (skin != _skin) ShowSkin(skin);
}

void HeroFigure::ShowSkin(std::uint64_t skinId) {
  _skin = skinId;
  const auto skin = SkinsLogic::Find(skinId);
  // An unknown id leaves the bust as it was.
  if (skin) _bust->LoadAssetAsync(skin->AssetId);
}

void HeroFigure::SetTeam(int team) {
  _team = team;
  _teamSwitch->SetState(team);
}

void HeroFigure::SetDirection(HeroDirection direction) {
  _direction = direction;
  Face(direction);
}

void HeroFigure::SetGround(Ref<SceneObject> ground) {
  _ground = std::move(ground);
  // Places are measured against the ground, so _place is taken again at once. The old one would
  // look like a step in the next Update.
  _place = PlaceOnGround();
}

void HeroFigure::SetGoals(Ref<KickTarget> left, Ref<KickTarget> right) {
  _leftGoal = std::move(left);
  _rightGoal = std::move(right);
}

void HeroFigure::OnPropertyChanged(Ref<PropertyBase> property) {
  // A null property matches neither cast and changes nothing.
  if (const auto* hero = dynamic_cast<HeroIdProperty*>(property.Get())) {
    ShowPlayer(hero->Value());
  } else if (const auto* fighter = dynamic_cast<BattleDataFighterProperty*>(property.Get())) {
    if (fighter->Value()) ShowPlayer(fighter->Value()->Id);
  }
}

void HeroFigure::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // A skin that came in as a field has not been loaded yet, as only ShowSkin does that.
  if (_playerId == 0 && _skin != 0) ShowSkin(_skin);
  SetTeam(_team);
  SetDirection(_direction);
  // Start as standing at the present place, so that a move made while disabled does not count as a
  // run.
  _isRunning = false;
  _place = PlaceOnGround();
}
void HeroFigure::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  _playerId = 0;  // the player may change the skin
  HideBall();
}

// --- Running

void HeroFigure::Update() {
  const Vector2 place = PlaceOnGround();
  // _place moves on before the check below can return, so a jump is measured once and the next
  // frame starts from the new place.
  const Vector2 way = place - std::exchange(_place, place);
  const float seconds = Time::DeltaTime();
  if (seconds <= 0 || way.Length() > LongestStep) return;
  // Speed decides, not distance: at 60 frames a second, 14 units a second are about 0.23 units a
  // frame. During an attack the figure counts as standing, so it turns back to _direction, where
  // the ball flies.
  const bool isRunning = way.Length() / seconds > SlowestRun && !_animator->IsPlaying(AttackState);
  // A run straight up or down keeps the side that it faced.
  if (isRunning && way.X != 0) Face(way.X < 0 ? HeroDirection::Left : HeroDirection::Right);
  if (std::exchange(_isRunning, isRunning) == isRunning) return;
  _animator->SetBool(RunFlag, isRunning);
  if (!isRunning) Face(_direction);
}

Vector2 HeroFigure::PlaceOnGround() const {
  return _ground ? _ground->Rect().ToLocal(Host().Rect().WorldPosition()) : CanvasSpace::PositionOf(Host());
}

void HeroFigure::Face(HeroDirection direction) {
  _sides->Rect().SetScale({direction == HeroDirection::Left ? -1.f : 1.f, 1});
}

// --- The kick

void HeroFigure::OnAttackPerformed() {
  KickBall();
  _onAttackPerformed.Invoke();
}

void HeroFigure::KickBall() {
  // Puts the ball back to its rest position, so that the start below is not a point in the air
  // from the previous kick.
  HideBall();
  _ball->SetActive(true);
  const Vector2 start = CanvasSpace::PositionOf(*_ball);
  // The 640 units without a goal take about 0.43 seconds. Ways under 300 units still take 0.2, and
  // those over 1200 take 0.8.
  const float seconds = std::clamp(Distance(start, KickEnd(start)) / BallSpeed, 0.2f, 0.8f);
  _flight = Tween::FromTo(this, 0.f, 1.f, seconds, [this, start](float share) { MoveBall(start, share); })
                .SetEase(Ease::Linear)
                .OnComplete([this] {
                  HideBall();
                  if (Goal()) Goal()->Hit.Invoke();
                });
}

Vector2 HeroFigure::KickEnd(Vector2 start) const {
  if (Goal()) return CanvasSpace::PositionOf(Goal()->Host());
  return start + Vector2{_direction == HeroDirection::Left ? -LongKick : LongKick, 0};
}

void HeroFigure::MoveBall(Vector2 start, float share) {
  // Worked out again on each step, so the ball also lands on a goal that moves or is replaced
  // during the flight.
  const Vector2 end = KickEnd(start);
  // A parabola, 0 at both ends and highest half way, where 4 * 0.5 * 0.5 is 1: a way of 640 units
  // rises by 640 * 0.16 = 102.4.
  const float rise = 4 * share * (1 - share) * Distance(start, end) * ArcShare;
  CanvasSpace::SetPosition(*_ball, start + (end - start) * share + Vector2{0, rise});
}

void HeroFigure::HideBall() {
  _flight.Kill();
  _ball->SetActive(false);
  _ball->Rect().SetAnchoredPosition({});
}

}  // namespace Zemlo
