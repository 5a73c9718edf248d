#pragma once

#include "server/game/Game.h"

namespace Server {

// One run of an event that comes back again and again.
struct EventRun {
  Int Id = 0, Start = 0, End = 0;  // id 0: none

  Json View() const { return {{"id", Id}, {"s", Start}, {"e", End}}; }
};

// The entries of a group take turns, each for its hours ("d", or `hours` when that is no number): one always runs.
EventRun RunningEvent(const Game& game, const std::string& group, Int hours = 24, Int secondsInHour = 3600);
EventRun NextEvent(const Game& game, const std::string& group, const EventRun& after, Int hours = 24);

// What a player has done in this run; empty again when another one has begun.
Json& ProgressIn(Player& player, const char* feature, const EventRun& run);

// Rewards in steps stand in columns: "gems", "energy", "items", "items_amount", one value a step.
Json StepReward(const Json& columns, std::size_t step);

// A small group of rivals whose scores grow while the event runs, with the player among them: [[score, player], ...].
Json EventLadder(Game& game, const Player& me, const EventRun& run, Int ownScore, Int usualScore);

}  // namespace Server
