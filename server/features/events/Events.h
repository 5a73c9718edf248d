#pragma once

#include "server/game/Game.h"

namespace Server {

// One occurrence of a recurring event.
struct EventRun {
  Int Id = 0, Start = 0, End = 0;  // Id is 0 if there is no event

  Json View() const { return {{"id", Id}, {"s", Start}, {"e", End}}; }
};

// The entries of a static group run in rotation without gaps. Each lasts "d" hours, or `hours` if "d" is not a number.
EventRun RunningEvent(const Game& game, const std::string& group, Int hours = 24, Int secondsInHour = 3600);
EventRun NextEvent(const Game& game, const std::string& group, const EventRun& after, Int hours = 24);

// The player's progress in this run. It is reset when a new run begins.
Json& ProgressIn(Player& player, const char* feature, const EventRun& run);

// Returns one step of a reward table stored as columns: "gems", "energy", "xp_pct", "items" and "items_amount".
Json StepReward(const Json& columns, std::size_t step);

// Ranks the player among bots whose scores grow during the event. Returns [[score, player id], ...].
Json EventLadder(Game& game, const Player& me, const EventRun& run, Int ownScore, Int usualScore);

}  // namespace Server
