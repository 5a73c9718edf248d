/*
 * Drives the animators of three pots through a roll as a state machine. A start event sets off the
 * cooking, a result event stores the symbols, and whichever of cooking and symbols is ready last
 * leads on through ShowResultIfReceived. From there Update polls the animators and moves
 * _waitingForFinish from RewardShown, through Merge for a win, to End, and then raises
 * DicesRollAnimationFinishedEvent. Triggers can be delayed for each pot; the pending ones are kept
 * in _triggersToSet so that a new roll, a reset or disabling can cancel them.
 */
#include "parts/dormant/homeroll/roll/RollAnimator.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "parts/dormant/homeroll/RaiseEvent.h"
#include "parts/dormant/homeroll/model/HomeMove.h"
#include "parts/dormant/homeroll/roll/RollAnimationSwitcher.h"

namespace Parts {

TYPE_AS(ResultValueWeightType, RollAnimator::ResultValueWeight, void) {
  Field("Result", &RollAnimator::ResultValueWeight::Result);
  Field("Weight", &RollAnimator::ResultValueWeight::Weight);
}
TYPE(RollAnimator, Component) {
  Field("_pot1", &RollAnimator::_pot1);
  Field("_pot2", &RollAnimator::_pot2);
  Field("_pot3", &RollAnimator::_pot3);
  Field("_pot1Animator", &RollAnimator::_pot1Animator);
  Field("_pot2Animator", &RollAnimator::_pot2Animator);
  Field("_pot3Animator", &RollAnimator::_pot3Animator);
  Field("_switcher1", &RollAnimator::_switcher1);
  Field("_switcher2", &RollAnimator::_switcher2);
  Field("_switcher3", &RollAnimator::_switcher3);
  Field("_randomResultWeights", &RollAnimator::_randomResultWeights);
  Field("_normalCookingDuration", &RollAnimator::_normalCookingDuration);
  Field("_fastCookingDuration", &RollAnimator::_fastCookingDuration);
  Field("_startDelay", &RollAnimator::_startDelay);
  Field("_fastStartDelay", &RollAnimator::_fastStartDelay);
  Field("_resultNormalDelay", &RollAnimator::_resultNormalDelay);
  Field("_resultAlmostDelay", &RollAnimator::_resultAlmostDelay);
  Field("_resultWinDelay", &RollAnimator::_resultWinDelay);
  Field("_endNormalDelay", &RollAnimator::_endNormalDelay);
  Field("_endAlmostDelay", &RollAnimator::_endAlmostDelay);
  Field("_endWinDelay", &RollAnimator::_endWinDelay);
  Field("_mergeDelay", &RollAnimator::_mergeDelay);
  Field("_flameAudio", &RollAnimator::_flameAudio);
  Field("_boilingAudio", &RollAnimator::_boilingAudio);
  Field("_win3Sounds", &RollAnimator::_win3Sounds);
  Field("_lostSound", &RollAnimator::_lostSound);
  Field("_convertFromBattleResult", &RollAnimator::_convertFromBattleResult);
  Handler("ShowRollResult", &RollAnimator::ShowRollResult);
  Handler("SetupRandomResult", &RollAnimator::SetupRandomResult);
  Handler("SetupFinalResult", &RollAnimator::SetupFinalResult);
}

std::array<Animator*, RollAnimator::PotCount> RollAnimator::Pots() const {
  return {_pot1Animator.Get(), _pot2Animator.Get(), _pot3Animator.Get()};
}
std::array<RollAnimationSwitcher*, RollAnimator::PotCount> RollAnimator::Switchers() const {
  return {_switcher1.Get(), _switcher2.Get(), _switcher3.Get()};
}
std::array<NumberMultiSwitchProperty*, RollAnimator::PotCount> RollAnimator::Symbols() {
  return {&_pot1, &_pot2, &_pot3};
}

// --- Life

void RollAnimator::OnEnable() {
  if (Services::Initialized()) {
    Services::Core()->EventsHub->Subscribe<DicesStartRollingEvent>(this);
    Services::Core()->EventsHub->Subscribe<DicesShowRollingResultEvent>(this);
  }
  for (RollAnimationSwitcher* switcher : Switchers()) switcher->Setup();
  // Has to follow Setup, because it swaps clips and the switchers refuse that until they remember
  // a controller.
  Reset();
}

void RollAnimator::OnDisable() {
  if (Services::Initialized()) {
    Services::Core()->EventsHub->Unsubscribe<DicesStartRollingEvent>(this);
    Services::Core()->EventsHub->Unsubscribe<DicesShowRollingResultEvent>(this);
  }
  CancelTriggers();
  StopSounds();
}

// Acts on pausing and resuming alike, as the argument is ignored.
void RollAnimator::OnApplicationPause(bool) {
  if (IsRunning()) Reset();
}

// Drops a roll in progress, and also the hurry that ShowEnd switches on, so the next roll runs at
// normal speed. The result fields are left alone; the start event sets them anew.
void RollAnimator::Reset() {
  CancelTriggers();
  _fastRoll = false;
  _waitingForFinish = WaitingForFinish::None;
  for (RollAnimationSwitcher* switcher : Switchers()) switcher->SwapAnimations(_fastRoll);
  for (Animator* pot : Pots()) pot->Rebind();
}

// --- The roll

void RollAnimator::OnEvent(DicesStartRollingEvent&) {
  CancelTriggers();
  _resultType = ResultType::Normal;
  _resultReceived = false;
  SetPotIndexes();
  for (Animator* pot : Pots()) {
    // A trigger that the last roll set but did not use could otherwise fire in this one.
    for (const char* trigger : {"start", "show_result", "show_merge", "end"}) pot->ResetTrigger(trigger);
    pot->SetBool("fast", _fastRoll);
  }
  TriggerLater("start", _fastRoll ? _fastStartDelay : _startDelay);
  _waitingForFinish = WaitingForFinish::Cooking;
}

void RollAnimator::OnEvent(DicesShowRollingResultEvent& result) {
  const auto symbols = Symbols();
  for (std::size_t pot = 0; pot < PotCount; ++pot) {
    // Missing symbols count as 0, so a list of 5, 5 is read as 5, 5, 0. With conversion on, each
    // such 0 also logs a warning.
    const int symbol = pot < result.Symbols.size() ? result.Symbols[pot] : 0;
    _finalResults[pot] = _convertFromBattleResult ? ConvertFromBattleResult(symbol) : symbol;
    *symbols[pot] = _finalResults[pot];
  }
  const auto [first, second, third] = _finalResults;
  // Three empty pots are a failed roll and no win.
  const bool isPair = first == second && first != 0;
  // Only a match of the first two pots counts. After conversion, 2, 2, 2 is a win and 2, 2, 5 is
  // almost, while 2, 5, 2 is normal although two symbols are equal.
  _resultType = !isPair ? ResultType::Normal : second == third ? ResultType::Win : ResultType::Almost;
  const int type = static_cast<int>(_resultType);
  const bool isAlmost = _resultType == ResultType::Almost;
  // For an almost, the first two pots get 0 and behave as in a normal roll, and only the third
  // gets 1. A win gives 2 to all three. Update expects the states that follow from this.
  _pot1Animator->SetInt("result_type", isAlmost ? 0 : type);
  _pot2Animator->SetInt("result_type", isAlmost ? 0 : type);
  _pot3Animator->SetInt("result_type", type);
  SetPotIndexes();  // a pause may have reset them
  _resultReceived = true;
  // While the pots still cook, Update shows the result later. In any other state the cooking is
  // over or a reset has dropped it, so nothing else would show the result.
  if (_waitingForFinish != WaitingForFinish::Cooking) ShowResultIfReceived();
}

void RollAnimator::SetPotIndexes() {
  int index = 0;
  for (Animator* pot : Pots()) pot->SetInt("pot_index", index++);
}

void RollAnimator::ShowResultIfReceived() {
  // If cooking ends before the symbols arrive, the state stays None and the result event calls
  // this again.
  if (!_resultReceived) return;
  StopSounds();
  _waitingForFinish = WaitingForFinish::RewardShown;
  TriggerLater("show_result", ByResult(_resultNormalDelay, _resultAlmostDelay, _resultWinDelay));
}

// Makes the roll fast before the end is triggered, so the end of the first roll already uses the
// fast clips. Only Reset goes back to normal.
void RollAnimator::ShowEnd() {
  _fastRoll = true;
  for (RollAnimationSwitcher* switcher : Switchers()) switcher->SwapAnimations(true);
  for (Animator* pot : Pots()) pot->SetBool("fast", true);
  _waitingForFinish = WaitingForFinish::End;
  TriggerLater("end", ByResult(_endNormalDelay, _endAlmostDelay, _endWinDelay));
}

void RollAnimator::Update() {
  const bool isWin = _resultType == ResultType::Win;
  switch (_waitingForFinish) {
    case WaitingForFinish::None:
      return;
    case WaitingForFinish::Cooking:
      if (!HaveFinished({"cooking", "cooking", "cooking"}, _fastRoll ? _fastCookingDuration : _normalCookingDuration)) {
        return;
      }
      // Set before the call, which moves on to RewardShown if the symbols are here. The other
      // order would wipe that out and the roll would stop.
      _waitingForFinish = WaitingForFinish::None;
      ShowResultIfReceived();
      return;
    case WaitingForFinish::RewardShown:
      // The third pot is expected in show_almost for a win as well as for an almost, because its
      // first two pots match in both cases.
      if (!HaveFinished({"show_normal", "show_normal",
                         _resultType == ResultType::Normal ? "show_normal_pot_2" : "show_almost"})) {
        return;
      }
      if (isWin) {
        _waitingForFinish = WaitingForFinish::Merge;
        TriggerLater("show_merge", _mergeDelay);
        // All pots are equal in a win, so the symbol of the first one selects the sound.
        _win3Sounds = _pot1.Value();
      } else {
        // An almost counts as lost too.
        _lostSound->SetActive(true);
        ShowEnd();
      }
      return;
    case WaitingForFinish::Merge:
      if (HaveFinished({"merge_pot_0", "merge_pot_1", "merge_pot_2"})) ShowEnd();
      return;
    case WaitingForFinish::End: {
      const char* end = isWin ? "end_merged" : "end";
      if (!HaveFinished({end, end, end})) return;
      // Set before the event goes out. If a listener starts the next roll right away, a later
      // assignment would overwrite its Cooking state.
      _waitingForFinish = WaitingForFinish::None;
      for (Animator* pot : Pots()) pot->SetTrigger("repeat");
      RaiseEvent<DicesRollAnimationFinishedEvent>();
      return;
    }
  }
}

// Every pot has to be in its state, far enough into it and out of any transition. A pot whose
// delayed trigger has not fired yet is still in an earlier state, so this waits out the delays as
// well. A time of 2.5 means two and a half lengths of the clip.
bool RollAnimator::HaveFinished(const std::array<const char*, PotCount>& states, float normalizedTime) const {
  const auto pots = Pots();
  for (std::size_t pot = 0; pot < PotCount; ++pot) {
    const Animator& animator = *pots[pot];
    if (!animator.IsPlaying(states[pot]) || animator.NormalizedTime() < normalizedTime || animator.IsInTransition()) {
      return false;
    }
  }
  return true;
}

const RollAnimator::Delays& RollAnimator::ByResult(const Delays& normal, const Delays& almost,
                                                   const Delays& win) const {
  return _resultType == ResultType::Win ? win : _resultType == ResultType::Almost ? almost : normal;
}

void RollAnimator::TriggerLater(const char* trigger, const Delays& delays) {
  std::size_t index = 0;
  for (Animator* pot : Pots()) {
    // Pots beyond the end of the list are triggered at once. With delays of 0 and 0.5, the first
    // and third pot start immediately and the second half a second later.
    const float delay = index < delays.size() ? delays[index] : 0;
    ++index;
    if (delay > 0) {
      _triggersToSet.push_back(StartSequence(SetTrigger(pot, trigger, delay)));
    } else {
      pot->SetTrigger(trigger);
    }
  }
}

Sequence RollAnimator::SetTrigger(Ref<Animator> pot, const char* trigger, float delay) {
  co_await Seconds(delay);
  // The animator may have gone during the wait.
  if (pot) pot->SetTrigger(trigger);
}

// A trigger of an interrupted roll would disturb the next one.
void RollAnimator::CancelTriggers() {
  for (SequenceHandle& trigger : _triggersToSet) StopSequence(trigger);
  _triggersToSet.clear();
}

// Runs when a result is about to be shown and on disabling, but not at the end of a roll, so the
// object of a lost sound stays active until the next result.
void RollAnimator::StopSounds() {
  _flameAudio->SetActive(false);
  _boilingAudio->SetActive(false);
  _win3Sounds = 0;
  _lostSound->SetActive(false);
}

// --- Called by the clips

void RollAnimator::ShowRollResult() {
  RaiseEvent<DicesShowResultEvent>();
}

void RollAnimator::SetupRandomResult() {
  // Without weights the third pot keeps its symbol. The last line also relies on there being at
  // least one entry.
  if (_randomResultWeights.empty()) return;
  float total = 0;
  for (const ResultValueWeight& entry : _randomResultWeights) total += static_cast<float>(entry.Weight);
  // With weights 1, 3 and 6 the draw lies between 0 and 10. A draw of 3.5 leaves 2.5 after the
  // first entry and -0.5 after the second, so the second is taken.
  float left = Random::Shared().Float(0, total);
  for (const ResultValueWeight& entry : _randomResultWeights) {
    left -= static_cast<float>(entry.Weight);
    if (left > 0) continue;
    _pot3 = entry.Result;
    return;
  }
  // Catches a draw that rounding leaves just above 0 after the last entry.
  _pot3 = _randomResultWeights.back().Result;
}

void RollAnimator::SetupFinalResult() {
  // SetupRandomResult changes only the third pot, so only this one needs its real symbol back.
  _pot3 = _finalResults[2];
}

int RollAnimator::ConvertFromBattleResult(int symbol) {
  // Returns Unknown along with the warning, so a symbol without a counterpart still yields a value
  // and the roll goes on.
  const auto reject = [](const std::string& reason) {
    if (Services::Initialized()) Services::Log()->Warning(reason);
    return HomeRollResult::Unknown;
  };
  const auto convert = [&] {
    switch (symbol) {
      case 0:
        return reject("battle result is None");
      case 1:
      case 11:
        return HomeRollResult::Attack;
      case 2:
      case 12:
        return HomeRollResult::Sabotage;
      case 3:
        return HomeRollResult::Energy;
      case 4:
        return reject("battle result is Xp, not implemented");
      case 5:
        return reject("battle result is BigXp, not implemented");
      case 6:
        return HomeRollResult::Shield;
      case 7:
        return HomeRollResult::Gift;
      case 8:
        return reject("battle result is SetRecipe, should not be here");
      case 9:
        return HomeRollResult::SoftCurrency;
      default:
        return reject(Format("battle result undefined: {0}", symbol));
    }
  };
  return static_cast<int>(convert());
}

}  // namespace Parts
