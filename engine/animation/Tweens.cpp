/*
 * Advances tweens once per frame and applies their values. RunFrame() adds the passed time to each
 * listed tween and calls Place(), which begins it after its delay, shows the current round and
 * completes it. A sequence shows itself by placing its children through the same Place(). User
 * callbacks may end or restart a tween at nearly any step, so the code checks a TweenWatch or the
 * Turn before touching the record again. Ended records stay in memory until the outermost Calling
 * is left.
 */
#include "engine/animation/Tweens.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/base/Console.h"
#include "engine/frame/FrameLoop.h"

namespace Engine {
namespace {

// Absorbs rounding in accumulated frame times.
constexpr double TimeTolerance = 1e-6;

const FrameHook runTweens(FramePhase::Animation, [] { Tweens::Get().RunFrame(); });

}  // namespace

Tweens& Tweens::Get() {
  // Not deleted, so that objects destroyed at program exit can still reach it.
  static auto& tweens = *new Tweens;
  return tweens;
}

TweenRecord* Tweens::Find(const Tween& tween) {
  TweenRecord* record = RecordOf(tween);
  return record == nullptr || record->IsOrphan() ? nullptr : record;
}

TweenRecord* Tweens::RecordOf(const Tween& tween) {
  // Records start at turn 1, so turn 0 marks an empty handle.
  if (tween._turn == 0) return nullptr;
  TweenRecord& record = _records[tween._slot];
  return record.IsUsed && record.Turn == tween._turn ? &record : nullptr;
}

Tween Tweens::Add(const Tracked* owner, double seconds) {
  if (_free.empty()) {
    _free.push_back(static_cast<std::uint32_t>(_records.size()));
    // A deque keeps references to its elements valid when it grows at the end, so a callback may
    // add tweens while callers hold a TweenRecord&.
    _records.emplace_back().Slot = _free.back();
  }
  const std::uint32_t slot = _free.back();
  _free.pop_back();
  TweenRecord& record = _records[slot];
  record.IsUsed = true;
  record.Owner = Life(owner);
  record.HasOwner = owner != nullptr;
  record.Seconds = seconds;
  record.UpdatedAt = record.Clock();
  // A reused slot can still be listed from its previous tween; listing it twice would update it
  // twice a frame.
  if (!std::exchange(record.IsListed, true)) _running.push_back(slot);
  return {slot, record.Turn};
}

void Tweens::RunFrame() {
  const Calling calling(*this);
  // Tweens started by a callback are appended and apply their start value in this frame.
  for (std::size_t index = 0; index < _running.size(); ++index) {
    TweenRecord& record = _records[_running[index]];
    if (!record.IsUsed || record.IsInSequence) continue;
    const double now = record.Clock();
    // UpdatedAt also moves on while the tween is paused, so the pause is not counted on resuming.
    const double passed = now - std::exchange(record.UpdatedAt, now);
    if (record.IsOrphan()) {
      End(record);
    } else if (!record.IsPaused && !record.IsComplete) {
      Place(record, record.Elapsed + passed, false);
    }
  }
  // Removed only after the loop, which relies on stable indices while callbacks append.
  std::erase_if(_running, [this](std::uint32_t slot) {
    TweenRecord& record = _records[slot];
    record.IsListed = record.IsUsed && !record.IsInSequence;
    return !record.IsListed;
  });
}

void Tweens::Place(TweenRecord& record, double elapsed, bool isSilent) {
  const Calling calling(*this);
  const TweenWatch watch(record);
  try {
    record.Elapsed = elapsed;
    const double passed = elapsed - record.Delay;
    if (!record.HasBegun) {
      // With a delay of 0.1, an elapsed time of 0.0999995 already begins the tween; the clamp
      // below then shows it at 0.
      if (passed < -TimeTolerance) return;
      Begin(record);
      if (!isSilent) Call(record, &TweenRecord::OnStart);
      if (!watch.IsSame() || record.IsPaused) return;
    }
    const bool isOver = ShowAt(record, std::max(passed, 0.0), isSilent);
    if (!isSilent && watch.IsSame()) Call(record, &TweenRecord::OnStep);
    if (!watch.IsSame()) return;
    if (!isOver) {
      // A sequence running backwards can move a completed child away from its end, after which the
      // child may complete again.
      record.IsComplete = false;
    } else if (!record.IsComplete) {
      Complete(record, isSilent);
    }
  } catch (...) {
    Fail(record, watch);
  }
}

void Tweens::Finish(TweenRecord& record) {
  if (record.IsComplete) return;
  const Calling calling(*this);
  const TweenWatch watch(record);
  try {
    if (!record.HasBegun) Begin(record);
    // Setting Round to the last round keeps ShowShare() from playing the earlier ones. With a
    // delay of 0.2 and 3 rounds of 0.5 seconds, Round becomes 2 and Elapsed 1.7. An endless tween
    // finishes as if it had one round.
    record.Round = std::max(record.RoundCount, 1) - 1;
    record.Elapsed = record.Delay + record.Seconds * (record.Round + 1);
    ShowShare(record, record.Round, 1, true);
    if (watch.IsSame()) Complete(record, false);
  } catch (...) {
    Fail(record, watch);
  }
}

void Tweens::Kill(TweenRecord& record) {
  const Calling calling(*this);
  const std::uint32_t turn = record.Turn;
  if (!record.IsComplete) Call(record, &TweenRecord::OnKill);
  // Compares only the turn: a restart inside OnKill does not save the tween, but one already ended
  // is not ended twice.
  if (record.Turn == turn) End(record);
}

void Tweens::Rewind(TweenRecord& record) {
  const Calling calling(*this);
  const std::uint32_t turn = record.Turn;
  // Before it has begun, the tween has shown nothing that needs restoring.
  if (record.HasBegun) {
    record.Round = 0;
    Place(record, record.Delay, true);
  }
  if (record.Turn == turn) Reset(record);
}

void Tweens::Insert(TweenRecord& record, double at, TweenItems::Item item) {
  if (record.HasBegun) throw std::logic_error("cannot add to a tween sequence after it has started");
  double end = at;
  if (TweenRecord* child = Find(item.Child)) {
    // A child at second 1 with a delay of 0.5 and 2 rounds of 0.25 ends at second 2. An infinite
    // child is refused before either record changes.
    end += child->Delay + child->PlayedSeconds();
    if (std::isinf(end)) throw std::invalid_argument("cannot add an infinite tween to a sequence");
    child->IsInSequence = true;
  }
  item.At = at;
  record.Seconds = std::max(record.Seconds, end);
  auto& items = record.Sequence->Items;
  // upper_bound places an item after others with the same time, so they keep their order of
  // insertion.
  items.insert(std::ranges::upper_bound(items, at, {}, &TweenItems::Item::At), std::move(item));
}

void Tweens::Begin(TweenRecord& record) {
  record.HasBegun = true;
  // KnowsStart survives Reset(), so a restart reuses the original start and does not apply a
  // relative end twice.
  if (record.Motion && !std::exchange(record.KnowsStart, true)) record.Motion->Begin(record.IsRelative);
}

bool Tweens::ShowAt(TweenRecord& record, double passed, bool isSilent) {
  // A tween without duration is over at once, which also keeps the division below from dividing by
  // zero.
  if (passed >= record.PlayedSeconds() - TimeTolerance) {
    ShowShare(record, std::max(record.RoundCount, 1) - 1, 1, isSilent);
    return true;
  }
  // After 0.7 seconds with rounds of 0.5, this is 1.4: round 1 at a share of 0.4.
  const double rounds = passed / record.Seconds;
  const int round = static_cast<int>(rounds);
  ShowShare(record, round, static_cast<float>(rounds - round), isSilent);
  return false;
}

void Tweens::ShowShare(TweenRecord& record, int round, float share, bool isSilent) {
  const bool isBackwards = record.RoundKind == Rounds::Yoyo && round % 2 == 1;
  const float eased = record.Ease(isBackwards ? 1 - share : share);
  if (!record.Sequence) {
    record.Round = round;
    // Incremental rounds extrapolate: from 0 to 10, round 2 at an eased 0.5 gives a share of 2.5
    // and shows 25.
    record.Motion->Show(record.RoundKind == Rounds::Incremental ? eased + static_cast<float>(round) : eased);
    return;
  }
  const TweenWatch watch(record);
  // A long frame can skip rounds. Each unfinished one is played to its end so that its callbacks
  // still run. Its items are then reset for the next round, except with Yoyo, which goes back
  // through them.
  while (watch.IsSame() && record.Round < round) {
    const bool wasBackwards = record.RoundKind == Rounds::Yoyo && record.Round % 2 == 1;
    PlaceItems(record, wasBackwards ? 0 : record.Seconds, isSilent);
    if (watch.IsSame() && record.RoundKind != Rounds::Yoyo) ResetItems(*record.Sequence);
    ++record.Round;
  }
  if (watch.IsSame()) PlaceItems(record, eased * record.Seconds, isSilent);
}

void Tweens::PlaceItems(TweenRecord& record, double now, bool isSilent) {
  TweenItems& sequence = *record.Sequence;
  const TweenWatch watch(record);
  const double before = std::exchange(sequence.Now, now);
  const std::size_t count = sequence.Items.size();
  for (std::size_t step = 0; step < count && watch.IsSame(); ++step) {
    // When rewinding, later items restore their values first.
    TweenItems::Item& item = sequence.Items[now >= before ? step : count - 1 - step];
    if (item.Call) {
      // Fires for times after `before` up to `now`, so a call is not repeated by the next step and
      // does not fire when time runs backwards.
      const bool isDue = item.At > before + TimeTolerance && item.At <= now + TimeTolerance;
      if (isDue && !isSilent) Console::CallGuarded("tween", item.Call);
      continue;
    }
    TweenRecord* child = RecordOf(item.Child);
    // A child whose time has not come is left alone, but one that has begun is still placed, which
    // returns it to its start when rewinding.
    if (child == nullptr || (now < item.At - TimeTolerance && !child->HasBegun)) continue;
    if (child->IsOrphan()) {
      End(*child);
    } else if (!child->IsComplete || now < item.At + child->Delay + child->PlayedSeconds()) {
      Place(*child, now - item.At, isSilent);
    }
  }
}

void Tweens::Reset(TweenRecord& record) {
  // Tells the TweenWatch objects further up the stack to stop working on the old run.
  ++record.Run;
  record.Elapsed = 0;
  record.Round = 0;
  record.HasBegun = false;
  record.IsComplete = false;
  record.UpdatedAt = record.Clock();
  if (record.Sequence) ResetItems(*record.Sequence);
}

void Tweens::ResetItems(TweenItems& sequence) {
  sequence.Now = -1;
  for (const TweenItems::Item& item : sequence.Items) {
    if (TweenRecord* child = Find(item.Child)) Reset(*child);
  }
}

void Tweens::Complete(TweenRecord& record, bool isSilent) {
  const TweenWatch watch(record);
  // Set before the callback, so that killing the tween inside OnComplete does not also run OnKill.
  record.IsComplete = true;
  if (!isSilent) Call(record, &TweenRecord::OnComplete);
  if (!watch.IsSame()) return;
  if (record.IsKept || record.IsInSequence) {
    SettleEnded(record);
  } else {
    End(record);
  }
}

void Tweens::Fail(TweenRecord& record, const TweenWatch& watch) {
  Console::WriteException("tween");
  if (watch.IsSame()) End(record);
}

void Tweens::End(TweenRecord& record) {
  const Calling calling(*this);
  record.IsUsed = false;
  // Makes existing handles stale at once, while the record itself remains valid for callers still
  // using it.
  ++record.Turn;
  _ended.push_back(&record);
  if (record.Sequence) {
    for (const TweenItems::Item& item : record.Sequence->Items) {
      if (TweenRecord* child = RecordOf(item.Child)) End(*child);
    }
  }
  SettleEnded(record);
}

void Tweens::SettleEnded(TweenRecord& record) {
  // Cleared before resolving, so that code run by Resolve() does not meet the old promise.
  const std::optional<Promise<>> ended = std::exchange(record.Ended, std::nullopt);
  if (ended) ended->Resolve();
}

void Tweens::FreeEnded() {
  while (!_ended.empty()) {
    TweenRecord& record = *_ended.back();
    _ended.pop_back();
    const TweenRecord old =
        std::exchange(record, TweenRecord{.Slot = record.Slot, .Turn = record.Turn, .IsListed = record.IsListed});
    _free.push_back(record.Slot);
  }
}

void Tweens::Call(TweenRecord& record, std::function<void()> TweenRecord::* member) {
  if (!(record.*member)) return;
  const std::uint32_t turn = record.Turn;
  // Moved out so that assigning a new callback does not destroy the one being run. It is put back
  // for later runs unless it was replaced or the tween ended.
  std::function<void()> action = std::exchange(record.*member, nullptr);
  Console::CallGuarded("tween", action);
  if (record.Turn == turn && !(record.*member)) record.*member = std::move(action);
}

}  // namespace Engine
