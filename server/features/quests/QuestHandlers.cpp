/*
 * Counts what players do toward quests in time-limited groups, pays rewards on request and sends
 * what is left uncollected as gifts. A reported activity goes from CountQuestActivity through
 * ForEachGroup to the player's QuestProgress, which the collect requests then read and mark.
 * Progress is stored by group id and belongs to the run whose start it carries, so QuestGroupRun
 * must give the same start throughout a run. SettleQuests closes finished runs before a request
 * and before counting. The shared QuestCalendar holds early endings and the runs last announced.
 */
#include <algorithm>
#include <bit>

#include "server/base/Text.h"
#include "server/features/battle/Battles.h"
#include "server/features/events/Events.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"

// Quests. They come in groups, and each group has its own time limit.

namespace Server {

namespace {

struct QuestType {
  std::string_view Activity;
  Int Type;  // the quest type in the static data
};
// Activities are matched by their exact text. Two of them, "attack" and "attack bonus", map to
// type 2 and so feed the same counter.
constexpr QuestType QuestTypes[] = {
    {"roll", 1},        {"attack", 2},       {"crit", 3},        {"shield", 4},       {"win guild battle", 5},
    {"win line", 6},    {"send gift", 7},    {"open chest", 8},  {"spend energy", 9}, {"collect card", 10},
    {"guild chat", 11}, {"attack boss", 12}, {"join guild", 13}, {"change skin", 14}, {"attack bonus", 2}};

// One player's progress in one run of a group; RunStart tells which run. Bits of Completed and
// RewardsTaken stand for places in the group's "a" list, not quest ids, so reordering that list
// during a run would shift them to other quests. MilestonesTaken has a bit for each step, and
// GroupRewardTaken uses bit 0.
struct QuestProgress {
  Int RunStart = 0, Points = 0;
  std::map<Int, Int> Counts;                                                       // by quest type
  Int Completed = 0, RewardsTaken = 0, MilestonesTaken = 0, GroupRewardTaken = 0;  // bit masks

  SAVED_FIELDS(QuestProgress, RunStart, Points, Counts, Completed, RewardsTaken, MilestonesTaken, GroupRewardTaken)
};

struct QuestState {
  std::map<Int, QuestProgress> Groups;
  Int InTutorialAt = 0;  // the time of the last request during the tutorial

  SAVED_FIELDS(QuestState, Groups, InTutorialAt)
};

struct QuestCalendar {
  std::map<Int, Int> EndedEarly;     // by group id: the time at which a command ends its run
  std::vector<EventRun> KnownToAll;  // the running groups of the season, as the players last heard of them

  SAVED_FIELDS(QuestCalendar, EndedEarly, KnownToAll)
};

const Json& QuestEntry(const Game& game, const char* group, Int id) {
  const auto& entries = game.StaticData.Entries(group);
  auto found = entries.find(std::to_string(id));
  if (found == entries.end()) throw Refusal("There is no such quest");
  return found->second;
}

bool IsForNewcomers(const Json& group) {
  return group.value("is_newb", false);
}

// A group that was ended early starts again at its usual time.
EventRun QuestRunFrom(const Game& game, Int id, const Json& group, Int start) {
  Int end = start + std::max<Int>(1, group.value("d", Int{24})) * 3600;
  const auto& endedEarly = game.World.State<QuestCalendar>().EndedEarly;
  auto early = endedEarly.find(id);
  // An early end applies only to a run that began before it. With a run from 0 to 86400 and a mark
  // at 50000, this run ends at 50000, while the next, starting at 86400, keeps its full length.
  if (early != endedEarly.end() && early->second > start) end = std::min(end, early->second);
  return {id, start, end};
}

// A newcomer group starts when the player joins, and its time limit when the tutorial is over. Other groups repeat on a
// schedule shared by all players.
EventRun QuestGroupRun(const Game& game, const Player& me, Int id, const Json& group, Int time) {
  if (IsForNewcomers(group)) {
    EventRun run = QuestRunFrom(game, id, group, std::max(me.Joined, me.State<QuestState>().InTutorialAt));
    // The end was counted from the later of joining and the last tutorial request, but the start
    // goes back to the joining time. Without this, tutorial requests would move the start and the
    // stored RunStart would no longer match.
    run.Start = me.Joined;
    return run;
  }
  Int length = std::max<Int>(1, group.value("d", Int{24})) * 3600;
  // Integer division rounds down to a multiple of the length: at 200000 with 86400 seconds, the
  // run starts at 172800.
  return QuestRunFrom(game, id, group, time / length * length);
}

// The groups that were running at the given time, unless the player has begun a later run.
template <class Action>
void ForEachGroup(Game& game, Player& me, Int time, Action action) {
  auto& groups = me.State<QuestState>().Groups;
  for (const auto& [key, group] : game.StaticData.Entries("static_questgroups")) {
    const EventRun run = QuestGroupRun(game, me, ToNumber(key).value_or(0), group, time);
    const auto latest = groups.find(run.Id);
    // There is room for one run per group id, so a late count for an earlier run must not touch
    // the progress of a later one.
    const bool isOld = time < game.Now() && latest != groups.end() && latest->second.RunStart > run.Start;
    if (run.End > time && !isOld) action(run, group, ProgressIn(groups, run));
  }
}

// One counter for each type of quest in the group. They return to 0 with the next run.
Json Counters(const Game& game, const Json& group, const QuestProgress& progress) {
  Json counters = Json::object();
  for (const Json& quest : group["a"]) {
    Int type = QuestEntry(game, "static_quests", quest)["config"];
    auto count = progress.Counts.find(type);
    counters[std::to_string(type)] = count == progress.Counts.end() ? 0 : count->second;
  }
  return counters;
}

Json OwnQuests(Game& game, Player& me) {
  Json quests = Json::object();
  ForEachGroup(game, me, game.Now(), [&](const EventRun& run, const Json& group, const QuestProgress& progress) {
    quests[std::to_string(run.Id)] = {{"id", run.Id},
                                      {"v2", Counters(game, group, progress)},
                                      {"complete_tkn", progress.Completed},
                                      {"reward_tkn", progress.RewardsTaken},
                                      {"group_reward", progress.GroupRewardTaken},
                                      {"milestone_tkn", progress.MilestonesTaken},
                                      {"pts", progress.Points},
                                      {"e", run.End}};
  });
  return quests;
}

// Everything that the player has earned in a run and not collected, as a gift.
Json UncollectedRewards(const Game& game, const Player& me, const Json& group, const QuestProgress& progress) {
  RewardSum rewards;
  const Json& quests = group["a"];
  Int points = progress.Points;
  for (std::size_t at = 0; at < quests.size(); ++at) {
    if (!((progress.Completed & ~progress.RewardsTaken) >> at & 1)) continue;
    const Json& quest = QuestEntry(game, "static_quests", quests[at]);
    rewards.Add(me, quest.value("reward", Json::object()));
    // Points are normally credited on collection, so those of uncollected quests are added here
    // and may reach further milestones: 30 credited plus 20 pending pass a threshold of 45.
    points += quest.value("pts", Int{0});
  }
  if (Int milestones = group.value("mreward", Int{0})) {
    const Json& steps = QuestEntry(game, "static_questrewards", milestones);
    for (std::size_t step = 0; step < steps["ths"].size(); ++step)
      if (points >= steps["ths"][step].get<Int>() && !(progress.MilestonesTaken >> step & 1))
        rewards.Add(me, StepReward(steps["reward"], step));
  }
  auto done = std::popcount(static_cast<std::uint64_t>(progress.Completed));
  if (group.contains("reward") && static_cast<std::size_t>(done) == quests.size() && !progress.GroupRewardTaken)
    rewards.Add(me, group["reward"]);
  return rewards.Gift();
}

// Closes the runs that were over at the given time. What the player has not collected arrives as a gift.
void SettleQuests(Game& game, Player& me, Int time) {
  auto& groups = me.State<QuestState>().Groups;
  const auto& entries = game.StaticData.Entries("static_questgroups");
  for (auto at = groups.begin(); at != groups.end();) {
    // Progress of a group that has left the static data is erased without a gift, as its rewards
    // can't be looked up.
    auto group = entries.find(std::to_string(at->first));
    if (group != entries.end()) {
      EventRun run = QuestGroupRun(game, me, at->first, group->second, time);
      const bool isLater = time < game.Now() && at->second.RunStart > run.Start;
      if (isLater || (run.Start == at->second.RunStart && run.End > time)) {
        ++at;
        continue;
      }
      Json gift = UncollectedRewards(game, me, group->second, at->second);
      if (!gift.empty()) {
        gift["layout"] = "Achievement";
        SendGift(game, me, std::move(gift));
      }
    }
    at = groups.erase(at);
    game.MarkChanged(me.Id);
  }
}

// Adds an activity to the groups running at the given time, which may be earlier than now. An
// activity missing from QuestTypes is ignored.
void CountQuestActivity(Game& game, Player& me, std::string_view activity, Int count, Int time) {
  auto counted = std::ranges::find(QuestTypes, activity, &QuestType::Activity);
  if (counted == std::end(QuestTypes)) return;
  SettleQuests(game, me, time);  // this may be the first activity after the end of a group
  ForEachGroup(game, me, time, [&](const EventRun& run, const Json& group, QuestProgress& progress) {
    if (me.Level < group.value("reqlvl", Int{0})) return;
    const Json& quests = group["a"];
    // Quests of the same type share one counter.
    Int total = (progress.Counts.contains(counted->Type) ? progress.Counts[counted->Type] : 0) + count;
    // The total is worked out once before this loop, so two quests of one type don't add the count
    // twice. From 3 with a count of 2, both see 5: a quest requiring 5 is completed, one requiring
    // 10 is not.
    for (std::size_t at = 0; at < quests.size(); ++at) {
      const Json& quest = QuestEntry(game, "static_quests", quests[at]);
      if (quest["config"] != counted->Type) continue;
      progress.Counts[counted->Type] = total;
      if (total < quest["req"].get<Int>() || (progress.Completed >> at & 1)) continue;
      progress.Completed |= Int{1} << at;
      // A count for a past moment can complete a quest whose run is over by now; the completion is
      // recorded, but no message is sent.
      if (run.End > game.Now()) game.Push(me.Id, {{"comp_quest", quests[at]}});
    }
  });
}

// Refers into the static data and the player's state without owning either. Progress must not be
// used after its entry is erased.
struct QuestGroup {
  const Json& Group;
  QuestProgress& Progress;
};

// The key is a parameter because the two collect requests spell it differently. A repeating run
// contains the present by its arithmetic, so the refusal concerns groups ended early and newcomer
// groups past their limit.
QuestGroup RequestedGroup(Call& call, const char* key) {
  Int id = call.Request.Number(key);
  const Json& group = QuestEntry(call.Game, "static_questgroups", id);
  EventRun run = QuestGroupRun(call.Game, call.Me, id, group, call.Game.Now());
  if (run.End <= call.Game.Now()) throw Refusal("{{SERVER-QUESTS-OVER}}");
  return {group, ProgressIn(call.Me.State<QuestState>().Groups, run)};
}

// Bits count from 0: taking bit 1 of 0b01 gives 0b11, and a second try throws before anything
// changes.
void TakeBit(Int& taken, Int bit) {
  if (taken >> bit & 1) throw Refusal("You have already collected this reward");
  taken |= Int{1} << bit;
}

void CollectQuest(Call& call) {
  auto [group, progress] = RequestedGroup(call, "quests_group_id");
  Int id = call.Request.Number("quest_id");
  auto place = std::ranges::find(group["a"], Json(id)) - group["a"].begin();
  if (place == static_cast<std::ptrdiff_t>(group["a"].size())) throw Refusal("There is no such quest");
  if (!(progress.Completed >> place & 1)) throw Refusal("{{SERVER-QUESTS-OVER}}");
  // Marked before points and reward are given, so a repeated request is refused without paying
  // twice.
  TakeBit(progress.RewardsTaken, place);
  const Json& quest = QuestEntry(call.Game, "static_quests", id);
  // Milestones in CollectGroup are measured against these points, so a completed quest must be
  // collected before it counts there.
  progress.Points += quest.value("pts", Int{0});
  GiveReward(call.Game, call.Me, quest.value("reward", Json::object()), call.Answer);
}

void CollectGroup(Call& call) {
  auto [group, progress] = RequestedGroup(call, "quest_group_id");
  // Milestones are numbered from 1, with 0 or no number asking for the group reward. Number 2
  // means step 1 and bit 1.
  if (Int number = call.Request.Number("milestone_no", 0)) {
    const Json& steps = QuestEntry(call.Game, "static_questrewards", group.value("mreward", Int{0}));
    auto step = static_cast<std::size_t>(number - 1);
    if (number < 1 || step >= steps["ths"].size()) throw Refusal("There is no such reward");
    if (progress.Points < steps["ths"][step].get<Int>()) throw Refusal("{{SERVER-QUESTS-OVER}}");
    TakeBit(progress.MilestonesTaken, number - 1);
    GiveReward(call.Game, call.Me, StepReward(steps["reward"], step), call.Answer);
    return;
  }
  if (!group.contains("reward")) throw Refusal("There is no such reward");
  auto done = std::popcount(static_cast<std::uint64_t>(progress.Completed));
  if (static_cast<std::size_t>(done) < group["a"].size()) throw Refusal("{{SERVER-QUESTS-OVER}}");
  TakeBit(progress.GroupRewardTaken, 0);
  GiveReward(call.Game, call.Me, group["reward"], call.Answer);
}

void GetQuests(Call& call) {
  call.Answer["player_quests"] = OwnQuests(call.Game, call.Me);
}

// Makes the same comparison as SettleQuests for the present, but erases nothing. It lets a request
// skip playing the battles when no run has ended.
bool HasEndedGroup(const Game& game, Player& me) {
  const auto& entries = game.StaticData.Entries("static_questgroups");
  return std::ranges::any_of(me.State<QuestState>().Groups, [&](const auto& one) {
    const auto group = entries.find(std::to_string(one.first));
    if (group == entries.end()) return false;
    const EventRun run = QuestGroupRun(game, me, one.first, group->second, game.Now());
    return run.Start != one.second.RunStart || run.End <= game.Now();
  });
}

void SettleBeforeRequest(Call& call) {
  // Requests during the tutorial move this on, so the newcomer time limit runs from the last of
  // them.
  if (call.Me.InTutorial) call.Me.State<QuestState>().InTutorialAt = call.Game.Now();
  // A line that has just ended may still count for a group that ended with it.
  if (HasEndedGroup(call.Game, call.Me)) {
    // Must come before SettleQuests, which pays out and erases the progress that these battles may
    // still add to.
    for (auto& [id, battle] : call.Game.World.Battles) PlayBattle(call.Game, battle, call.Game.Now());
  }
  SettleQuests(call.Game, call.Me, call.Game.Now());
}

std::vector<EventRun> SeasonRuns(const Game& game) {
  std::vector<EventRun> runs;
  for (const auto& [key, group] : game.StaticData.Entries("static_questgroups")) {
    if (IsForNewcomers(group)) continue;
    // An empty player will do, since the schedule of repeating groups doesn't read it.
    EventRun run = QuestGroupRun(game, {}, ToNumber(key).value_or(0), group, game.Now());
    if (run.End > game.Now()) runs.push_back(run);
  }
  return runs;
}

void AddQuestsToSeason(const Game& game, Json& season) {
  Json groups = Json::array();
  for (const EventRun& run : SeasonRuns(game)) groups.push_back(run.View());
  season["quest_groups"] = std::move(groups);
}

// Tells everyone when a group has started or ended.
void PushChangedQuests(Game& game) {
  auto runs = SeasonRuns(game);
  auto& known = game.World.State<QuestCalendar>().KnownToAll;
  if (runs == known) return;
  known = std::move(runs);
  for (Int id : game.OnlinePlayers()) {
    SettleQuests(game, game.PlayerOf(id), game.Now());
    game.MarkChanged(id);
    game.PushWithTime(id, {{"season", SeasonView(game)}});
  }
}

// Marks the groups, newcomer ones included, to end at one time; a negative delay becomes 0. The
// marks stay stored, and QuestRunFrom ignores them for runs starting at or after that time.
void EndQuests(Call& call, const CommandArguments& arguments) {
  Int end = call.Game.Now() + std::max<Int>(0, arguments.Number(0));
  auto& endedEarly = call.Game.World.State<QuestCalendar>().EndedEarly;
  for (const auto& [key, group] : call.Game.StaticData.Entries("static_questgroups"))
    endedEarly[ToNumber(key).value_or(0)] = end;
  call.Game.MarkChanged(call.Me.Id);
}

void ReportActivityCommand(Call& call, const CommandArguments& arguments) {
  std::string activity;
  for (std::size_t at = 1; at < arguments.Words.size(); ++at) activity += (at == 1 ? "" : " ") + arguments.Words[at];
  ReportActivity(call.Game, call.Me, activity, arguments.Number(0));
}

const FeatureRegistration QuestsFeature(
    {.Name = "quests",
     .Tasks = {{"quests/getquests", GetQuests},
               {"quests/collect", CollectQuest},
               {"quests/collectgroup", CollectGroup}},
     .Members = {{"player_quests", OwnQuests}},
     .Commands =
         {{"activity", "Counts as if you had done it: 5 \"send gift\"", {"count", "name"}, ReportActivityCommand},
          {"endquests", "Ends all quests", {"[seconds from now]"}, EndQuests}},
     .BeforeRequest = SettleBeforeRequest,
     .AddToSeason = AddQuestsToSeason,
     .OnTick = PushChangedQuests,
     .OnActivity = CountQuestActivity});

}  // namespace

}  // namespace Server
