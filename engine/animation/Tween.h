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

// What follows the last value of a round: the first one again, the way back, or the same way once more from there.
enum class Rounds { Restart, Yoyo, Incremental };

// A value on its way to another one:
//
//   Tween::Scale(Host(), {1, 1}, 0.3f).SetEase(Ease::OutBack).SetDelay(0.1f).OnComplete([this] { Open(); });
//   co_await Tween::To(this, [this] { return _shown; }, score, 0.5f, [this](int value) { Show(value); });
//
// It starts by itself, runs on while its owner is inactive, and ends in silence with its owner. A Tween names it, as a
// SequenceHandle does a sequence: it may be dropped, and nothing happens to whoever keeps it after the end.
class Tween {
 public:
  Tween() = default;

  // --- Making one ---

  // From what `get` gives when the tween begins, after its delay. T: numbers, whole ones too, vectors, colours.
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

  static Tween Position(SceneObject& object, Vector2 end, float seconds);  // anchored
  static Tween PositionX(SceneObject& object, float end, float seconds);
  static Tween PositionY(SceneObject& object, float end, float seconds);
  static Tween LocalPosition(SceneObject& object, Vector2 end, float seconds);
  static Tween WorldPosition(SceneObject& object, Vector2 end, float seconds);
  // A smooth way in the world, from where the object is, through all points, at even speed.
  static Tween Along(SceneObject& object, std::vector<Vector2> worldPoints, float seconds);
  static Tween Scale(SceneObject& object, Vector2 end, float seconds);
  static Tween Rotation(SceneObject& object, float degrees, float seconds);
  static Tween ShortestRotation(SceneObject& object, float degrees, float seconds);  // half a turn at most
  static Tween Size(SceneObject& object, Vector2 end, float seconds);
  // To and fro around its place, less and less, and ends there. Each swing strays from the way straight back by up to
  // `randomness` degrees.
  static Tween Shake(SceneObject& object, Vector2 strength, float seconds, int swingsASecond = 10,
                     float randomness = 90);

  // Whatever a clip can move too, by its name (see AnimatedPlace): Tween::Field(icon, "Image.color", "#ffffff00",
  // 0.2f). Throws when there is no such thing, or when the text does not fit it.
  static Tween Field(SceneObject& object, std::string_view name, std::string_view end, float seconds);

  // --- How it runs; said before it begins ---

  Tween SetEase(Easing ease) const;  // Ease::OutQuad unless told
  Tween SetDelay(float seconds) const;
  Tween SetRounds(int count, Rounds kind = Rounds::Restart) const;  // below 0: without end
  Tween SetRelative() const;                                        // the end counts from the start
  Tween SetSpeed(float unitsPerSecond) const;                       // in place of its seconds
  Tween SetUnscaled() const;                                        // in real time
  // Stays after its end, until it is killed or its owner is gone: it can be restarted.
  Tween SetKept() const;

  Tween OnStart(std::function<void()> action) const;  // after the delay
  Tween OnStep(std::function<void()> action) const;   // after each new value
  Tween OnComplete(std::function<void()> action) const;
  Tween OnKill(std::function<void()> action) const;  // ended before it was complete

  // --- While it runs ---

  void Pause() const;
  void Play() const;
  void Restart() const;  // from its first start value, with its delay
  void Rewind() const;   // back to the start, paused
  // Jumps to the end and is complete.
  void Finish() const;
  // Stays where it is and never completes.
  void Kill() const;

  static void KillAll(const Tracked* owner);
  static void FinishAll(const Tracked* owner);

  // Other values for a kept or running tween; false when it moves another type. Restart or go on as you like.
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
  void SetSeconds(float seconds) const;

  explicit operator bool() const;  // there still is such a tween
  bool IsPlaying() const;          // neither paused nor complete
  bool IsComplete() const;
  float Seconds() const;  // with its delay and all rounds; infinite without an end
  float Elapsed() const;
  bool operator==(const Tween&) const = default;

  // Settles when the tween has ended in whatever way, at once when it is over.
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

// Tweens and calls with places in one common time. A tween that was put in belongs to the sequence; its owner's end
// only takes that one out. The sequence has an easing (Ease::Linear unless told), rounds and callbacks of its own.
//
// When it is finished early, all tweens jump to their ends and OnComplete runs; the calls between them do not.
class TweenSequence : public Tween {
 public:
  TweenSequence() = default;
  static TweenSequence Create(const Tracked* owner);

  TweenSequence Append(Tween tween) const;  // after all that is there
  TweenSequence Join(Tween tween) const;    // together with what was appended last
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
