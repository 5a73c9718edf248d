#pragma once

#include <functional>

#include "server/game/Game.h"

namespace Server {

// One occurrence of a recurring event.
struct EventRun {
  Int Id = 0, Start = 0, End = 0;  // Id is 0 if there is no event

  Json View() const { return {{"id", Id}, {"s", Start}, {"e", End}}; }

  SAVED_FIELDS(EventRun, Id, Start, End)
};

// When the events of one group run. Developers can end them early. Each feature derives its own.
struct EventCalendar {
  std::map<Int, Int> EndedEarly;  // by start
  std::vector<EventRun> KnownToAll;
  std::map<Int, Int> Expected;  // by start; see ExpectedIn

  bool operator==(const EventCalendar&) const = default;

  EventRun RunAt(const Game& game, const char* group, Int when, Int hours = 24) const;
  // The previous event, the current one and the next. The current one may have ended early.
  std::vector<EventRun> Schedule(const Game& game, const char* group, Int hours = 24) const;
  // Returns true once after an event has started or ended.
  bool DetectChange(const Game& game, const char* group, Int hours = 24);
  void EndIn(Int seconds, const Game& game, const char* group, Int hours = 24);
  // Returns what the real players who have been here lately reach on average. `usual` returns what one of them usually
  // reaches, or 0 for a player who cannot take part. The result is 0 until there is a player who can, and then stays
  // the same for the whole run.
  Int ExpectedIn(const Game& game, const EventRun& run, const std::function<double(const Player&)>& usual);
};

// The entries of a static group run in rotation without gaps. Each lasts "d" hours, or `hours` if "d" is not a number.
EventRun RunningEvent(const Game& game, const std::string& group, Int hours = 24, Int secondsInHour = 3600);
EventRun EventAt(const Game& game, const std::string& group, Int when, Int hours = 24);
EventRun NextEvent(const Game& game, const std::string& group, const EventRun& after, Int hours = 24,
                   Int secondsInHour = 3600);

// Returns a player's progress in this run, from a map by event id. Progress left from an earlier run is reset. A run
// that began later than this one is the same, from before its days were moved.
template <class Progress>
Progress& ProgressIn(std::map<Int, Progress>& byEvent, const EventRun& run) {
  Progress& progress = byEvent[run.Id];
  const bool hasMoved = run.Start < progress.RunStart && progress.RunStart < run.End;
  if (progress.RunStart != run.Start && !hasMoved) progress = {};
  progress.RunStart = run.Start;
  return progress;
}

Int PlaceIn(const Json& ladder, Int player);  // from 1

// Returns one step of a reward table stored as columns: "gems", "energy", "xp_pct", "items" and "items_amount".
Json StepReward(const Json& columns, std::size_t step);

// What the players and the bots reach in a run of an event. The scores of the bots grow until its end.
struct EventScores {
  EventRun Run;
  Int Expected = 0;                 // what the players usually reach
  double PerRoll = 0;               // what a bot reaches for each roll that it makes a day
  std::map<Int, Int> Players = {};  // what the real players have reached, by their ids
};
// Both return [[score, player id], ...], best first. Each is the same for all players.
Json WorldLadder(const Game& game, const EventScores& event);  // with all bots
Json GroupLadder(const Game& game, const EventScores& event);  // with bots of the players' strength
void AddRivals(Call& call, const Json& ladder);                // adds their profiles and guilds to the answer

}  // namespace Server
