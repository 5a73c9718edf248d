/*
 * Checks on the client whether a battle roll may be sent, sends it and spaces out the rolls. Run
 * goes through CanPlay, then StartRoll, which gets the lambda that leads to Roll and the battle
 * service. After a successful start it sets _nextRollTimestamp, which CanPlay and IsReady compare
 * with the server clock. Enabling the button and incoming events also bring back what was left
 * open, such as a critical hit or a gift still to be sent.
 */
#include "game/battle/roll/button/BattlePlayButton.h"

#include "engine/base/Format.h"
#include "engine/controls/Dropdown.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/IDevTools.h"
#include "game/battle/roll/button/MissingEnergyLogic.h"
#include "game/battle/roll/results/RewardsPresenter.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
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
  // ForcedMove parses the caption with the same table, so the options have to be the exact names
  // of the enum.
  for (const auto& [name, value] : EnumTable::Of<RollSlotType>().Names()) names.emplace_back(name);
  _forcedMove->ClearOptions();
  _forcedMove->AddOptions(names);
}

void BattlePlayButton::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  if (_forcedMove) {
    _forcedMove->Host().SetActive(HasDevTools() && GameServices::LocalData()->BattleUtilsEnabled->Get());
  }
  OfferGift();
  OfferLeftRoll();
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

// The points of a roll count without the player, but a critical hit can still win more.
void BattlePlayButton::OfferLeftRoll() {
  if (!BattleId || !LineIndex) return;
  const auto move = GameServices::Game()->BattleActions->TakeLeftRoll(*BattleId, *LineIndex);
  if (!move || move->Type.Value() != RollSlotType::Crit) return;
  ShowRollResultEventData result(move, /*isInstantCall=*/false);
  // Hands the earlier critical hit to the base class in the form of a roll result.
  PlayButton::OnEvent(result);
}

// The player may have closed the choice, or have left before it opened.
void BattlePlayButton::OfferGift() {
  if (IsRolling() || !RewardsPresenter::HasGiftToSend() || IsAnyTutorialActive()) return;
  if (!GameServices::Game()->GuildActions->IsSendingBattleGift()) PanelsManager::Show(PanelType::GiftSend);
}

bool BattlePlayButton::IsReady() const {
  return PlayButton::IsReady() && _nextRollTimestamp < GameServices::GetCurrentTimestamp();
}

bool BattlePlayButton::CanPlay() {
  ILogger& log = *Services::Log();
  if (!CanRun()) {
    log.Info("canRun == false");
    return false;
  }
  if (!BattleId || !LineIndex) {
    log.Warning("not battle data to roll");
    return false;
  }
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // The cooldown includes its last second. A roll at 100 with a cooldown of 3 stores 103, so 103
  // is refused and 104 is the first second that passes, hence the + 1. Only the auto mode tries
  // again by itself. The check comes before the one for energy, so quick presses open no offer.
  if (now <= _nextRollTimestamp) {
    if (IsAutoMode()) WaitingForCooldown.Schedule(_nextRollTimestamp + 1, [this] { RunLater(); });
    return false;
  }

  const auto& player = Live().Player;
  const std::int64_t energy = player ? player->Energy.Value() : 0;
  // An unknown player counts as having no energy. OnMissingEnergy is called only if the energy
  // does not cover the multiplier, such as 3 for a roll of 5, and it opens the offer itself.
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
  // The auto mode must not go on asking for rolls on a line that no longer takes them.
  if (!isOpen) EndAutoMode();
  return isOpen;
}

bool BattlePlayButton::Run() {
  const auto send = [this](Answered onAnswered, Done onError) {
    // A battle type without a service counts as a refusal.
    return Roll(ForcedMove(), std::move(onAnswered), std::move(onError)).value_or(false);
  };
  if (!CanPlay() || !StartRoll(send)) return false;
  // Reached only after a successful start, so a refused roll costs no cooldown.
  _nextRollTimestamp = GameServices::GetCurrentTimestamp() + SettingValue(&StaticGameSettings::DiceRollCooldown);
  return true;
}

std::optional<bool> BattlePlayButton::Roll(RollSlotType forcedMove, Answered onAnswered, Done onError) {
  Logic::BattleActions::Roll roll{.Multiplier = Multiplier(),
                                  .Line = LineIndex.value_or(-1),
                                  .BattleId = BattleId.value_or(0),
                                  .IsAuto = IsAutoMode(),
                                  .ForcedMove = forcedMove};
  // The lambda refers to the local roll, so it may be called only until this method returns.
  roll.CreateMoveMessage = [this, &roll] { return CreateMoveMessage(roll); };
  return GameServices::Game()->BattleActions->BattleRollDices(roll, std::move(onAnswered), std::move(onError));
}

}  // namespace Zemlo
