/*
 * Runs a raid on another player's stash up to the panel that ends it. A click on a cell travels as
 * RaidButtonClickedEvent to RaidPanel, which sends one request at a time to HomeRollController.
 * The answer comes back through OnChangedRaidState to the panel, which adds up the loot, and to
 * the cells, which show what they held. An answer that ends the raid opens a win or lose panel,
 * whose finish action closes the raid panel.
 */
#include "parts/dormant/homeroll/panels/RaidPanels.h"

#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/homeroll/HomeRollController.h"
#include "parts/dormant/homeroll/HomeRollPanelType.h"
#include "parts/dormant/homeroll/RaiseEvent.h"

namespace Parts {

ENUM_AS(RaidGameStates, RaidPanel::GameState, None, InProgress, EndedKey, EndedBomb);
ENUM_AS(RaidButtonStates, RaidButton::State, None, RewardHidden, Bomb, Key, Currency);

TYPE(RaidPanelBase, GamePanel<PartsPanelSettings>) {}
TYPE(RaidPanel, RaidPanelBase) {
  Field("_gameState", &RaidPanel::_gameState);
  Field("_attackedUserAvatar", &RaidPanel::_attackedUserAvatar).Optional();
  Field("_multiplierText", &RaidPanel::_multiplierText).Optional();
  Field("_maxSoftCurrencyToStoleText", &RaidPanel::_maxSoftCurrencyToStoleText).Optional();
  Field("_currencyStolenText", &RaidPanel::_currencyStolenText).Optional();
  Handler("OnClickExecuteRaid", &RaidPanel::OnClickExecuteRaid);
}
TYPE(RaidEndPanel, RaidPanelBase) {
  Field("_buttonPosition", &RaidEndPanel::_buttonPosition).Optional();
  Field("_currencyStolenText", &RaidEndPanel::_currencyStolenText).Optional();
  Handler("OnClickOk", &RaidEndPanel::OnClickOk);
}
TYPE(RaidWinPanel, RaidEndPanel) {}
TYPE(RaidLosePanel, RaidEndPanel) {}
TYPE(RaidButton, Component) {
  Field("_slotId", &RaidButton::_slotId);
  Field("_state", &RaidButton::_state);
  Field("_softCurrencyRewardText", &RaidButton::_softCurrencyRewardText).Optional();
  Handler("OnClick", &RaidButton::OnClick);
}

// --- The base

void RaidPanelBase::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  // A panel that is set up again while it still holds a former action calls that one before the
  // new one replaces it.
  Finish({});
  if (const auto given = std::dynamic_pointer_cast<const Config>(config)) _onFinish = given->OnFinishAction;
  // A config of another type or without an action leaves _onFinish empty, so the panel closes
  // without asking OnSetup.
  if (_onFinish && OnSetup()) return;
  ForceClose();
  Finish({});
}

void RaidPanelBase::Finish(std::optional<Vector2> animationStart) {
  // Empties the member before the call: the action may close this panel, and OnDisable then comes
  // back here and finds nothing to call.
  const auto action = std::exchange(_onFinish, {});
  if (action) action(animationStart);
}

// --- The raid

void RaidPanel::OnEnable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<RaidButtonClickedEvent>(this);
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    controller->OnChangedRaidState().Subscribe(this, &RaidPanel::OnExecutedResult);
    controller->OnChangedPlayerMiniGames().Subscribe(this, &RaidPanel::CloseIfOver);
  }
}

void RaidPanel::OnDisable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<RaidButtonClickedEvent>(this);
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    controller->OnChangedRaidState().Unsubscribe(this, &RaidPanel::OnExecutedResult);
    controller->OnChangedPlayerMiniGames().Unsubscribe(this, &RaidPanel::CloseIfOver);
  }
  // The base calls the finish action here if nothing else has.
  RaidPanelBase::OnDisable();
}

bool RaidPanel::OnSetup() {
  _clicked = false;
  _maxSoftCurrencyToStole = _currentSoftCurrencyStolen = 0;
  _gameState = GameState::None;
  const auto* controller = PartsContainer::Get<HomeRollController>();
  const auto raid = controller == nullptr ? nullptr : controller->GetRaidData();
  // Without a controller raid is null too, so the first test also guards the call after it.
  if (!raid || !controller->CanDoRaidAction()) return false;
  _maxSoftCurrencyToStole = raid->SoftCurrencyMax;
  if (_attackedUserAvatar) {
    _attackedUserAvatar->Setup(UserAvatarConfig(raid->PlayerId, /*showLevel=*/true, /*showOnline=*/false));
  }
  if (_multiplierText) _multiplierText->SetText(std::to_string(raid->Multiplier));
  if (_maxSoftCurrencyToStoleText) _maxSoftCurrencyToStoleText->SetText(std::to_string(raid->SoftCurrencyMax));
  ShowStolen();
  _gameState = GameState::InProgress;
  return true;
}

void RaidPanel::ShowStolen() {
  if (_currencyStolenText) _currencyStolenText->SetText(_currentSoftCurrencyStolen, _maxSoftCurrencyToStole);
}

void RaidPanel::OnClickExecuteRaid(std::int32_t slotId) {
  auto* controller = PartsContainer::Get<HomeRollController>();
  if (_clicked || _gameState != GameState::InProgress || controller == nullptr) return;
  if (!controller->CanExecuteRaidSlot(slotId)) return;  // nothing would be sent
  // Set only when a request goes out, because it stays set until an answer comes or the panel is
  // set up again; until then the cells are locked.
  _clicked = true;
  controller->ExecuteRaid(slotId);
}

void RaidPanel::OnExecutedResult(std::shared_ptr<const RaidResult>& result) {
  // Has to be cleared first, since CloseIfOver does nothing while a request is pending.
  _clicked = false;
  if (!result) {
    CloseIfOver();
    return;
  }
  _currentSoftCurrencyStolen += result->SoftCurrencyBonus;
  ShowStolen();
  // An end without a bomb counts as won.
  if (result->IsGameEnded()) ShowEnd(!result->IsBomb);
}

// The raid may have ended without an answer, if the connection was lost.
void RaidPanel::CloseIfOver() {
  const auto* controller = PartsContainer::Get<HomeRollController>();
  // A pending request keeps the panel open so that its result can still be shown. After ShowEnd
  // the state is no longer InProgress, so the raid isn't closed from here underneath its end
  // panel.
  if (_clicked || _gameState != GameState::InProgress || controller == nullptr || controller->CanDoRaidAction()) return;
  ForceClose();
  Finish({});
}

void RaidPanel::ShowEnd(bool isWon) {
  _gameState = isWon ? GameState::EndedKey : GameState::EndedBomb;
  const auto close = [this](std::optional<Vector2> animationStart) {
    ForceClose();  // also closes the panel above
    Finish(animationStart);
  };
  auto config = std::make_shared<RaidPanelConfig>();
  // The end panel holds this action and may outlive the raid panel, hence WhileAlive.
  config->OnFinishAction = WhileAlive(this, close);
  config->SoftCurrencyStolen = _currentSoftCurrencyStolen;
  auto* panels = FindService<IPanelsManager>();
  const HomeRollPanelType end = isWon ? HomeRollPanelType::RaidWin : HomeRollPanelType::RaidLose;
  // If the end panel can't be shown, the raid panel closes at once instead of waiting for a
  // confirmation.
  if (panels == nullptr || !panels->ShowPanel(end, std::move(config))) close({});
}

void RaidEndPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  RaidPanelBase::Setup(config, tabIndex);
  const auto* given = dynamic_cast<const Config*>(config.get());
  if (_currencyStolenText && given != nullptr) _currencyStolenText->SetText(given->SoftCurrencyStolen);
}

void RaidEndPanel::OnClickOk() {
  // Doesn't close the panel itself; that is left to the action set in RaidPanel::ShowEnd.
  Finish(_buttonPosition ? std::optional(_buttonPosition->Rect().WorldPosition()) : std::nullopt);
}

// --- The cells

void RaidButton::OnClick() {
  RaiseEvent<RaidButtonClickedEvent>(_slotId);
}

void RaidButton::OnEnable() {
  // Hides the reward each time the cell is enabled, so no state is left from an earlier raid.
  _state = State::RewardHidden;
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    controller->OnChangedRaidState().Subscribe(this, &RaidButton::OnRaidResult);
  }
}

void RaidButton::OnDisable() {
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    controller->OnChangedRaidState().Unsubscribe(this, &RaidButton::OnRaidResult);
  }
}

void RaidButton::OnRaidResult(std::shared_ptr<const RaidResult>& result) {
  // Each cell hears the results of the others too and takes only its own: SlotId 3 with a bonus of
  // 250 turns cell 3 to Currency and shows 250. Bomb and key go before a bonus, and a result with
  // none of the three leaves the cell as it was.
  if (!result || result->SlotId != _slotId) return;
  if (result->IsBomb) {
    _state = State::Bomb;
  } else if (result->IsKey) {
    _state = State::Key;
  } else if (result->SoftCurrencyBonus > 0) {
    if (_softCurrencyRewardText) _softCurrencyRewardText->SetText(result->SoftCurrencyBonus);
    _state = State::Currency;
  }
}

}  // namespace Parts
