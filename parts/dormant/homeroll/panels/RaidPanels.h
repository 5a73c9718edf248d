#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/scene/Event.h"
#include "framework/core/IEventListener.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/dormant/homeroll/panels/RaidPanelConfig.h"
#include "parts/view/panels/PartsPanelSettings.h"
#include "parts/view/widgets/GameViews.h"

namespace Parts {

class RaidResult;

// Calls the finish action of its config exactly once: without a position if the panel was closed in any other way.
class RaidPanelBase : public GamePanel<PartsPanelSettings> {
 public:
  using Config = RaidPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;

 protected:
  virtual bool OnSetup() { return true; }  // returns false to refuse the showing
  void Finish(std::optional<Vector2> animationStart);
  void OnDisable() override { Finish({}); }

 private:
  std::function<void(std::optional<Vector2>)> _onFinish;
};

struct RaidButtonClickedEvent : IEventData {
  explicit RaidButtonClickedEvent(std::int32_t slotId) : SlotId(slotId) {}
  const std::int32_t SlotId;
};

// The stash of another player. The player opens its cells one by one, until one of them has a bomb or the key.
class RaidPanel : public RaidPanelBase, public IEventListener<RaidButtonClickedEvent> {
 public:
  enum class GameState { None = 0, InProgress = 1, EndedKey = 2, EndedBomb = 3 };

  void OnClickExecuteRaid(std::int32_t slotId);
  void OnEvent(RaidButtonClickedEvent& click) override { OnClickExecuteRaid(click.SlotId); }

 protected:
  bool OnSetup() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct RaidPanelType;

  void OnExecutedResult(std::shared_ptr<const RaidResult>& result);
  void CloseIfOver();
  void ShowEnd(bool isWon);
  void ShowStolen();

  EnumMultiSwitchProperty<GameState> _gameState;
  Ref<GenericUserAvatar> _attackedUserAvatar;
  Ref<TextSetter> _multiplierText;
  Ref<TextSetter> _maxSoftCurrencyToStoleText;
  Ref<TextSetter> _currencyStolenText;  // {0}: stolen, {1}: the most

  bool _clicked = false;  // a request is on its way
  std::int64_t _maxSoftCurrencyToStole = 0;
  std::int64_t _currentSoftCurrencyStolen = 0;
};

// The end of a raid. The button confirms it.
class RaidEndPanel : public RaidPanelBase {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void OnClickOk();

 private:
  friend struct RaidEndPanelType;
  Ref<SceneObject> _buttonPosition;
  Ref<TextSetter> _currencyStolenText;
};
class RaidWinPanel : public RaidEndPanel {};
class RaidLosePanel : public RaidEndPanel {};

// A cell of the raid panel.
class RaidButton : public Component {
 public:
  enum class State { None = 0, RewardHidden = 1, Bomb = 2, Key = 3, Currency = 4 };

  void OnClick();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct RaidButtonType;

  void OnRaidResult(std::shared_ptr<const RaidResult>& result);

  std::int32_t _slotId = 0;  // from 1
  EnumMultiSwitchProperty<State> _state;
  Ref<TextSetter> _softCurrencyRewardText;
};

}  // namespace Parts
