/*
 * Counts the faces that players roll towards the current hunt, sends gifts at milestones and
 * settles each hunt by its group and world rankings. CountFaces receives the reported rolls and
 * adds points to the player's saved progress, which belongs to one run of one event. SettleHunts
 * goes through that progress before requests and whenever PushChangedHunts notices a change, and
 * pays out the runs that have ended. Rankings come from ScoresIn, which joins the players' points
 * with an estimate of what a roll is worth, from which the bots' scores follow. The calendar in
 * the world state decides for all of them when a run ends.
 */
#include "server/features/events/DiceHunts.h"

#include <algorithm>
#include <cmath>

#include "server/features/battle/Dice.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"

// Dice hunts: timed events with points for rolling a given face. The results of a hunt are gifts.

namespace Server {

namespace {

constexpr const char* DiceHuntGroup = "static_hitthreeevents";
constexpr double FirstRollsPerDay = 40;  // expected of a player whose first hunt it is

// RunStart tells the runs of one event apart, because the rotation brings the same id back.
struct DiceHuntProgress {
  Int RunStart = 0, Points = 0;
  bool IsSettled = false;

  SAVED_FIELDS(DiceHuntProgress, RunStart, Points, IsSettled)
};

struct HuntState {
  std::map<Int, DiceHuntProgress> Hunts;  // by event id
  double RollsPerDay = FirstRollsPerDay;  // as the points of the last hunts suggest

  SAVED_FIELDS(HuntState, Hunts, RollsPerDay)
};

// The fields are inherited. A type of its own gives the dice hunts a calendar in the world state
// that other events do not share.
struct HuntCalendar : EventCalendar {
  SAVED_FIELDS(HuntCalendar, EndedEarly, KnownToAll, Expected)
};

EventRun HuntAt(const Game& game, Int when) {
  return game.World.State<HuntCalendar>().RunAt(game, DiceHuntGroup, when);
}

std::vector<EventRun> HuntSchedule(const Game& game) {
  return game.World.State<HuntCalendar>().Schedule(game, DiceHuntGroup);
}

// A missing setting counts as level 0.
bool CanHunt(const Game& game, const Player& player) {
  return player.Level >= game.StaticData.Setting("hit_three_required_level", 0).get<Int>();
}

// Returns null if the player has no points in this run.
const DiceHuntProgress* FindProgress(const Player& me, const EventRun& run) {
  const auto& hunts = me.State<HuntState>().Hunts;
  const auto progress = hunts.find(run.Id);
  // Points left from an earlier run of the same event count as none. Unlike ProgressIn, this
  // neither creates nor resets an entry, so it works on a const player.
  return progress != hunts.end() && progress->second.RunStart == run.Start ? &progress->second : nullptr;
}

// What one roll a day brings until the end of the run.
double PointsPerRoll(const Game& game, const EventRun& run) {
  const Json& hunt = game.StaticData.Entry(DiceHuntGroup, run.Id);
  constexpr int Throws = 1000;
  // The fixed seed repeats the same 1000 throws on each call, so the estimate, and with it the
  // bots' scores, stays the same throughout a run.
  Random random(1, "hunt");
  Int points = 0;
  for (int left = Throws; left > 0; --left) {
    const Int faces = std::ranges::count(ThrowDice(random).Slots, hunt.value("t", ""));
    // The first entry of the table is for one matching face, so two matching faces read index 1.
    if (faces > 0) points += hunt["hit_pts"][static_cast<std::size_t>(faces) - 1].get<Int>();
  }
  // EventAt knows nothing of early ends, so this is the planned length. With 500 points from 1000
  // throws and a run of two days, one roll a day is worth 0.5 * 2 = 1 point.
  const Int length = EventAt(game, DiceHuntGroup, run.Start).End - run.Start;
  return static_cast<double>(points) / Throws * static_cast<double>(length) / SecondsPerDay;
}

// Everybody who has been here since the hunt began takes part.
EventScores ScoresIn(Game& game, const EventRun& run) {
  EventScores scores{.Run = run, .PerRoll = PointsPerRoll(game, run)};
  // A player's usual score is the saved rolls per day times PerRoll: 40 rolls at 1.5 points make
  // 60. Players below the required level give 0 and stay out of the average.
  scores.Expected = game.World.State<HuntCalendar>().ExpectedIn(game, run, [&](const Player& player) {
    return CanHunt(game, player) ? player.State<HuntState>().RollsPerDay * scores.PerRoll : 0;
  });
  for (const auto& [id, player] : game.World.Players) {
    // Bots are left out here, because the ladders work out their scores themselves.
    const auto* progress = player.IsBot() ? nullptr : FindProgress(player, run);
    if (progress != nullptr) {
      scores.Players[id] = progress->Points;
    } else if (!player.IsBot() && player.LastSeen >= run.Start && CanHunt(game, player)) {
      scores.Players[id] = 0;
    }
  }
  return scores;
}

// Without a prize there is no news.
void SendHuntResult(Game& game, Player& me, Int hunt, Int points, Int place, const char* layout, const Json& rewards) {
  // Places count from 1 and the reward columns from 0. A place beyond the end of the columns gets
  // an empty reward.
  Json gift = GiftFrom(StepReward(rewards, static_cast<std::size_t>(place - 1)));
  if (gift.empty()) return;
  gift.update({{"layout", layout}, {"ht_id", hunt}, {"ht_pl", place}, {"ht_sc", points}});
  SendGift(game, me, std::move(gift));
}

// Sends the results of the hunts that are over.
void SettleHunts(Game& game, Player& me) {
  for (auto& [id, progress] : me.State<HuntState>().Hunts) {
    if (progress.IsSettled) continue;
    // Looking the run up again by its start also finds an early end that was set after the points
    // were made.
    EventRun run = HuntAt(game, progress.RunStart);
    if (run.End > game.Now()) continue;
    // The flag is saved with the progress and keeps the next call from sending the same results
    // again.
    progress.IsSettled = true;
    // The result also hands out the milestones that were not collected. Those of earlier versions would expire.
    for (auto& [number, gift] : GiftsOf(me))
      if (gift.value("layout", "") == "HitThreeEventMilestone" && gift.value("ht_id", Int{0}) == id) gift["expts"] = 0;
    const Json& hunt = game.StaticData.Entry(DiceHuntGroup, id);
    const Json& milestones = game.StaticData.Entry("static_hitthreeeventrewards", hunt.value("r", Int{0}));
    const EventScores scores = ScoresIn(game, run);
    SendHuntResult(game, me, id, progress.Points, PlaceIn(GroupLadder(game, scores), me.Id), "HitThreeEventRanking",
                   milestones.value("reward_ranking", Json::object()));
    const Json& world = game.StaticData.Entry("static_hitthreeeventglobalrewards", hunt.value("g_rew", Int{0}));
    if (world.contains("reward"))
      SendHuntResult(game, me, id, progress.Points, PlaceIn(WorldLadder(game, scores), me.Id), "HitThreeEventGlobal",
                     world["reward"]);
    // Without this check a hunt that is worth nothing per roll would divide by zero. The new value
    // is halfway between the old one and this hunt: with 40 before, 90 points and 1.5 per roll, it
    // is (40 + 60) / 2 = 50.
    if (scores.PerRoll > 0) {
      double& rolls = me.State<HuntState>().RollsPerDay;
      rolls = (rolls + static_cast<double>(progress.Points) / scores.PerRoll) / 2;
    }
  }
}

void SettleHuntsBeforeRequest(Call& call) {
  SettleHunts(call.Game, call.Me);
}

// Takes activities such as "face x", where the text after the first five characters must equal the
// hunt's "t". Other activities leave at once, before any progress is created.
void CountFaces(Game& game, Player& me, std::string_view activity, Int count, Int) {
  if (!activity.starts_with("face ")) return;
  EventRun run = HuntAt(game, game.Now());
  const Json& hunt = game.StaticData.Entry(DiceHuntGroup, run.Id);
  // After an early end the calendar still returns the ended run until its planned end, so the end
  // has to be compared with the time here.
  if (run.Id == 0 || run.End <= game.Now() || hunt.value("t", "") != activity.substr(5)) return;
  if (!CanHunt(game, me)) return;
  const Json& worth = hunt["hit_pts"];
  // ProgressIn clears points from an earlier run, so this reference starts from 0 in a new one.
  Int& points = ProgressIn(me.State<HuntState>().Hunts, run).Points;
  Int before = points;
  // More matches than the table has entries earn its last entry: a count of 5 with three entries
  // reads index 2.
  points += worth[std::min<std::size_t>(static_cast<std::size_t>(count), worth.size()) - 1].get<Int>();
  const Json& steps = game.StaticData.Entry("static_hitthreeeventrewards", hunt.value("r", Int{0}));
  for (std::size_t step = 0; steps.contains("ths") && step < steps["ths"].size(); ++step) {
    Int threshold = steps["ths"][step];
    // Only thresholds crossed by this roll pay out. Going from 90 to 120 points gives the gifts
    // for 100 and 120, but not the one for 90 again.
    if (threshold <= before || threshold > points) continue;
    Json gift = GiftFrom(StepReward(steps["reward"], step));
    gift.update({{"layout", "HitThreeEventMilestone"}, {"ht_id", run.Id}, {"th", threshold}});
    SendGift(game, me, std::move(gift));
  }
}

Json OwnHunts(Game& game, Player& me) {
  Json hunts = Json::object();
  for (const EventRun& run : HuntSchedule(game))
    if (const auto* progress = FindProgress(me, run)) hunts[std::to_string(run.Id)] = {{"ht_pts", progress->Points}};
  return hunts;
}

void GetHuntRanking(Call& call) {
  Int id = call.Request.Number("event_id");
  auto runs = HuntSchedule(call.Game);
  // In a short rotation the same id can appear twice in the schedule, which is in order of time.
  // The next run is in it too, so the search also checks the start.
  std::ranges::reverse(runs);  // the latest run of the event
  auto run =
      std::ranges::find_if(runs, [&](const EventRun& one) { return one.Id == id && one.Start <= call.Game.Now(); });
  if (run == runs.end()) throw Refusal("{{T_HIT_THREE_FINISHED}}");
  Json ladder = GroupLadder(call.Game, ScoresIn(call.Game, *run));
  AddRivals(call, ladder);
  const auto* progress = FindProgress(call.Me, *run);
  call.Answer["hit_three"][std::to_string(id)] = {{"ht_pts", progress == nullptr ? 0 : progress->Points},
                                                  {"ht_ranking", ladder}};
}

void AddHuntsToSeason(const Game& game, Json& season) {
  Json events = Json::array();
  for (const EventRun& run : HuntSchedule(game)) events.push_back(run.View());
  season["hit_three_events"] = std::move(events);
}

// Tells everyone when a hunt has started or ended.
void PushChangedHunts(Game& game) {
  // DetectChange remembers what it reports, so a second call in the same tick would return false.
  if (!game.World.State<HuntCalendar>().DetectChange(game, DiceHuntGroup)) return;
  for (Int id : game.OnlinePlayers()) {
    // Settling here brings the results to players who are online but send no request.
    SettleHunts(game, game.PlayerOf(id));
    game.MarkChanged(id);
    game.PushWithTime(id, {{"season", SeasonView(game)}});
  }
}

// Only the end moves here. The results go out once it has passed, with the next tick or request.
void EndHunt(Call& call, const CommandArguments& arguments) {
  call.Game.World.State<HuntCalendar>().EndIn(arguments.Number(0), call.Game, DiceHuntGroup);
  call.Game.Push(call.Game.OnlinePlayers(), {{"season", SeasonView(call.Game)}});
}

void AddHuntPoints(Call& call, const CommandArguments& arguments) {
  const Json& hunt = call.Game.StaticData.Entry(DiceHuntGroup, HuntAt(call.Game, call.Game.Now()).Id);
  // Going through CountFaces gives the milestones too. Without a running hunt nothing is counted.
  for (Int rolls = std::clamp<Int>(arguments.Number(0, 1), 1, 1000); rolls > 0; --rolls)
    CountFaces(call.Game, call.Me, "face " + hunt.value("t", ""), 3, call.Game.Now());
}

const FeatureRegistration DiceHuntsFeature(
    {.Name = "dice hunts",
     .Tasks = {{"player/gethitthreeranking", GetHuntRanking}},
     .Members = {{"hit_three", OwnHunts}},
     .Commands = {{"hunt", "Counts rolls of three matching symbols in the dice hunt", {"[rolls]"}, AddHuntPoints},
                  {"endhunt", "Ends the dice hunt", {"[seconds from now]"}, EndHunt}},
     .BeforeRequest = SettleHuntsBeforeRequest,
     .AddToSeason = AddHuntsToSeason,
     .OnTick = PushChangedHunts,
     .OnActivity = CountFaces});

}  // namespace

EventScores RunningDiceHunt(Game& game) {
  EventRun run = HuntAt(game, game.Now());
  const bool hasWorldRanking = game.StaticData.Entry(DiceHuntGroup, run.Id).contains("g_rew");
  // The second before this run's start belongs to the run before it.
  if (!hasWorldRanking) run = HuntAt(game, run.Start - 1);  // its world ranking is still shown
  return run.Id == 0 ? EventScores() : ScoresIn(game, run);
}

}  // namespace Server
