/*
 * Works out when recurring events run and builds the ladders in which players compete with bots.
 * The timetable is not stored: RunAt derives it from the durations in the static data, and
 * EventCalendar lays the saved early ends over it. For a ranking, a feature fills EventScores,
 * usually with the help of ExpectedIn, and passes it to WorldLadder or GroupLadder. The bots'
 * scores are computed anew from the seed each time, so nothing about them has to be saved.
 */
#include "server/features/events/Events.h"

#include <algorithm>
#include <cmath>

#include "server/base/Text.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

constexpr Int GroupSize = 25;

// How many days after a Thursday the first event of a group begins. The news of a week is spread over its days in this
// way, as long as the events of each group take whole weeks together.
struct FirstDay {
  std::string_view Group;
  Int Days;
};
constexpr FirstDay FirstDays[] = {
    {"static_lotteryevents", 0}, {"static_rushevents", 1}, {"static_cardevents", 4}, {"static_hitthreeevents", 5}};

// Keys that are not numbers are skipped. A duration is at least one hour, so each turn takes up
// time.
std::vector<std::pair<Int, Int>> EventRotation(const Game& game, const std::string& group, Int hours, Int unit) {
  std::vector<std::pair<Int, Int>> turns;  // event id, duration in seconds
  for (const auto& [key, entry] : game.StaticData.Entries(group)) {
    auto own = entry.find("d");
    bool hasDuration = own != entry.end() && own->is_number();
    if (auto id = ToNumber(key))
      turns.emplace_back(*id, std::max<Int>(1, hasDuration ? own->get<Int>() : hours) * unit);
  }
  return turns;
}

// Finds the round that contains the time and then walks through its turns. With two events of
// 86400 seconds and an offset of 432000, the time 700000 lies in the round that starts at 604800.
// The first event ends at 691200, so the second one runs, until 777600.
EventRun RunAt(const Game& game, const std::string& group, Int hours, Int when, Int unit = 3600) {
  auto turns = EventRotation(game, group, hours, unit);
  Int round = 0;
  for (auto [id, length] : turns) round += length;
  if (round == 0) return {};
  const auto first = std::ranges::find(FirstDays, group, &FirstDay::Group);
  // Time 0 of Unix time was a Thursday, so the offset counts from there. It scales with the unit,
  // so shorter hours shorten the whole timetable evenly.
  const Int offset = first == std::end(FirstDays) ? 0 : first->Days * 24 * unit;
  Int start = (when - offset) / round * round + offset;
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
  // The end of a run is no longer part of it, so this time already belongs to the next one.
  return RunAt(game, group, hours, after.End, secondsInHour);
}

EventRun EventCalendar::RunAt(const Game& game, const char* group, Int when, Int hours) const {
  EventRun run = EventAt(game, group, when, hours);
  auto early = EndedEarly.find(run.Start);
  // An early end leaves a gap: until the planned end this still returns the same run, with an End
  // in the past. Callers that need a running event must compare End with the current time.
  if (early != EndedEarly.end()) run.End = std::min(run.End, early->second);
  return run;
}

std::vector<EventRun> EventCalendar::Schedule(const Game& game, const char* group, Int hours) const {
  EventRun current = RunAt(game, group, game.Now(), hours);
  if (current.Id == 0) return {};
  // The next run starts at the planned end, even if the current one has ended early.
  Int next = EventAt(game, group, game.Now(), hours).End;
  return {RunAt(game, group, current.Start - 1, hours), current, RunAt(game, group, next, hours)};
}

bool EventCalendar::DetectChange(const Game& game, const char* group, Int hours) {
  auto runs = Schedule(game, group, hours);
  // What remains is the run in progress, or nothing. As the whole run is compared, an end moved by
  // EndIn counts as a change as well.
  std::erase_if(runs, [&](const EventRun& run) { return run.Start > game.Now() || run.End <= game.Now(); });
  if (runs == KnownToAll) return false;
  KnownToAll = std::move(runs);
  return true;
}

void EventCalendar::EndIn(Int seconds, const Game& game, const char* group, Int hours) {
  EventRun run = RunAt(game, group, game.Now(), hours);
  // The end can only move forward in time towards now, never back: run already carries an earlier
  // early end, and negative seconds count as 0.
  EndedEarly[run.Start] = std::min(run.End, game.Now() + std::max<Int>(0, seconds));
}

Int EventCalendar::ExpectedIn(const Game& game, const EventRun& run,
                              const std::function<double(const Player&)>& usual) {
  const auto known = Expected.find(run.Start);
  if (known != Expected.end()) return known->second;
  double sum = 0;
  Int players = 0;
  for (const auto& [id, player] : game.World.Players) {
    // Players count if they were last seen no earlier than three days before the start, so the
    // average can be formed as soon as the run begins.
    const bool isRecent = !player.IsBot() && player.LastSeen >= run.Start - 3 * SecondsPerDay;
    const double reached = isRecent ? usual(player) : 0;
    if (reached <= 0) continue;
    sum += reached;
    ++players;
  }
  // This 0 is not stored, so the next call tries again.
  if (players == 0) return 0;
  return Expected[run.Start] = std::llround(sum / static_cast<double>(players));
}

// A player who is not in the ladder gets the place after the last: 26 in a ladder of 25.
Int PlaceIn(const Json& ladder, Int player) {
  return std::ranges::find_if(ladder, [&](const Json& row) { return row[1] == player; }) - ladder.begin() + 1;
}

// Missing or shorter columns simply leave their key out, so a step beyond the table gives an empty
// object. The column "energy" becomes "en" in the reward.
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

namespace {

using Scores = std::map<Int, Int>;  // by player id

// What the bots reach by the end of the run.
Scores FinalScoresOfBots(const Game& game, const EventScores& event) {
  Scores scores;
  for (const auto& [id, player] : game.World.Players) {
    if (!player.IsBot()) continue;
    // The seed depends on the world, the run and the bot, so a bot keeps its luck for a whole run
    // and draws anew in the next.
    Random random(game.World.Seed + static_cast<std::uint64_t>(event.Run.Start + id), "event");
    const double luck = 0.5 + random.Fraction();
    // With luck 1.2, 0.5 points per roll and 50 rolls a day, a bot ends at 30.
    scores[id] = std::llround(luck * event.PerRoll * static_cast<double>(RollsPerDay(game, player)));
  }
  return scores;
}

Json LadderOf(const Game& game, const EventScores& event, const Scores& finalScores) {
  const auto passed = static_cast<double>(game.Now() - event.Run.Start);
  // Bots grow evenly: one that ends at 30 shows 15 at half time. The clamp holds them at their
  // final score after the end.
  const double elapsed = std::clamp(passed / static_cast<double>(event.Run.End - event.Run.Start), 0.0, 1.0);
  std::vector<std::pair<Int, Int>> ladder;
  for (auto [id, score] : event.Players) ladder.emplace_back(score, id);
  for (auto [id, score] : finalScores) ladder.emplace_back(static_cast<Int>(elapsed * static_cast<double>(score)), id);
  // The sort is stable, so on equal scores the real players stay ahead of the bots, and lower ids
  // ahead of higher ones.
  std::ranges::stable_sort(ladder, std::greater(), &std::pair<Int, Int>::first);
  return ladder;
}

}  // namespace

Json WorldLadder(const Game& game, const EventScores& event) {
  return LadderOf(game, event, FinalScoresOfBots(game, event));
}

// The strongest bots come first, so that each player who joins the group replaces only its weakest one.
Json GroupLadder(const Game& game, const EventScores& event) {
  constexpr double Strongest = 1.8, Weakest = 0.3;  // in relation to the players
  Scores others = FinalScoresOfBots(game, event), group;
  // The real players take their seats first and bots fill the rest up to 25. With more than 25
  // players there are no bots and the group is larger.
  for (Int at = 0; at < GroupSize - std::ssize(event.Players) && !others.empty(); ++at) {
    const double share = static_cast<double>(at) / (GroupSize - 2);
    // With one player and 200 expected points, the 24 bots aim at scores from 360 down to 60.
    // Final scores are compared, so the choice does not change as the run goes on.
    const auto wanted =
        static_cast<Int>((Strongest + (Weakest - Strongest) * share) * static_cast<double>(event.Expected));
    const auto rival =
        std::ranges::min_element(others, {}, [&](const auto& one) { return std::abs(one.second - wanted); });
    group.insert(*rival);
    // A chosen bot leaves the pool, so it cannot fill two seats.
    others.erase(rival);
  }
  return LadderOf(game, event, group);
}

void AddRivals(Call& call, const Json& ladder) {
  for (const Json& row : ladder) AddPlayerWithGuild(call.Game, row[1], call.Answer);
}

}  // namespace Server
