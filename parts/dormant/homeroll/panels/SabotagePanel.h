#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/scene/Event.h"
#include "framework/audio/PlayAudio.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "parts/dormant/homeroll/panels/SabotagePanelConfig.h"
#include "parts/dormant/homeroll/panels/SabotageSlot.h"
#include "parts/view/animated/GenericAnimatedValue.h"
#include "parts/view/loading/IsLoadedElements.h"
#include "parts/view/panels/PartsPanelSettings.h"
#include "parts/view/widgets/GameViews.h"

namespace Parts {

class HomeRollController;

// The player chooses an element of another player's restaurant to destroy. Shields may block it. Afterwards the panel
// also reveals what was behind the other slots.
class SabotagePanel : public GamePanel<PartsPanelSettings> {
 public:
  using Config = SabotagePanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void Reveal(int index);  // chooses a slot, from 0
  void OnClickClose();
  void AnimateSoftCurrencyGained();

 protected:
  void OnDisable() override;

 private:
  friend struct SabotagePanelType;

  void ShowVictim(const SabotageData& sabotage);
  void WatchExpiry(const HomeRollController& controller);
  void StopWatchingExpiry();
  void OnExpired();
  void OnAnswer(int index, std::shared_ptr<const SabotageResult> result);
  void OnNoAnswer();
  void ShowSlots(int chosen);
  Sequence CloseLater();
  void Finish();  // calls one of the config's actions, once

  IsLoadedElements _isLoadedElements;
  std::vector<Ref<SabotageSlot>> _slots;
  Ref<TextSetter> _playerId;
  Ref<TextSetter> _shieldsLeft;
  Ref<TextSetter> _softCurrencyGained;
  Ref<GenericAnimatedValue> _animatedSoftCurrencyGained;
  bool _animateSoftCurrencyGainedInstant = true;  // otherwise the template calls AnimateSoftCurrencyGained
  std::vector<Ref<GenericUserAvatar>> _userAvatars;
  BoolMultiSwitchProperty _resultShown;
  BoolMultiSwitchProperty _isSuccess;
  Ref<PlayAudio> _successSound;
  Ref<PlayAudio> _failSound;
  float _delayClosePanelSeconds = 1;
  Event<> _onClickCloseEvent;

  std::optional<Vector2> _attackPosition;  // of the chosen slot on the screen
  bool _selectedTarget = false;
  bool _attacked = false;
  bool _clickedClose = false;
  std::shared_ptr<const Config> _config;  // null once an action was called
  std::shared_ptr<const SabotageResult> _sabotageResult;
  SequenceHandle _expiring;
};

}  // namespace Parts
