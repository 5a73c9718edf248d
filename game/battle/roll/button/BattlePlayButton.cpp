#include "game/battle/roll/button/BattlePlayButton.h"

#include "engine/base/Format.h"
#include "engine/controls/Dropdown.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/IDevTools.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/battle/roll/button/MissingEnergyLogic.h"
#include "game/battle/roll/results/RewardsPresenter.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/rateus/RateUsPopupHomeOpener.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

TYPE(BattlePlayButton, PlayButton) {
  Field("_rateUsOpenRequirements", &BattlePlayButton::_rateUsOpenRequirements).Optional();
  Field("_forcedMove", &BattlePlayButton::_forcedMove).Optional();
}

namespace {

bool HasDevTools() {
  return Services::Initialized() && Services::Core()->DevTools && Services::Core()->DevTools->Enabled();
}

}  // namespace

// --- The developers' choice of a result

void BattlePlayButton::Start() {
  if (!_forcedMove) return;
  std::vector<std::string> names;
  for (const auto& [name, value] : EnumTable::Of<RollSlotType>().Names()) names.emplace_back(name);
  _forcedMove->ClearOptions();
  _forcedMove->AddOptions(names);
}

void BattlePlayButton::OnEnable() {
  PlayButton::OnEnable();
  if (_forcedMove) {
    _forcedMove->Host().SetActive(HasDevTools() && GameServices::LocalData()->BattleUtilsEnabled->Get());
  }
  if (HasDevTools()) GameServices::Subscribe<BattleUtilsEnabledEventData>(this);
  OfferLeftRoll();
  // The player may have closed the choice, or left before it opened.
  if (RewardsPresenter::HasGiftToSend() && !IsAnyTutorialActive()) PanelsManager::Show(PanelType::GiftSend);
}

void BattlePlayButton::OnDisable() {
  GameServices::Unsubscribe<BattleUtilsEnabledEventData>(this);
  Gameplay* game = GameServices::Game();
  if (game != nullptr && !HasSeenResult() && BattleId && LineIndex) {
    game->BattleActions->LeaveRoll(*BattleId, *LineIndex);
  }
  PlayButton::OnDisable();
}

void BattlePlayButton::OnEvent(BattleUtilsEnabledEventData& utils) {
  if (_forcedMove) _forcedMove->Host().SetActive(HasDevTools() && utils.Enabled);
}

RollSlotType BattlePlayButton::ForcedMove() const {
  if (!HasDevTools() || !_forcedMove || !_forcedMove->Host().IsActive()) return RollSlotType::None;
  const auto forced = EnumTable::Of<RollSlotType>().Parse(_forcedMove->CaptionText());
  return static_cast<RollSlotType>(forced.value_or(0));
}

// --- Rolling

void BattlePlayButton::OnEvent(BattleMove& move) {
  PlayButton::OnEvent(move);
  OfferLeftRoll();
}

// The points of a roll count without the player, but a critical hit or a gift needs a choice.
void BattlePlayButton::OfferLeftRoll() {
  if (!BattleId || !LineIndex) return;
  const auto move = GameServices::Game()->BattleActions->TakeLeftRoll(*BattleId, *LineIndex);
  if (!move || (move->Type.Value() != RollSlotType::Crit && move->Type.Value() != RollSlotType::Gift)) return;
  ShowRollResultEventData result(move, /*isInstantCall=*/false);
  PlayButton::OnEvent(result);
}

bool BattlePlayButton::IsReady() const {
  return PlayButton::IsReady() && _nextRollTimestamp < GameServices::GetCurrentTimestamp();
}

bool BattlePlayButton::CanPlay() {
  ILogger& log = *Services::Log();
  if (!CanRun) {
    log.Info("canRun == false");
    return false;
  }
  if (!BattleId || !LineIndex) {
    log.Warning("not battle data to roll");
    return false;
  }
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  if (now <= _nextRollTimestamp) {
    if (IsAutoMode()) WaitingForCooldown.Schedule(_nextRollTimestamp + 1, [this] { RunLater(); });
    return false;
  }

  const auto& player = Live().Player;
  const std::int64_t energy = player ? player->Energy.Value() : 0;
  if (energy < Multiplier() && MissingEnergyLogic::OnMissingEnergy(_rateUsOpenRequirements.Get())) {
    EndAutoMode();
    return false;
  }

  const auto battle = FindBattle(*BattleId);
  if (!battle) {
    EndAutoMode();
    log.Warning(Format("battle is null, battle id: {0}", *BattleId));
    return false;
  }
  const bool isOpen = battle->Actions() && !battle->Actions()->IsLineFinished(*LineIndex, now) &&
                      GameServices::BattleLogic()->CanRoll(battle, *LineIndex);
  if (!isOpen) EndAutoMode();
  return isOpen;
}

bool BattlePlayButton::Run() {
  if (!CanPlay()) return false;
  SendStatsUpdateDelay = true;
  if (!Roll(ForcedMove()).value_or(false)) {
    SendStatsUpdateDelay = false;
    return false;
  }
  if (!SendStatsUpdateDelay) return false;  // the request has failed already
  OnRollSent();
  _nextRollTimestamp = GameServices::GetCurrentTimestamp() + SettingValue(&StaticGameSettings::DiceRollCooldown);
  return true;
}

std::optional<bool> BattlePlayButton::Roll(RollSlotType forcedMove) {
  Logic::BattleActions::Roll roll{.Multiplier = Multiplier(),
                                  .Line = LineIndex.value_or(-1),
                                  .BattleId = BattleId.value_or(0),
                                  .IsAuto = IsAutoMode(),
                                  .ForcedMove = forcedMove};
  roll.CreateMoveMessage = [this, &roll] { return CreateMoveMessage(roll); };
  const int number = ++RollNumber;
  const auto onAnswered = [this, number](ServerAnswer answer) {
    if (number == RollNumber) OnRollAnswered(answer);
  };
  const auto onError = [this, number] {
    if (number == RollNumber) OnRollError();
  };
  return GameServices::Game()->BattleActions->BattleRollDices(roll, WhileAlive(this, onAnswered),
                                                              WhileAlive(this, onError));
}

}  // namespace Zemlo
