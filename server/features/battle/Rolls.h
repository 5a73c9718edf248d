#pragma once

#include "server/features/battle/Dice.h"
#include "server/game/Game.h"

namespace Server {

// A player's roll. The caller applies "Attack" and "Crit" results to its battle.
struct Roll {
  std::string Type;
  Int Multiplier = 1;
  Int Amount = 0;
  Json Move;    // the result as the client animates it
  Json Reward;  // rewards other than battle score
};

// Spends the energy and rolls. Throws Refusal if there is too little, or if the multiplier is not among the choices:
// [[multiplier, energy], ...], or null for the usual ones.
Roll TakeRoll(Call& call, const Json& multipliers);
void FinishRoll(Call& call, Roll roll);

// Results that a developer has ordered for the player's next rolls.
struct ForcedRollState {
  std::string Result;  // see ForcedDiceResult
  Int Left = 0;
  std::optional<bool> IsCritBlocked;

  SAVED_FIELDS(ForcedRollState, Result, Left, IsCritBlocked)
};

struct GiftChoice {
  std::string Type;
  Int Amount = 0, Receiver = 0;

  SAVED_FIELDS(GiftChoice, Type, Amount, Receiver)
};

// The gifts that the player can choose from after rolling "Gift".
struct GiftChoiceState {
  std::vector<GiftChoice> Choices;

  SAVED_FIELDS(GiftChoiceState, Choices)
};

void SetGiftChoices(Call& call, std::vector<GiftChoice> choices);  // stores them and adds them to the answer
Json GiftChoicesView(const std::vector<GiftChoice>& choices);      // as the client gets them in "giftselect"
void OfferGifts(Call& call, Int multiplier);                       // sets three choices for guild mates

// Records the result of a critical hit against a player or a boss.
void SetCritResult(Roll& roll, Int opponent, Int shieldsLeft, bool blocked, Int score);

}  // namespace Server
