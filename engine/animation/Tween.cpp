/*
 * Creates tweens and sequences and controls them through handles. The state of a tween is a record
 * kept by Tweens; handle methods look it up first, so a call on a tween that has ended changes
 * nothing or returns a neutral value. Setters return the handle for chaining. The shorthands for
 * position, scale, rotation and size pass a getter, an end value and a setter to Tween::To, while
 * a sequence is a record whose items are placed at seconds within it.
 */
#include "engine/animation/Tween.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/animation/AnimatedProperty.h"
#include "engine/animation/Tweens.h"
#include "engine/math/Matrix.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

class ShakeMotion final : public TweenMotion {
 public:
  // Builds the path of offsets: zero, one turn per swing with shrinking strength, and zero again,
  // so the object ends where it began. Two swings give zero, full, half, zero. Each direction is
  // opposite to the last, give or take the randomness in degrees.
  ShakeMotion(SceneObject& object, Vector2 strength, int swings, float randomness) : _object(&object) {
    float direction = Random::Shared().Float(0, 360);
    _turns.emplace_back();
    for (int left = swings; left > 0; --left) {
      const float share = static_cast<float>(left) / static_cast<float>(swings);
      _turns.push_back(Matrix::Rotate(direction).Right * strength * share);
      direction += 180 + Random::Shared().Float(-randomness, randomness);
    }
    _turns.emplace_back();
  }

  void Begin(bool) override { _place = _object->Rect().AnchoredPosition(); }
  void Show(float share) override {
    const float at = std::clamp(share, 0.f, 1.f) * static_cast<float>(_turns.size() - 1);
    // A share of 0.5 over four offsets gives 1.5, halfway between the second and the third. The
    // limit makes a share of 1 end on the last pair instead of reading past it.
    const std::size_t last = std::min(static_cast<std::size_t>(at), _turns.size() - 2);
    const Vector2 away = Between(_turns[last], _turns[last + 1], at - static_cast<float>(last));
    _object->Rect().SetAnchoredPosition(_place + away);
  }

 private:
  Ref<SceneObject> _object;
  std::vector<Vector2> _turns;  // offsets from the rest position
  Vector2 _place;
};

Tweens& All() {
  return Tweens::Get();
}

// Applies `change` unless the tween has ended.
template <class F>
Tween Change(const Tween& tween, F change) {
  if (TweenRecord* record = All().Find(tween)) change(*record);
  return tween;
}

template <class T>
Tween MoveRect(SceneObject& object, T (RectTransform::*get)() const, void (RectTransform::*set)(T), T end,
               float seconds) {
  // The object is passed as the owner, which lets KillAll find the tween by it.
  return Tween::To(
      &object, [&object, get] { return (object.Rect().*get)(); }, end, seconds,
      [&object, set](const T& value) { (object.Rect().*set)(value); });
}

}  // namespace

Tween Tween::Start(const Tracked* owner, float seconds, std::unique_ptr<TweenMotion> motion) {
  const Tween tween = All().Add(owner, seconds);
  return Change(tween, [&](TweenRecord& record) { record.Motion = std::move(motion); });
}
TweenMotion* Tween::Motion() const {
  TweenRecord* record = All().Find(*this);
  // The record owns the motion, so the pointer must not be kept beyond the tween's life.
  return record == nullptr ? nullptr : record->Motion.get();
}

Tween Tween::Position(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect(object, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, end, seconds);
}
Tween Tween::PositionX(SceneObject& object, float end, float seconds) {
  // The setter reads Y at each step instead of capturing it, so tweens of X and Y can run on one
  // object together.
  return To(
      &object, [&object] { return object.Rect().AnchoredPosition().X; }, end, seconds,
      [&object](float x) { object.Rect().SetAnchoredPosition({x, object.Rect().AnchoredPosition().Y}); });
}
Tween Tween::PositionY(SceneObject& object, float end, float seconds) {
  return To(
      &object, [&object] { return object.Rect().AnchoredPosition().Y; }, end, seconds,
      [&object](float y) { object.Rect().SetAnchoredPosition({object.Rect().AnchoredPosition().X, y}); });
}
Tween Tween::LocalPosition(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect(object, &RectTransform::LocalPosition, &RectTransform::SetLocalPosition, end, seconds);
}
Tween Tween::WorldPosition(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect(object, &RectTransform::WorldPosition, &RectTransform::SetWorldPosition, end, seconds);
}
Tween Tween::Scale(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect<Vector2>(object, &RectTransform::Scale, &RectTransform::SetScale, end, seconds);
}
Tween Tween::Rotation(SceneObject& object, float degrees, float seconds) {
  return MoveRect(object, &RectTransform::Rotation, &RectTransform::SetRotation, degrees, seconds);
}
Tween Tween::ShortestRotation(SceneObject& object, float degrees, float seconds) {
  // Shifts the start by whole turns to within 180 degrees of the end. From 350 to 10, the
  // remainder of 340 is -20, so the tween runs from -10 to 10 instead of turning back through 340
  // degrees.
  return To(
      &object, [&object, degrees] { return degrees + std::remainder(object.Rect().Rotation() - degrees, 360.f); },
      degrees, seconds, [&object](float value) { object.Rect().SetRotation(value); });
}
Tween Tween::Size(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect(object, &RectTransform::Size, &RectTransform::SetSize, end, seconds);
}
Tween Tween::Shake(SceneObject& object, Vector2 strength, float seconds, int swingsASecond, float randomness) {
  // Ten swings a second for 0.55 seconds give 5, as the fraction is dropped. Very short shakes
  // still get 2.
  const int swings = std::max(static_cast<int>(static_cast<float>(swingsASecond) * seconds), 2);
  // Linear, so the swings are evenly spaced in time.
  return Start(&object, seconds, std::make_unique<ShakeMotion>(object, strength, swings, randomness))
      .SetEase(Ease::Linear);
}

Tween Tween::Field(SceneObject& object, std::string_view name, std::string_view end, float seconds) {
  // Shared, because the getter and the setter both keep using the property after this method
  // returns.
  const auto property = std::make_shared<AnimatedProperty>(object, name);
  const std::optional<Numbers> numbers = property->IsText() ? std::nullopt : property->Parse(end);
  // A text property is refused just like an end value that cannot be parsed, since the tween works
  // on numbers.
  if (!numbers) throw std::invalid_argument("\"" + std::string(name) + "\" does not take \"" + std::string(end) + "\"");
  return To(
      &object, [property] { return property->Read(); }, *numbers, seconds,
      [property](const Numbers& value) {
        if (!property->IsGone()) property->Write(value);
      });
}

Tween Tween::SetEase(Easing ease) const {
  return Change(*this, [&](TweenRecord& record) { record.Ease = std::move(ease); });
}
Tween Tween::SetDelay(float seconds) const {
  return Change(*this, [&](TweenRecord& record) { record.Delay = seconds; });
}
Tween Tween::SetRounds(int count, Rounds kind) const {
  return Change(*this, [&](TweenRecord& record) {
    record.RoundCount = count;
    record.RoundKind = kind;
  });
}
Tween Tween::SetRelative() const {
  return Change(*this, [](TweenRecord& record) { record.IsRelative = true; });
}
Tween Tween::SetUnscaled() const {
  return Change(*this, [](TweenRecord& record) {
    record.IsUnscaled = true;
    // Taken anew after the flag is set, so the next update does not compare times from two clocks.
    record.UpdatedAt = record.Clock();
  });
}
Tween Tween::SetKept() const {
  return Change(*this, [](TweenRecord& record) { record.IsKept = true; });
}
Tween Tween::OnStart(std::function<void()> action) const {
  return Change(*this, [&](TweenRecord& record) { record.OnStart = std::move(action); });
}
Tween Tween::OnStep(std::function<void()> action) const {
  return Change(*this, [&](TweenRecord& record) { record.OnStep = std::move(action); });
}
Tween Tween::OnComplete(std::function<void()> action) const {
  return Change(*this, [&](TweenRecord& record) { record.OnComplete = std::move(action); });
}
Tween Tween::OnKill(std::function<void()> action) const {
  return Change(*this, [&](TweenRecord& record) { record.OnKill = std::move(action); });
}

void Tween::Pause() const {
  Change(*this, [](TweenRecord& record) { record.IsPaused = true; });
}
void Tween::Play() const {
  Change(*this, [](TweenRecord& record) { record.IsPaused = false; });
}
void Tween::Restart() const {
  // Must come before Play, because Rewind leaves the tween paused.
  Rewind();
  Play();
}
void Tween::Rewind() const {
  Change(*this, [](TweenRecord& record) { All().Rewind(record); });
  Pause();
}
void Tween::Finish() const {
  Change(*this, [](TweenRecord& record) { All().Finish(record); });
}
void Tween::Kill() const {
  Change(*this, [](TweenRecord& record) { All().Kill(record); });
}
void Tween::KillAll(const Tracked* owner) {
  All().ForAllOf(owner, [](TweenRecord& record) { All().Kill(record); });
}

Tween::operator bool() const {
  // True for a completed tween too, as long as its record exists; IsPlaying excludes that case.
  return All().Find(*this) != nullptr;
}
bool Tween::IsPlaying() const {
  const TweenRecord* record = All().Find(*this);
  return record != nullptr && !record->IsPaused && !record->IsComplete;
}
bool Tween::IsComplete() const {
  const TweenRecord* record = All().Find(*this);
  return record != nullptr && record->IsComplete;
}
float Tween::Seconds() const {
  const TweenRecord* record = All().Find(*this);
  return record == nullptr ? 0 : static_cast<float>(record->Delay + record->PlayedSeconds());
}
float Tween::Elapsed() const {
  const TweenRecord* record = All().Find(*this);
  return record == nullptr ? 0 : static_cast<float>(record->Elapsed);
}
Promise<> Tween::Ended() const {
  TweenRecord* record = All().Find(*this);
  // A missing record means that the tween has ended, so the promise is resolved at once instead of
  // waiting for an end that will not come. Otherwise it is created on first use, and later calls
  // return the stored one.
  if (record == nullptr || record->IsComplete) return Promise<>::Resolved();
  if (!record->Ended) record->Ended.emplace();
  return *record->Ended;
}
std::size_t Tween::Count() {
  return All().Count();
}

TweenSequence TweenSequence::Create(const Tracked* owner) {
  // A sequence starts with a length of 0. Its linear ease leaves the timing of the children to
  // their own eases.
  return TweenSequence(Change(All().Add(owner, 0), [](TweenRecord& record) {
    record.Sequence = std::make_unique<TweenItems>();
    record.Ease = Engine::Ease::Linear;
  }));
}

TweenSequence TweenSequence::Append(Tween tween) const {
  return Add(AtEnd(), std::move(tween), nullptr);
}
TweenSequence TweenSequence::Join(Tween tween) const {
  const TweenRecord* record = All().Find(*this);
  // Starts together with the item appended last. If the sequence was 1 second long when that one
  // was appended, LastAppended is 1 and this tween starts at 1 too.
  return Add(record == nullptr ? 0 : record->Sequence->LastAppended, std::move(tween), nullptr);
}
TweenSequence TweenSequence::Insert(float second, Tween tween) const {
  return Add(second, std::move(tween), nullptr);
}
TweenSequence TweenSequence::AppendInterval(float seconds) const {
  // Leaves LastAppended alone, so a Join after the interval still lines up with the item before
  // it.
  Change(*this, [&](TweenRecord& record) { record.Seconds += seconds; });
  return *this;
}
TweenSequence TweenSequence::AppendCall(std::function<void()> call) const {
  return Add(AtEnd(), {}, std::move(call));
}
TweenSequence TweenSequence::InsertCall(float second, std::function<void()> call) const {
  return Add(second, {}, std::move(call));
}
double TweenSequence::AtEnd() const {
  TweenRecord* record = All().Find(*this);
  // Also remembers the end as the start of the item about to be appended, for Join to use. Call it
  // only when appending; Insert and InsertCall leave that mark where it is.
  return record == nullptr ? 0 : record->Sequence->LastAppended = record->Seconds;
}
TweenSequence TweenSequence::Add(double second, Tween tween, std::function<void()> call) const {
  // An item carries either a tween or a call. If the sequence has ended, the item is dropped.
  Change(*this, [&](TweenRecord& record) { All().Insert(record, second, {.Child = tween, .Call = std::move(call)}); });
  return *this;
}

}  // namespace Engine
