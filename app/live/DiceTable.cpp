/*
 * Runs a dice roll from the button press to the shown result. Roll asks the RollController and
 * starts Play, which tumbles the dice until both the shortest throw and the wait for the answer
 * are over; OnRolled brings the answer, stores the move and holds back the counters. End then
 * releases them, tells the EventsHub how the roll went and frees the button. _isRolling spans the
 * whole course and _isWaiting the time until the answer, while a null _move in End means that the
 * roll failed or was cut short before its answer.
 */
#include "app/live/DiceTable.h"

#include "app/live/Die.h"
#include "engine/animation/Tween.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioRuntime.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Image.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/battle/BattleEvents.h"
#include "parts/core/controller/PartsContainer.h"

namespace Wavecrest {

TYPE(DiceTable, Component) {
  Field("_dice", &DiceTable::_dice);
  Field("_rollButton", &DiceTable::_rollButton);
  Field("_cost", &DiceTable::_cost);
  Field("_multiplier", &DiceTable::_multiplier);
  Field("_result", &DiceTable::_result);
  Field("_resultPicture", &DiceTable::_resultPicture);
  Field("_resultText", &DiceTable::_resultText);
  Handler("Roll", &DiceTable::Roll);
  Handler("ChooseMultiplier", &DiceTable::ChooseMultiplier);
}

namespace {

constexpr float ShortestThrow = 0.7f;
constexpr float BetweenTwoDice = 0.18f;
constexpr float BeforeTheReward = 0.35f;

template <class TEvent, class... TArgs>
void Raise(TArgs&&... args) {
  Services::Core()->EventsHub->Rise(std::make_shared<TEvent>(std::forward<TArgs>(args)...));
}

}  // namespace

void DiceTable::OnEnable() {
  _result->SetActive(false);
  ShowCosts();
}

void DiceTable::OnDisable() {
  if (_isRolling) End();
}

void DiceTable::ShowCosts() {
  const std::int32_t multiplier = PartsContainer::Get<RollController>()->Multiplier();
  _cost->SetText(multiplier);
  _multiplier->SetText(multiplier);
}

void DiceTable::ChooseMultiplier() {
  PartsContainer::Get<RollController>()->ChooseNextMultiplier();
  ShowCosts();
}

void DiceTable::Roll() {
  if (_isRolling) return;
  const int turn = _turn + 1;
  // An answer can come late, after the page was closed and a new roll begun. That of roll 4 is
  // dropped once _turn is 5.
  const auto onRolled = WhileAlive(this, [this, turn](const auto& outcome) {
    if (turn == _turn) OnRolled(outcome);
  });
  if (!PartsContainer::Get<RollController>()->Roll(onRolled)) return;
  _turn = turn;
  _isRolling = _isWaiting = true;
  _rollButton->SetInteractable(false);
  // Otherwise End would take the last roll's move for this one's if the roll fails.
  _move = nullptr;
  Raise<DiceRollEventData>(DiceRollEventData::ActionType::Start);
  StartSequence(Play());
}

void DiceTable::OnRolled(const std::optional<RollController::Outcome>& outcome) {
  // Cleared on failure too, or Play would wait forever.
  _isWaiting = false;
  // If the page has closed, End has already run, and nothing would release updates held from here
  // on.
  if (!outcome || !_isRolling) return;
  _move = outcome->Move;
  const ServerAnswer answer = outcome->Answer;
  _held = {.Energy = HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(answer, NumericalDiff{-outcome->EnergyPaid}),
           .Gems = HeldUpdate<GemsUpdateDelay, GemsUpdateExecute>(answer),
           .Shields = HeldUpdate<ShieldsUpdateDelay, ShieldsUpdateExecute>(answer),
           .Xp = HeldUpdate<XpUpdateDelay, XpUpdateExecute>(answer)};
}

Sequence DiceTable::Play() {
  _result->SetActive(false);
  AudioRuntime::Play("event:/dice/roll");
  for (const auto& die : _dice) die->Tumble();
  // An answer after 0.2 seconds still lets the dice land at 0.7; one after 2 seconds, at 2.
  co_await Seconds(ShortestThrow);
  co_await Until([this] { return !_isWaiting; });
  if (_move) co_await ShowDice();
  End();
  ShowCosts();
}

Sequence DiceTable::ShowDice() {
  const std::vector<RollSlotType> faces = _move->Slots ? _move->Slots->Value() : std::vector<RollSlotType>();
  for (std::size_t index = 0; index < _dice.size(); ++index) {
    // Dice without a face in the answer land on None; with no Slots, that is all of them.
    _dice[index]->Land(index < faces.size() ? faces[index] : RollSlotType::None);
    co_await Seconds(BetweenTwoDice);
  }
  ShowResult(*_move);
  co_await Seconds(BeforeTheReward);
}

void DiceTable::ShowResult(const BattleMove& move) {
  const RollSlotType type = move.Type.Value();
  _resultPicture->SetSprite(Sprites::Find(Die::PictureOf(type)));
  _resultText->SetText(move.Amount.Value());
  _result->SetActive(true);
  _result->Rect().SetScale(0.4f);
  Tween::Scale(*_result, {1, 1}, 0.3f).SetEase(Ease::OutBack);
  if (type == RollSlotType::Attack || type == RollSlotType::Crit) AudioRuntime::Play("event:/dice/hit");
}

// Releases the held counter and battle updates. Also called if the page closes during a roll.
void DiceTable::End() {
  for (const auto& die : _dice) {
    // After a move the dice keep the faces they landed on.
    if (!_move && die) die->Rest();
  }
  _isRolling = _isWaiting = false;
  if (_rollButton) _rollButton->SetInteractable(true);
  if (_move && _move->WasLevelUp) {  // the level-up panel releases them
    _held.Energy.HandOver();
    _held.Gems.HandOver();
  }
  const std::optional<Vector2> start = _move ? std::optional(Host().Rect().WorldPosition()) : std::nullopt;
  _held.Energy.Release(start);
  _held.Gems.Release(start);
  _held.Shields.Release(start);
  _held.Xp.Release(start);
  // When the services are gone, there is no hub left to tell.
  if (!Services::Initialized()) return;
  // Either event ends the hold that Start put on BattleView.
  if (_move) {
    Raise<DiceAnimationFinishedEventData>(_move);
  } else {
    Raise<DiceRollEventData>(DiceRollEventData::ActionType::Error);
  }
}

}  // namespace Wavecrest
