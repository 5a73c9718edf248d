/*
 * Takes the dice of a line through a roll: a start event sets them turning, a BattleMove event
 * gives them their symbols, and their reports are counted down to the result and then to the end.
 * Roll is set at the start and Move once the symbols are handed out; ForgetRoll clears both. With
 * _useEvents the dice are played elsewhere, and the same steps go out and come back as events.
 */
#include "game/battle/roll/dice/DiceController.h"

#include "engine/base/Type.h"
#include "game/battle/roll/RaiseEvent.h"
#include "game/battle/roll/dice/Dice.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/contracts/ShellUpdateEvents.h"

namespace Zemlo {

TYPE(ShowRollResultRequirements, Component) {
  Field("_rollTypesForResult1", &ShowRollResultRequirements::_rollTypesForResult1);
  Field("_rollTypesForResult2", &ShowRollResultRequirements::_rollTypesForResult2);
}
TYPE(DiceController, Component) {
  Field("Dices", &DiceController::Dices);
  Field("_throwSound", &DiceController::_throwSound).Optional();
  Field("BigWinSound", &DiceController::BigWinSound).Optional();
  Field("NormalWinSound", &DiceController::NormalWinSound).Optional();
  Field("Requirements", &DiceController::Requirements);
  Field("_useEvents", &DiceController::_useEvents);
  Handler("RollAnimationFinished", &DiceController::RollAnimationFinished);
  Handler("PostRollAnimationFinished", &DiceController::PostRollAnimationFinished);
  Handler("ShowRollResult1", &DiceController::ShowRollResult1);
  Handler("ShowRollResult2", &DiceController::ShowRollResult2);
}

namespace {

void PlayIfSet(const Ref<PlayAudio>& sound) {
  if (sound) sound->Play();
}

}  // namespace

void DiceController::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  Reset();
}

void DiceController::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  Reset();
  // Needs Roll and Move, so ForgetRoll has to come last.
  ReleaseFinishedLine();
  ForgetRoll();
}

// A line that ends in mid-roll is summed up at once, so it needs the result of its last roll. So does the penalty, for
// which the dice are put away.
void DiceController::ReleaseFinishedLine() {
  // Move is set only while Roll is, so testing Move covers both.
  const auto battle = Move && Roll->BattleId ? FindBattle(*Roll->BattleId) : nullptr;
  if (!battle || !Roll->LineIndex || !battle->Actions()) return;
  const std::int32_t line = *Roll->LineIndex;
  IBattleLogic* logic = GameServices::BattleLogic();
  const bool canRoll = logic == nullptr || logic->CanRoll(battle, line);
  // Goes on if the line is finished or cannot be rolled any more. Without a battle logic, only the
  // finished line counts.
  if (canRoll && !battle->Actions()->IsLineFinished(line, GameServices::GetCurrentTimestamp())) return;
  // Sends at once what the rest of the animation would have led to: the score, the results and the
  // end of the roll.
  RaiseEvent<ScoreUpdateExecute>(Move->UpdateNumber(), Vector2(), Move->Amount.Value());
  ShowRollResult1();
  ShowRollResult2();
  RaiseEvent<DiceAnimationFinishedEventData>(Move);
}

void DiceController::ForgetRoll() {
  Roll = nullptr;
  Move = nullptr;
}

// --- The roll

void DiceController::OnEvent(DiceRollEventData& roll) {
  if (roll.Action == DiceRollEventData::ActionType::None) return;
  // Errors drop the roll as well, so a BattleMove that arrives afterwards finds no Roll and is
  // ignored.
  ForgetRoll();
  if (roll.Action == DiceRollEventData::ActionType::Error) {
    Reset();
    return;
  }
  Roll = roll.Roll;
  StartRoll();
}

void DiceController::StartRoll() {
  if (_useEvents) {
    RaiseEvent<DicesStartRollingEvent>();
    return;
  }
  for (std::size_t index = 0; index < Dices.size(); ++index) Dices[index]->StartRoll(static_cast<int>(index));
  PlayIfSet(_throwSound);
}

void DiceController::Reset() {
  if (_useEvents) {
    RaiseEvent<DicesResetEvent>();
    return;
  }
  for (std::size_t index = 0; index < Dices.size(); ++index) {
    if (Dices[index]) Dices[index]->ResetState(static_cast<int>(index));
  }
}

void DiceController::OnEvent(BattleMove&) {
  // The event is only a signal, and the move is taken from Roll. It is ignored if this roll has
  // its symbols already, or if its own answer has not arrived.
  if (Move || !Roll || !Roll->Move) return;
  Move = Roll->Move;
  const std::vector<RollSlotType> symbols = Move->Slots->Value();
  // The outside view counts as a single die.
  RollAnimationsToFinish = _useEvents ? 1 : DiceRoll::DiceCount;
  PostRollAnimationsToFinish = 0;
  if (_useEvents) {
    std::vector<std::int32_t> numbers;
    for (const RollSlotType symbol : symbols) numbers.push_back(static_cast<std::int32_t>(symbol));
    RaiseEvent<DicesShowRollingResultEvent>(std::move(numbers));
  } else {
    ShowOneByOne(symbols);
  }
}

void DiceController::ShowOneByOne(const std::vector<RollSlotType>& symbols) {
  // Only the first two dice make a pair, because the last one plays the near win. Xp, Xp, Xp gives
  // 1 and a win, and Xp, Xp, Energy gives 2, with Xp nearly shown on the last die. Xp, Energy,
  // Energy gives 3, although it has just two kinds. At least three symbols are needed.
  const bool isPair = symbols[0] == symbols[1];
  IsWin = isPair && symbols[1] == symbols[2];
  const int amountOfTypesRolled = IsWin ? 1 : isPair ? 2 : 3;
  Dices[0]->FinishRoll(symbols[0], amountOfTypesRolled);
  Dices[1]->FinishRoll(symbols[1], amountOfTypesRolled);
  if (isPair && !IsWin) {
    Dices[2]->FinishAlmostWinRoll(symbols[2], symbols[0]);
  } else {
    Dices[2]->FinishRoll(symbols[2], amountOfTypesRolled);
  }
}

// --- The steps of the animation

void DiceController::RollAnimationFinished() {
  // Acts when the last die reports. Further reports take the count below 0 and have no effect
  // until the next roll sets it.
  if (--RollAnimationsToFinish == 0) OnAllRollAnimationsFinished();
}

void DiceController::OnAllRollAnimationsFinished() {
  if (!_useEvents) {
    for (const Ref<Dice>& die : Dices) die->ShowWinAnimation(IsWin);
  }
  PostRollAnimationsToFinish = _useEvents ? 1 : DiceRoll::DiceCount;
  PlayIfSet(IsWin ? BigWinSound : NormalWinSound);
  // Without a win the result is shown as soon as the dice lie still. After a win it waits for
  // ShowRollResult1 or ShowRollResult2, which the clips call.
  if (!IsWin) RaiseEvent<ShowRollResultEventData>(Move, false);
}

void DiceController::ShowRollResult1() {
  // Requirements choose by the type of the reward at which of the two moments its result is shown.
  // Move is null once the roll is forgotten, so a late clip does nothing.
  if (Move && Requirements->IsMetForShowRollResult1(Move->Type.Value())) {
    RaiseEvent<ShowRollResultEventData>(Move, true);
  }
}
void DiceController::ShowRollResult2() {
  if (Move && Requirements->IsMetForShowRollResult2(Move->Type.Value())) {
    RaiseEvent<ShowRollResultEventData>(Move, false);
  }
}

void DiceController::PostRollAnimationFinished() {
  if (--PostRollAnimationsToFinish == 0) OnAllAnimationsFinished();
}

void DiceController::OnAllAnimationsFinished() {
  // Sent before ForgetRoll, which clears the Move that listeners need.
  RaiseEvent<DiceAnimationFinishedEventData>(Move);
  ForgetRoll();
}

// One report from the outside view stands for both reward moments and for all dice lying still, so
// RollAnimationsToFinish is not consulted.
void DiceController::OnEvent(DicesShowResultEvent&) {
  if (!_useEvents) return;
  ShowRollResult1();
  ShowRollResult2();
  OnAllRollAnimationsFinished();
}
void DiceController::OnEvent(DicesRollAnimationFinishedEvent&) {
  // Ends the roll directly, without counting down PostRollAnimationsToFinish.
  if (_useEvents) OnAllAnimationsFinished();
}

}  // namespace Zemlo
