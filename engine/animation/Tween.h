#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/animation/TweenMotion.h"
#include "engine/base/Promise.h"
#include "engine/math/Easing.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Sequence.h"

namespace Engine {

class SceneObject;

// How a tween loops: from the start, back and forth, or continuing from the previous end value.
enum class Rounds { Restart, Yoyo, Incremental };

// Animates a value over time:
//
//   Tween::Scale(Host(), {1, 1}, 0.3f).SetEase(Ease::OutBack).SetDelay(0.1f).OnComplete([this] { Open(); });
//   co_await Tween::To(this, [this] { return _shown; }, score, 0.5f, [this](int value) { Show(value); });
//
// A tween starts automatically, keeps running while its owner is inactive, and ends without callbacks when the owner is
// destroyed. Tween is a handle: it can be discarded, and using it after the tween has ended does nothing.
class Tween {
 public:
  Tween() = default;

  // --- Creation

  // The start value is read from `get` after the delay. T is a floating-point or integer type, a vector or a colour.
  template <class TGet, class T, class TSet>
  static Tween To(const Tracked* owner, TGet get, T end, float seconds, TSet set) {
    using Value = std::remove_cvref_t<std::invoke_result_t<TGet&>>;
    return Start(owner, seconds,
                 std::make_unique<ValueMotion<Value>>(std::move(get), static_cast<Value>(end), std::move(set)));
  }
  template <class T, class TSet>
  static Tween FromTo(const Tracked* owner, T start, std::type_identity_t<T> end, float seconds, TSet set) {
    return Start(owner, seconds, std::make_unique<ValueMotion<T>>(start, end, std::move(set)));
  }

  static Tween Position(SceneObject& object, Vector2 end, float seconds);  // anchored position
  static Tween PositionX(SceneObject& object, float end, float seconds);
  static Tween PositionY(SceneObject& object, float end, float seconds);
  static Tween LocalPosition(SceneObject& object, Vector2 end, float seconds);
  static Tween WorldPosition(SceneObject& object, Vector2 end, float seconds);
  static Tween Scale(SceneObject& object, Vector2 end, float seconds);
  static Tween Rotation(SceneObject& object, float degrees, float seconds);
  static Tween ShortestRotation(SceneObject& object, float degrees, float seconds);  // turns at most 180 degrees
  static Tween Size(SceneObject& object, Vector2 end, float seconds);
  // Shakes the object around its position with decreasing strength. Each swing deviates from the opposite direction by
  // up to `randomness` degrees.
  static Tween Shake(SceneObject& object, Vector2 strength, float seconds, int swingsASecond = 10,
                     float randomness = 90);

  // Animates a property by name (see AnimatedProperty), e.g. Tween::Field(icon, "Image.color", "#ffffff00", 0.2f).
  // Throws if the property does not exist or the value cannot be parsed.
  static Tween Field(SceneObject& object, std::string_view name, std::string_view end, float seconds);

  // --- Settings; apply them before the tween starts

  Tween SetEase(Easing ease) const;  // default: Ease::OutQuad
  Tween SetDelay(float seconds) const;
  Tween SetRounds(int count, Rounds kind = Rounds::Restart) const;  // a negative count loops forever
  Tween SetRelative() const;                                        // the end value is an offset from the start
  Tween SetUnscaled() const;                                        // ignores the time scale
  // Keeps the tween after completion so that it can be restarted, until it is killed or its owner is destroyed.
  Tween SetKept() const;

  Tween OnStart(std::function<void()> action) const;  // after the delay
  Tween OnStep(std::function<void()> action) const;   // after each update
  Tween OnComplete(std::function<void()> action) const;
  Tween OnKill(std::function<void()> action) const;  // when killed before completion

  // --- Playback control

  void Pause() const;
  void Play() const;
  void Restart() const;  // from the original start value, including the delay
  void Rewind() const;   // returns to the start and pauses
  // Jumps to the end and completes.
  void Finish() const;
  // Stops at the current value without completing.
  void Kill() const;

  static void KillAll(const Tracked* owner);

  // Replaces the values of a kept or running tween. Returns false if T is not the animated type.
  template <class T>
  bool SetValues(const T& start, const T& end) const {
    auto* motion = dynamic_cast<ValueMotion<T>*>(Motion());
    if (motion != nullptr) motion->SetValues(start, end);
    return motion != nullptr;
  }
  template <class T>
  bool SetEnd(const T& end) const {
    auto* motion = dynamic_cast<ValueMotion<T>*>(Motion());
    if (motion != nullptr) motion->SetEnd(end);
    return motion != nullptr;
  }

  explicit operator bool() const;  // true if the tween still exists
  bool IsPlaying() const;          // neither paused nor complete
  bool IsComplete() const;
  float Seconds() const;  // including delay and rounds; infinite if it loops forever
  float Elapsed() const;
  bool operator==(const Tween&) const = default;

  // Resolves when the tween completes or is killed, or immediately if it has already ended.
  Promise<> Ended() const;

  static std::size_t Count();

 protected:
  friend class Tweens;
  Tween(std::uint32_t slot, std::uint32_t turn) : _slot(slot), _turn(turn) {}

  static Tween Start(const Tracked* owner, float seconds, std::unique_ptr<TweenMotion> motion);
  TweenMotion* Motion() const;

 private:
  std::uint32_t _slot = 0;
  std::uint32_t _turn = 0;
};

inline auto operator co_await(const Tween& tween) {
  return PromiseWait<void>(tween.Ended());
}

// A timeline of tweens and callbacks. The sequence takes control of the tweens added to it; destroying a tween's owner
// removes only that tween. The sequence has its own easing (Ease::Linear by default), rounds and callbacks.
//
// Finish() moves all tweens to their end values and runs OnComplete, but skips the inserted callbacks.
class TweenSequence : public Tween {
 public:
  TweenSequence() = default;
  static TweenSequence Create(const Tracked* owner);

  TweenSequence Append(Tween tween) const;  // at the end of the sequence
  TweenSequence Join(Tween tween) const;    // in parallel with the last appended item
  TweenSequence Insert(float second, Tween tween) const;
  TweenSequence AppendInterval(float seconds) const;
  TweenSequence AppendCall(std::function<void()> call) const;
  TweenSequence InsertCall(float second, std::function<void()> call) const;

 private:
  explicit TweenSequence(Tween tween) : Tween(tween) {}
  double AtEnd() const;
  TweenSequence Add(double second, Tween tween, std::function<void()> call) const;
};

}  // namespace Engine
