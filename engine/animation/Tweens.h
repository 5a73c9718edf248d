#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/frame/Time.h"

namespace Engine {

struct TweenItems {
  struct Item {
    double At = 0;
    Tween Child;  // empty if the item is a callback
    std::function<void()> Call;
  };
  std::vector<Item> Items;  // sorted by time
  double LastAppended = 0;
  double Now = -1;  // negative before the start, so that items at time 0 still fire
};

struct TweenRecord {
  std::uint32_t Slot = 0;
  std::uint32_t Turn = 1;
  bool IsListed = false;
  bool IsUsed = false;

  Life Owner;
  bool HasOwner = false;
  std::unique_ptr<TweenMotion> Motion;
  std::unique_ptr<TweenItems> Sequence;

  Easing Ease = Engine::Ease::OutQuad;
  double Delay = 0;
  double Seconds = 0;  // duration of one round
  int RoundCount = 1;
  Rounds RoundKind = Rounds::Restart;
  bool IsRelative = false;
  bool IsUnscaled = false;
  bool IsKept = false;

  std::function<void()> OnStart;
  std::function<void()> OnStep;
  std::function<void()> OnComplete;
  std::function<void()> OnKill;
  std::optional<Promise<>> Ended;

  double UpdatedAt = 0;  // Clock() at the last update
  double Elapsed = 0;
  int Round = 0;
  std::uint32_t Run = 0;  // incremented on each restart
  bool IsPaused = false;
  bool KnowsStart = false;
  bool HasBegun = false;
  bool IsComplete = false;
  bool IsInSequence = false;

  double PlayedSeconds() const {
    if (Seconds <= 0) return 0;
    return RoundCount < 0 ? std::numeric_limits<double>::infinity() : Seconds * RoundCount;
  }
  bool IsOrphan() const { return HasOwner && Owner.IsOver(); }
  double Clock() const { return IsUnscaled ? Time::UnscaledNow() : Time::Now(); }
};

// Detects whether a callback ended or restarted the tween.
class TweenWatch {
 public:
  explicit TweenWatch(const TweenRecord& record) : _record(record), _turn(record.Turn), _run(record.Run) {}
  bool IsSame() const { return _record.Turn == _turn && _record.Run == _run; }

 private:
  const TweenRecord& _record;
  std::uint32_t _turn;
  std::uint32_t _run;
};

// The registry of all tweens. An ended tween is freed only when no callback is running.
class Tweens {
 public:
  static Tweens& Get();
  // Returns null if the tween has ended or its owner was destroyed.
  TweenRecord* Find(const Tween& tween);
  Tween Add(const Tracked* owner, double seconds);
  void RunFrame();
  // Applies the tween's state at the given time. Skips callbacks if `isSilent`.
  void Place(TweenRecord& record, double elapsed, bool isSilent);
  void Finish(TweenRecord& record);
  void Kill(TweenRecord& record);
  void Rewind(TweenRecord& record);
  void Insert(TweenRecord& record, double at, TweenItems::Item item);

  template <class F>
  void ForAllOf(const Tracked* owner, F action) {
    const Life life(owner);
    for (std::size_t slot = 0; slot < _records.size(); ++slot) {
      TweenRecord& record = _records[slot];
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

  TweenRecord* RecordOf(const Tween& tween);
  void Begin(TweenRecord& record);
  // Returns true if the end was reached.
  bool ShowAt(TweenRecord& record, double passed, bool isSilent);
  void ShowShare(TweenRecord& record, int round, float share, bool isSilent);
  void PlaceItems(TweenRecord& record, double now, bool isSilent);
  void Reset(TweenRecord& record);
  void ResetItems(TweenItems& sequence);
  void Complete(TweenRecord& record, bool isSilent);
  // Logs the current exception and ends the tween, which would otherwise throw every frame.
  void Fail(TweenRecord& record, const TweenWatch& watch);
  void End(TweenRecord& record);
  void SettleEnded(TweenRecord& record);
  // Destroying callback captures may end further tweens.
  void FreeEnded();
  // The callback may replace itself or end the tween.
  void Call(TweenRecord& record, std::function<void()> TweenRecord::* member);

  std::deque<TweenRecord> _records;
  std::vector<std::uint32_t> _free;
  std::vector<std::uint32_t> _running;
  std::vector<TweenRecord*> _ended;
  int _depth = 0;
};

}  // namespace Engine
