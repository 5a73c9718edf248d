#include "engine/animation/Tween.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <limits>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/animation/AnimatedPlace.h"
#include "engine/base/Console.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/math/Path.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

// Steps of a frame do not add up to a tween's length exactly.
constexpr double Tolerance = 1e-6;

struct SequenceItems {
  struct Item {
    double At = 0;
    Tween Child;  // or a call
    std::function<void()> Call;
  };
  std::vector<Item> Items;  // in the order of their times
  double LastAppended = 0;
  double Now = -1;  // before the start: what stands at 0 is still to come
};

struct Record {
  std::uint32_t Slot = 0;
  std::uint32_t Turn = 1;
  bool IsListed = false;
  bool IsUsed = false;

  Life Owner;
  bool HasOwner = false;
  std::unique_ptr<TweenMotion> Motion;
  std::unique_ptr<SequenceItems> Sequence;

  Easing Ease = Engine::Ease::OutQuad;
  double Delay = 0;
  double Seconds = 0;  // of one round
  int RoundCount = 1;
  Rounds RoundKind = Rounds::Restart;
  float Speed = 0;
  bool IsRelative = false;
  bool IsUnscaled = false;
  bool IsKept = false;

  std::function<void()> OnStart;
  std::function<void()> OnStep;
  std::function<void()> OnComplete;
  std::function<void()> OnKill;
  std::optional<Promise<>> Ended;

  double SeenAt = 0;  // on its clock
  double Elapsed = 0;
  int Round = 0;
  std::uint32_t Run = 0;  // another one after each restart
  bool IsPaused = false;
  bool KnowsStart = false;
  bool HasBegun = false;
  bool IsComplete = false;
  bool IsInSequence = false;

  double PlayedSeconds() const {
    if (Seconds <= 0) return 0;
    return RoundCount < 0 ? std::numeric_limits<double>::infinity() : Seconds * RoundCount;
  }
  double Clock() const { return IsUnscaled ? Time::UnscaledNow() : Time::Now(); }
};

// Tells after a callback whether it ended or restarted the tween.
class Watch {
 public:
  explicit Watch(const Record& record) : _record(record), _turn(record.Turn), _run(record.Run) {}
  bool IsSame() const { return _record.Turn == _turn && _record.Run == _run; }

 private:
  const Record& _record;
  std::uint32_t _turn;
  std::uint32_t _run;
};

class AlongMotion final : public TweenMotion {
 public:
  AlongMotion(SceneObject& object, std::vector<Vector2> points) : _object(&object), _points(std::move(points)) {}

  void Begin(bool isRelative) override {
    const Vector2 start = _object->Rect().WorldPosition();
    std::vector<Vector3> way{{start.X, start.Y, 0}};
    for (Vector2 point : _points) {
      if (isRelative) point = point + start;
      way.push_back({point.X, point.Y, 0});
    }
    _path.emplace(std::move(way));
  }
  void Show(float share) override {
    const Vector3 point = _path->At(share);
    _object->Rect().SetWorldPosition({point.X, point.Y});
  }
  float Distance() const override { return _path->Length(); }

 private:
  Ref<SceneObject> _object;
  std::vector<Vector2> _points;
  std::optional<Path> _path;
};

}  // namespace

// All tweens of the process. What a callback ends stays in memory until no callback runs any more.
class Tweens {
 public:
  static Tweens& Get() {
    static auto& tweens = *new Tweens;
    return tweens;
  }

  Record* Find(const Tween& tween) {
    if (tween._turn == 0) return nullptr;
    Record& record = _records[tween._slot];
    return record.IsUsed && record.Turn == tween._turn ? &record : nullptr;
  }

  Tween Add(const Tracked* owner, double seconds) {
    if (_free.empty()) {
      _free.push_back(static_cast<std::uint32_t>(_records.size()));
      _records.emplace_back().Slot = _free.back();
    }
    const std::uint32_t slot = _free.back();
    _free.pop_back();
    Record& record = _records[slot];
    record.IsUsed = true;
    record.Owner = Life(owner);
    record.HasOwner = owner != nullptr;
    record.Seconds = seconds;
    record.SeenAt = record.Clock();
    if (!std::exchange(record.IsListed, true)) _running.push_back(slot);
    return {slot, record.Turn};
  }

  void RunFrame() {
    const Calling calling(*this);
    // Those that a callback starts join in at once and show their start.
    for (std::size_t index = 0; index < _running.size(); ++index) {
      Record& record = _records[_running[index]];
      if (!record.IsUsed || record.IsInSequence) continue;
      const double now = record.Clock();
      const double passed = now - std::exchange(record.SeenAt, now);
      if (record.HasOwner && record.Owner.IsOver()) {
        End(record);
      } else if (!record.IsPaused && !record.IsComplete) {
        Place(record, record.Elapsed + passed, false);
      }
    }
    std::erase_if(_running, [this](std::uint32_t slot) {
      Record& record = _records[slot];
      record.IsListed = record.IsUsed && !record.IsInSequence;
      return !record.IsListed;
    });
  }

  // Shows it as it is at a time; tells nobody when silent.
  void Place(Record& record, double elapsed, bool isSilent) {
    const Calling calling(*this);
    const Watch watch(record);
    try {
      record.Elapsed = elapsed;
      const double passed = elapsed - record.Delay;
      if (!record.HasBegun) {
        if (passed < -Tolerance) return;
        Begin(record);
        if (!isSilent) Call(record, &Record::OnStart);
        if (!watch.IsSame() || record.IsPaused) return;
      }
      const bool isOver = ShowAt(record, std::max(passed, 0.0), isSilent);
      if (!isSilent && watch.IsSame()) Call(record, &Record::OnStep);
      if (!watch.IsSame()) return;
      if (!isOver) {
        record.IsComplete = false;
      } else if (!record.IsComplete) {
        Complete(record, isSilent);
      }
    } catch (...) {
      Fail(record, watch);
    }
  }

  void Finish(Record& record) {
    if (record.IsComplete) return;
    const Calling calling(*this);
    const Watch watch(record);
    try {
      if (!record.HasBegun) Begin(record);
      record.Round = std::max(record.RoundCount, 1) - 1;
      record.Elapsed = record.Delay + record.Seconds * (record.Round + 1);
      ShowShare(record, record.Round, 1, true);
      if (watch.IsSame()) Complete(record, false);
    } catch (...) {
      Fail(record, watch);
    }
  }

  void Kill(Record& record) {
    const Calling calling(*this);
    const std::uint32_t turn = record.Turn;
    if (!record.IsComplete) Call(record, &Record::OnKill);
    if (record.Turn == turn) End(record);
  }

  void Rewind(Record& record) {
    const Calling calling(*this);
    const std::uint32_t turn = record.Turn;
    if (record.HasBegun) {
      record.Round = 0;
      Place(record, record.Delay, true);
    }
    if (record.Turn == turn) Reset(record);
  }

  void Insert(Record& record, double at, SequenceItems::Item item) {
    if (record.HasBegun) throw std::logic_error("a sequence of tweens takes no more once it has begun");
    double end = at;
    if (Record* child = Find(item.Child)) {
      if (child->Speed > 0) LearnStart(*child);
      end += child->Delay + child->PlayedSeconds();
      if (std::isinf(end)) throw std::invalid_argument("a tween without an end cannot be part of a sequence");
      child->IsInSequence = true;
    }
    item.At = at;
    record.Seconds = std::max(record.Seconds, end);
    auto& items = record.Sequence->Items;
    items.insert(std::ranges::upper_bound(items, at, {}, &SequenceItems::Item::At), std::move(item));
  }

  template <class F>
  void ForAllOf(const Tracked* owner, F action) {
    const Life life(owner);
    for (std::size_t slot = 0; slot < _records.size(); ++slot) {
      Record& record = _records[slot];
      if (record.IsUsed && record.HasOwner && record.Owner == life) action(record);
    }
  }

  std::size_t Count() const { return _records.size() - _free.size() - _ended.size(); }

 private:
  struct Calling {
    explicit Calling(Tweens& tweens) : All(tweens) { ++All._depth; }
    ~Calling() {
      if (--All._depth == 0) All.FreeEnded();
    }
    Tweens& All;
  };

  void Begin(Record& record) {
    record.HasBegun = true;
    if (record.Motion) LearnStart(record);
  }
  void LearnStart(Record& record) {
    if (std::exchange(record.KnowsStart, true)) return;
    record.Motion->Begin(record.IsRelative);
    if (record.Speed > 0) record.Seconds = record.Motion->Distance() / record.Speed;
  }

  // True when this is the end.
  bool ShowAt(Record& record, double passed, bool isSilent) {
    if (passed >= record.PlayedSeconds() - Tolerance) {
      ShowShare(record, std::max(record.RoundCount, 1) - 1, 1, isSilent);
      return true;
    }
    const double rounds = passed / record.Seconds;
    const int round = static_cast<int>(rounds);
    ShowShare(record, round, static_cast<float>(rounds - round), isSilent);
    return false;
  }

  void ShowShare(Record& record, int round, float share, bool isSilent) {
    const bool isBackwards = record.RoundKind == Rounds::Yoyo && round % 2 == 1;
    const float eased = record.Ease(isBackwards ? 1 - share : share);
    if (!record.Sequence) {
      record.Round = round;
      return record.Motion->Show(record.RoundKind == Rounds::Incremental ? eased + static_cast<float>(round) : eased);
    }
    const Watch watch(record);
    while (watch.IsSame() && record.Round < round) {
      const bool wasBackwards = record.RoundKind == Rounds::Yoyo && record.Round % 2 == 1;
      PlaceItems(record, wasBackwards ? 0 : record.Seconds, isSilent);
      if (watch.IsSame() && record.RoundKind != Rounds::Yoyo) ResetItems(*record.Sequence);
      ++record.Round;
    }
    if (watch.IsSame()) PlaceItems(record, eased * record.Seconds, isSilent);
  }

  void PlaceItems(Record& record, double now, bool isSilent) {
    SequenceItems& sequence = *record.Sequence;
    const Watch watch(record);
    const double before = std::exchange(sequence.Now, now);
    const std::size_t count = sequence.Items.size();
    for (std::size_t step = 0; step < count && watch.IsSame(); ++step) {
      // Backwards the later ones give their values back first.
      SequenceItems::Item& item = sequence.Items[now >= before ? step : count - 1 - step];
      if (item.Call) {
        if (!isSilent && item.At > before + Tolerance && item.At <= now + Tolerance) Guard(item.Call);
        continue;
      }
      Record* child = Find(item.Child);
      if (child == nullptr || (now < item.At - Tolerance && !child->HasBegun)) continue;
      if (child->HasOwner && child->Owner.IsOver()) {
        End(*child);
      } else if (!child->IsComplete || now < item.At + child->Delay + child->PlayedSeconds()) {
        Place(*child, now - item.At, isSilent);
      }
    }
  }

  void Reset(Record& record) {
    ++record.Run;
    record.Elapsed = 0;
    record.Round = 0;
    record.HasBegun = false;
    record.IsComplete = false;
    record.SeenAt = record.Clock();
    if (record.Sequence) ResetItems(*record.Sequence);
  }
  void ResetItems(SequenceItems& sequence) {
    sequence.Now = -1;
    for (const SequenceItems::Item& item : sequence.Items) {
      if (Record* child = Find(item.Child)) Reset(*child);
    }
  }

  void Complete(Record& record, bool isSilent) {
    const Watch watch(record);
    record.IsComplete = true;
    if (!isSilent) Call(record, &Record::OnComplete);
    if (!watch.IsSame()) return;
    if (record.IsKept || record.IsInSequence) {
      SettleEnded(record);
    } else {
      End(record);
    }
  }

  // It would fail in each frame from here on.
  void Fail(Record& record, const Watch& watch) {
    Console::WriteException("tween");
    if (watch.IsSame()) End(record);
  }

  void End(Record& record) {
    const Calling calling(*this);
    record.IsUsed = false;
    ++record.Turn;
    _ended.push_back(&record);
    if (record.Sequence) {
      for (const SequenceItems::Item& item : record.Sequence->Items) {
        if (Record* child = Find(item.Child)) End(*child);
      }
    }
    SettleEnded(record);
  }

  void SettleEnded(Record& record) {
    const std::optional<Promise<>> ended = std::exchange(record.Ended, std::nullopt);
    if (ended) ended->Resolve();
  }

  // What the callbacks held may end others as it goes.
  void FreeEnded() {
    while (!_ended.empty()) {
      Record& record = *_ended.back();
      _ended.pop_back();
      const Record old =
          std::exchange(record, Record{.Slot = record.Slot, .Turn = record.Turn, .IsListed = record.IsListed});
      _free.push_back(record.Slot);
    }
  }

  // The action may put another one in its place, or end the tween.
  void Call(Record& record, std::function<void()> Record::*member) {
    if (!(record.*member)) return;
    const std::uint32_t turn = record.Turn;
    std::function<void()> action = std::exchange(record.*member, nullptr);
    Guard(action);
    if (record.Turn == turn && !(record.*member)) record.*member = std::move(action);
  }
  static void Guard(const std::function<void()>& action) {
    try {
      action();
    } catch (...) {
      Console::WriteException("tween");
    }
  }

  std::deque<Record> _records;
  std::vector<std::uint32_t> _free;
  std::vector<std::uint32_t> _running;
  std::vector<Record*> _ended;
  int _depth = 0;
};

namespace {

const FrameHook runTweens(FramePhase::Animation, [] { Tweens::Get().RunFrame(); });

Tweens& All() {
  return Tweens::Get();
}

// Settings of a tween that is over change nothing.
template <class F>
Tween Change(const Tween& tween, F change) {
  if (Record* record = All().Find(tween)) change(*record);
  return tween;
}

template <class T>
Tween MoveRect(SceneObject& object, T (RectTransform::*get)() const, void (RectTransform::*set)(T), T end,
               float seconds) {
  return Tween::To(
      &object, [&object, get] { return (object.Rect().*get)(); }, end, seconds,
      [&object, set](const T& value) { (object.Rect().*set)(value); });
}

}  // namespace

Tween Tween::Start(const Tracked* owner, float seconds, std::unique_ptr<TweenMotion> motion) {
  const Tween tween = All().Add(owner, seconds);
  All().Find(tween)->Motion = std::move(motion);
  return tween;
}
TweenMotion* Tween::Motion() const {
  Record* record = All().Find(*this);
  return record == nullptr ? nullptr : record->Motion.get();
}

Tween Tween::Position(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect(object, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, end, seconds);
}
Tween Tween::PositionX(SceneObject& object, float end, float seconds) {
  return To(
      &object, [&object] { return object.Rect().AnchoredPosition().X; }, end, seconds,
      [&object](float x) {
        object.Rect().SetAnchoredPosition({x, object.Rect().AnchoredPosition().Y});
      });
}
Tween Tween::PositionY(SceneObject& object, float end, float seconds) {
  return To(
      &object, [&object] { return object.Rect().AnchoredPosition().Y; }, end, seconds,
      [&object](float y) {
        object.Rect().SetAnchoredPosition({object.Rect().AnchoredPosition().X, y});
      });
}
Tween Tween::LocalPosition(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect(object, &RectTransform::LocalPosition, &RectTransform::SetLocalPosition, end, seconds);
}
Tween Tween::WorldPosition(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect(object, &RectTransform::WorldPosition, &RectTransform::SetWorldPosition, end, seconds);
}
Tween Tween::Along(SceneObject& object, std::vector<Vector2> worldPoints, float seconds) {
  return Start(&object, seconds, std::make_unique<AlongMotion>(object, std::move(worldPoints)));
}
Tween Tween::Scale(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect<Vector2>(object, &RectTransform::Scale, &RectTransform::SetScale, end, seconds);
}
Tween Tween::Rotation(SceneObject& object, float degrees, float seconds) {
  return MoveRect(object, &RectTransform::Rotation, &RectTransform::SetRotation, degrees, seconds);
}
Tween Tween::Size(SceneObject& object, Vector2 end, float seconds) {
  return MoveRect(object, &RectTransform::Size, &RectTransform::SetSize, end, seconds);
}

Tween Tween::Field(SceneObject& object, std::string_view name, std::string_view end, float seconds) {
  const auto place = std::make_shared<AnimatedPlace>(object, name);
  const std::optional<Numbers> numbers = place->IsText() ? std::nullopt : place->Parse(end);
  if (!numbers) throw std::invalid_argument("\"" + std::string(name) + "\" does not take \"" + std::string(end) + "\"");
  return To(
      &object, [place] { return place->Read(); }, *numbers, seconds,
      [place](const Numbers& value) {
        if (!place->IsGone()) place->Write(value);
      });
}

Tween Tween::SetEase(Easing ease) const {
  return Change(*this, [&](Record& record) { record.Ease = std::move(ease); });
}
Tween Tween::SetDelay(float seconds) const {
  return Change(*this, [&](Record& record) { record.Delay = seconds; });
}
Tween Tween::SetRounds(int count, Rounds kind) const {
  return Change(*this, [&](Record& record) {
    record.RoundCount = count;
    record.RoundKind = kind;
  });
}
Tween Tween::SetRelative() const {
  return Change(*this, [](Record& record) { record.IsRelative = true; });
}
Tween Tween::SetSpeed(float unitsPerSecond) const {
  return Change(*this, [&](Record& record) { record.Speed = unitsPerSecond; });
}
Tween Tween::SetUnscaled() const {
  return Change(*this, [](Record& record) {
    record.IsUnscaled = true;
    record.SeenAt = record.Clock();
  });
}
Tween Tween::SetKept() const {
  return Change(*this, [](Record& record) { record.IsKept = true; });
}
Tween Tween::OnStart(std::function<void()> action) const {
  return Change(*this, [&](Record& record) { record.OnStart = std::move(action); });
}
Tween Tween::OnStep(std::function<void()> action) const {
  return Change(*this, [&](Record& record) { record.OnStep = std::move(action); });
}
Tween Tween::OnComplete(std::function<void()> action) const {
  return Change(*this, [&](Record& record) { record.OnComplete = std::move(action); });
}
Tween Tween::OnKill(std::function<void()> action) const {
  return Change(*this, [&](Record& record) { record.OnKill = std::move(action); });
}
void Tween::SetSeconds(float seconds) const {
  Change(*this, [&](Record& record) { record.Seconds = seconds; });
}

void Tween::Pause() const {
  Change(*this, [](Record& record) { record.IsPaused = true; });
}
void Tween::Play() const {
  Change(*this, [](Record& record) { record.IsPaused = false; });
}
void Tween::Restart() const {
  Rewind();
  Play();
}
void Tween::Rewind() const {
  Change(*this, [](Record& record) { All().Rewind(record); });
  Pause();
}
void Tween::Finish() const {
  Change(*this, [](Record& record) { All().Finish(record); });
}
void Tween::Kill() const {
  Change(*this, [](Record& record) { All().Kill(record); });
}
void Tween::KillAll(const Tracked* owner) {
  All().ForAllOf(owner, [](Record& record) { All().Kill(record); });
}
void Tween::FinishAll(const Tracked* owner) {
  All().ForAllOf(owner, [](Record& record) { All().Finish(record); });
}

Tween::operator bool() const {
  return All().Find(*this) != nullptr;
}
bool Tween::IsPlaying() const {
  const Record* record = All().Find(*this);
  return record != nullptr && !record->IsPaused && !record->IsComplete;
}
bool Tween::IsComplete() const {
  const Record* record = All().Find(*this);
  return record != nullptr && record->IsComplete;
}
float Tween::Seconds() const {
  const Record* record = All().Find(*this);
  return record == nullptr ? 0 : static_cast<float>(record->Delay + record->PlayedSeconds());
}
float Tween::Elapsed() const {
  const Record* record = All().Find(*this);
  return record == nullptr ? 0 : static_cast<float>(record->Elapsed);
}
Promise<> Tween::Ended() const {
  Record* record = All().Find(*this);
  if (record == nullptr || record->IsComplete) return Promise<>::Resolved();
  if (!record->Ended) record->Ended.emplace();
  return *record->Ended;
}
std::size_t Tween::Count() {
  return All().Count();
}

TweenSequence TweenSequence::Create(const Tracked* owner) {
  const Tween tween = All().Add(owner, 0);
  Record& record = *All().Find(tween);
  record.Sequence = std::make_unique<SequenceItems>();
  record.Ease = Engine::Ease::Linear;
  return TweenSequence(tween);
}

TweenSequence TweenSequence::Append(Tween tween) const {
  return Add(AtEnd(), std::move(tween), nullptr);
}
TweenSequence TweenSequence::Join(Tween tween) const {
  const Record* record = All().Find(*this);
  return Add(record == nullptr ? 0 : record->Sequence->LastAppended, std::move(tween), nullptr);
}
TweenSequence TweenSequence::Insert(float second, Tween tween) const {
  return Add(second, std::move(tween), nullptr);
}
TweenSequence TweenSequence::AppendInterval(float seconds) const {
  Change(*this, [&](Record& record) { record.Seconds += seconds; });
  return *this;
}
TweenSequence TweenSequence::AppendCall(std::function<void()> call) const {
  return Add(AtEnd(), {}, std::move(call));
}
TweenSequence TweenSequence::InsertCall(float second, std::function<void()> call) const {
  return Add(second, {}, std::move(call));
}
double TweenSequence::AtEnd() const {
  Record* record = All().Find(*this);
  return record == nullptr ? 0 : record->Sequence->LastAppended = record->Seconds;
}
TweenSequence TweenSequence::Add(double second, Tween tween, std::function<void()> call) const {
  Change(*this, [&](Record& record) { All().Insert(record, second, {.Child = tween, .Call = std::move(call)}); });
  return *this;
}

}  // namespace Engine
