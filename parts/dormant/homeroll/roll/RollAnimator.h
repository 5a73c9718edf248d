#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/core/controller/Events.h"

namespace Engine {
class Animator;
}

namespace Parts {

class RollAnimationSwitcher;

// Shows a roll with three cooking pots. They cook until both the cooking time is over and the symbols have arrived,
// then reveal the symbols one by one. Three equal symbols are merged. From the second roll on, the pots hurry.
//
// The controller of a pot, such as animations/home_roll_pot.json, must have the states and parameters that are named in
// the .cpp file. One of its clips must call ShowRollResult when the reward may appear.
class RollAnimator : public Component,
                     public IEventListener<DicesStartRollingEvent>,
                     public IEventListener<DicesShowRollingResultEvent> {
 public:
  enum class ResultType { Normal = 0, Almost = 1, Win = 2 };  // Almost: only the third symbol differs
  enum class WaitingForFinish { None = 0, Cooking = 1, RewardShown = 2, Merge = 3, End = 4 };
  enum class RollType { Normal = 0, Almost = 1 };

  // A symbol that the third pot may show before its own.
  struct ResultValueWeight {
    int Result = 1;
    int Weight = 1;
  };

  // Called by the clips.
  void ShowRollResult();
  void SetupRandomResult();
  void SetupFinalResult();

  // Converts a symbol of a battle's dice to a HomeRollResult. Unknown symbols log a warning and give 0.
  static int ConvertFromBattleResult(int symbol);

  void OnEvent(DicesStartRollingEvent&) override;
  void OnEvent(DicesShowRollingResultEvent& result) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;
  void OnApplicationPause(bool isPaused) override;

 private:
  friend struct RollAnimatorType;

  static constexpr std::size_t PotCount = 3;
  using Delays = std::vector<float>;  // seconds by pot

  std::array<Animator*, PotCount> Pots() const;
  std::array<RollAnimationSwitcher*, PotCount> Switchers() const;
  std::array<NumberMultiSwitchProperty*, PotCount> Symbols();

  void Reset();
  void SetPotIndexes();
  void TriggerLater(const char* trigger, const Delays& delays);
  Sequence SetTrigger(Ref<Animator> pot, const char* trigger, float delay);
  void CancelTriggers();
  void ShowResultIfReceived();
  void ShowEnd();
  void StopSounds();
  const Delays& ByResult(const Delays& normal, const Delays& almost, const Delays& win) const;
  bool HaveFinished(const std::array<const char*, PotCount>& states, float normalizedTime = 1) const;

  NumberMultiSwitchProperty _pot1;
  NumberMultiSwitchProperty _pot2;
  NumberMultiSwitchProperty _pot3;
  Ref<Animator> _pot1Animator;
  Ref<Animator> _pot2Animator;
  Ref<Animator> _pot3Animator;
  Ref<RollAnimationSwitcher> _switcher1;
  Ref<RollAnimationSwitcher> _switcher2;
  Ref<RollAnimationSwitcher> _switcher3;
  std::vector<ResultValueWeight> _randomResultWeights;
  bool _fastRoll = false;
  float _normalCookingDuration = 1;  // in clip lengths
  float _fastCookingDuration = 1;
  Delays _startDelay;
  Delays _fastStartDelay;
  Delays _resultNormalDelay;
  Delays _resultAlmostDelay;
  Delays _resultWinDelay;
  Delays _endNormalDelay;
  Delays _endAlmostDelay;
  Delays _endWinDelay;
  Delays _mergeDelay;
  Ref<SceneObject> _flameAudio;  // the sounds play while their objects are active
  Ref<SceneObject> _boilingAudio;
  NumberMultiSwitchProperty _win3Sounds;  // by symbol; 0: none
  Ref<SceneObject> _lostSound;
  bool _convertFromBattleResult = false;  // the symbols are those of a battle's dice

  bool _resultReceived = false;
  std::array<int, PotCount> _finalResults{};
  ResultType _resultType = ResultType::Normal;
  WaitingForFinish _waitingForFinish = WaitingForFinish::None;
  std::vector<SequenceHandle> _triggersToSet;
};

}  // namespace Parts
