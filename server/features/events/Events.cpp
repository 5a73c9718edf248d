#include "server/features/events/Events.h"

#include <algorithm>

#include "server/base/Text.h"
#include "server/features/guilds/Guilds.h"

namespace Server {

namespace {

constexpr std::size_t LadderRivals = 24;

std::vector<std::pair<Int, Int>> EventRotation(const Game& game, const std::string& group, Int hours, Int unit) {
  std::vector<std::pair<Int, Int>> turns;  // event id, duration in seconds
  for (const auto& [key, entry] : game.Statics.Entries(group)) {
    auto own = entry.find("d");
    bool hasDuration = own != entry.end() && own->is_number();
    if (auto id = ToNumber(key))
      turns.emplace_back(*id, std::max<Int>(1, hasDuration ? own->get<Int>() : hours) * unit);
  }
  return turns;
}

EventRun RunAt(const Game& game, const std::string& group, Int hours, Int when, Int unit = 3600) {
  auto turns = EventRotation(game, group, hours, unit);
  Int round = 0;
  for (auto [id, length] : turns) round += length;
  if (round == 0) return {};
  Int start = when / round * round;
  for (auto [id, length] : turns) {
    if (when < start + length) return {id, start, start + length};
    start += length;
  }
  return {};
}

}  // namespace

EventRun RunningEvent(const Game& game, const std::string& group, Int hours, Int secondsInHour) {
  return RunAt(game, group, hours, game.Now(), secondsInHour);
}

EventRun EventAt(const Game& game, const std::string& group, Int when, Int hours) {
  return RunAt(game, group, hours, when);
}

EventRun NextEvent(const Game& game, const std::string& group, const EventRun& after, Int hours, Int secondsInHour) {
  return RunAt(game, group, hours, after.End, secondsInHour);
}

EventRun EventCalendar::RunAt(const Game& game, const char* group, Int when, Int hours) const {
  EventRun run = EventAt(game, group, when, hours);
  auto early = EndedEarly.find(run.Start);
  if (early != EndedEarly.end()) run.End = std::min(run.End, early->second);
  return run;
}

std::vector<EventRun> EventCalendar::Schedule(const Game& game, const char* group, Int hours) const {
  EventRun current = RunAt(game, group, game.Now(), hours);
  if (current.Id == 0) return {};
  Int next = EventAt(game, group, game.Now(), hours).End;
  return {RunAt(game, group, current.Start - 1, hours), current, RunAt(game, group, next, hours)};
}

bool EventCalendar::Follow(const Game& game, const char* group, Int hours) {
  auto runs = Schedule(game, group, hours);
  std::erase_if(runs, [&](const EventRun& run) { return run.Start > game.Now() || run.End <= game.Now(); });
  if (runs == KnownToAll) return false;
  KnownToAll = std::move(runs);
  return true;
}

void EventCalendar::EndIn(Int seconds, const Game& game, const char* group, Int hours) {
  EventRun run = RunAt(game, group, game.Now(), hours);
  EndedEarly[run.Start] = std::min(run.End, game.Now() + std::max<Int>(0, seconds));
}

Int PlaceIn(const Json& ladder, Int player) {
  return std::ranges::find_if(ladder, [&](const Json& row) { return row[1] == player; }) - ladder.begin() + 1;
}

Json StepReward(const Json& columns, std::size_t step) {
  auto cell = [&](const char* key) {
    auto column = columns.find(key);
    return column != columns.end() && step < column->size() ? (*column)[step] : Json();
  };
  Json reward = Json::object();
  for (auto [column, key] : {std::pair("gems", "gems"), std::pair("energy", "en"), std::pair("xp_pct", "xp_pct"),
                             std::pair("items", "items"), std::pair("items_amount", "items_amount")})
    if (Json value = cell(column); !value.is_null()) reward[key] = value;
  return reward;
}

Json EventLadder(Game& game, const Player& me, const EventRun& run, Int ownScore, Int usualScore) {
  Random random(game.World.Seed + static_cast<std::uint64_t>(run.Start + usualScore), std::to_string(run.Id));
  double elapsed =
      std::clamp(static_cast<double>(game.Now() - run.Start) / static_cast<double>(run.End - run.Start), 0.0, 1.0);
  std::vector<std::pair<Int, Int>> scores = {{ownScore, me.Id}};
  // New players must not change the choice.
  const auto& players = game.World.Players;
  const auto lastBot =
      std::find_if(players.rbegin(), players.rend(), [](const auto& one) { return one.second.IsBot(); });
  const Int last = lastBot == players.rend() ? FirstPlayer : lastBot->first;
  for (std::size_t tries = 0; scores.size() <= LadderRivals && tries < 10 * LadderRivals; ++tries) {
    auto rival = game.FindPlayer(random.Between(FirstPlayer, last));
    double pace = 0.1 + 1.9 * random.Fraction();
    bool known = rival && std::ranges::count(scores, rival->Id, &std::pair<Int, Int>::second) > 0;
    if (!rival || !rival->IsBot() || known) continue;
    scores.emplace_back(static_cast<Int>(elapsed * pace * static_cast<double>(usualScore)), rival->Id);
  }
  std::ranges::stable_sort(scores, std::greater());
  return scores;
}

void AddRivals(Call& call, const Json& ladder) {
  for (const Json& row : ladder) AddPlayerWithGuild(call.Game, row[1], call.Answer);
}

}  // namespace Server
