#include <algorithm>
#include <bit>

#include "server/base/Text.h"
#include "server/features/events/Events.h"
#include "server/game/Rules.h"

// Quests. They come in groups, and each group has its own time limit.

namespace Server {

namespace {

struct QuestType {
  std::string_view Activity;
  Int Type;  // the quest type in the static data
};
constexpr QuestType QuestTypes[] = {{"roll", 1},         {"attack", 2},        {"crit", 3},      {"shield", 4},
                                    {"win battle", 5},   {"win line", 6},      {"send gift", 7}, {"open chest", 8},
                                    {"spend energy", 9}, {"collect card", 10}, {"chat", 11},     {"beat boss", 12},
                                    {"join guild", 13},  {"change skin", 14}};

struct QuestProgress {
  Int RunStart = 0, Points = 0;
  std::map<Int, Int> Counts;                                                       // by quest type
  Int Completed = 0, RewardsTaken = 0, MilestonesTaken = 0, GroupRewardTaken = 0;  // bit masks

  SAVED_FIELDS(QuestProgress, RunStart, Points, Counts, Completed, RewardsTaken, MilestonesTaken, GroupRewardTaken)
};

struct QuestState {
  std::map<Int, QuestProgress> Groups;

  SAVED_FIELDS(QuestState, Groups)
};

const Json& QuestEntry(const Game& game, const char* group, Int id) {
  const auto& entries = game.Statics.Entries(group);
  auto found = entries.find(std::to_string(id));
  if (found == entries.end()) throw Refusal("There is no such quest");
  return found->second;
}

// A newcomer group starts when the player joined. Other groups repeat on a schedule shared by all players.
EventRun QuestGroupRun(const Game& game, const Player& me, Int id, const Json& group) {
  Int length = std::max<Int>(1, group.value("d", Int{24})) * 3600;
  if (group.value("is_newb", false)) return {id, me.Joined, me.Joined + length};
  Int start = game.Now() / length * length;
  return {id, start, start + length};
}

template <class Action>
void ForEachGroup(Game& game, Player& me, Action action) {
  for (const auto& [key, group] : game.Statics.Entries("static_questgroups")) {
    EventRun run = QuestGroupRun(game, me, ToNumber(key).value_or(0), group);
    if (run.End > game.Now()) action(run, group, ProgressIn(me.State<QuestState>().Groups, run));
  }
}

Json OwnQuests(Game& game, Player& me) {
  Json quests = Json::object();
  ForEachGroup(game, me, [&](const EventRun& run, const Json&, const QuestProgress& progress) {
    quests[std::to_string(run.Id)] = {{"id", run.Id},
                                      {"v2", ObjectById(progress.Counts)},
                                      {"complete_tkn", progress.Completed},
                                      {"reward_tkn", progress.RewardsTaken},
                                      {"group_reward", progress.GroupRewardTaken},
                                      {"milestone_tkn", progress.MilestonesTaken},
                                      {"pts", progress.Points},
                                      {"e", run.End}};
  });
  return quests;
}

void CountQuestActivity(Game& game, Player& me, std::string_view activity, Int count) {
  auto counted = std::ranges::find(QuestTypes, activity, &QuestType::Activity);
  if (counted == std::end(QuestTypes)) return;
  ForEachGroup(game, me, [&](const EventRun&, const Json& group, QuestProgress& progress) {
    if (me.Level < group.value("reqlvl", Int{0})) return;
    const Json& quests = group["a"];
    // Quests of the same type share one counter.
    Int total = (progress.Counts.contains(counted->Type) ? progress.Counts[counted->Type] : 0) + count;
    for (std::size_t at = 0; at < quests.size(); ++at) {
      const Json& quest = QuestEntry(game, "static_quests", quests[at]);
      if (quest["config"] != counted->Type) continue;
      progress.Counts[counted->Type] = total;
      if (total < quest["req"].get<Int>() || (progress.Completed >> at & 1)) continue;
      progress.Completed |= Int{1} << at;
      game.Push(me.Id, {{"comp_quest", quests[at]}});
    }
  });
}

struct QuestGroup {
  const Json& Group;
  QuestProgress& Progress;
};

QuestGroup RequestedGroup(Call& call, const char* key) {
  Int id = call.Request.Number(key);
  const Json& group = QuestEntry(call.Game, "static_questgroups", id);
  EventRun run = QuestGroupRun(call.Game, call.Me, id, group);
  if (run.End <= call.Game.Now()) throw Refusal("These quests are over");
  return {group, ProgressIn(call.Me.State<QuestState>().Groups, run)};
}

void TakeBit(Int& taken, Int bit) {
  if (taken >> bit & 1) throw Refusal("You have already collected this reward");
  taken |= Int{1} << bit;
}

void CollectQuest(Call& call) {
  auto [group, progress] = RequestedGroup(call, "quests_group_id");
  Int id = call.Request.Number("quest_id");
  auto place = std::ranges::find(group["a"], Json(id)) - group["a"].begin();
  if (place == static_cast<std::ptrdiff_t>(group["a"].size())) throw Refusal("There is no such quest");
  if (!(progress.Completed >> place & 1)) throw Refusal("This quest is not done yet");
  TakeBit(progress.RewardsTaken, place);
  const Json& quest = QuestEntry(call.Game, "static_quests", id);
  progress.Points += quest.value("pts", Int{0});
  GiveReward(call.Game, call.Me, quest.value("reward", Json::object()), call.Answer);
}

void CollectGroup(Call& call) {
  auto [group, progress] = RequestedGroup(call, "quest_group_id");
  if (Int number = call.Request.Number("milestone_no", 0)) {
    const Json& steps = QuestEntry(call.Game, "static_questrewards", group.value("mreward", Int{0}));
    auto step = static_cast<std::size_t>(number - 1);
    if (number < 1 || step >= steps["ths"].size()) throw Refusal("There is no such reward");
    if (progress.Points < steps["ths"][step].get<Int>()) throw Refusal("You need more points");
    TakeBit(progress.MilestonesTaken, number - 1);
    GiveReward(call.Game, call.Me, StepReward(steps["reward"], step), call.Answer);
    return;
  }
  if (!group.contains("reward")) throw Refusal("There is no such reward");
  auto done = std::popcount(static_cast<std::uint64_t>(progress.Completed));
  if (static_cast<std::size_t>(done) < group["a"].size()) throw Refusal("Some quests are not done yet");
  TakeBit(progress.GroupRewardTaken, 0);
  GiveReward(call.Game, call.Me, group["reward"], call.Answer);
}

void GetQuests(Call& call) {
  call.Answer["player_quests"] = OwnQuests(call.Game, call.Me);
}

void AddQuestsAtLogin(Call& call) {
  Json groups = Json::array();
  ForEachGroup(call.Game, call.Me,
               [&](const EventRun& run, const Json&, const QuestProgress&) { groups.push_back(run.View()); });
  call.Answer["season"]["quest_groups"] = groups;
}

const FeatureRegistration QuestsFeature({.Name = "quests",
                                         .Tasks = {{"quests/getquests", GetQuests},
                                                   {"quests/collect", CollectQuest},
                                                   {"quests/collectgroup", CollectGroup}},
                                         .Members = {{"player_quests", OwnQuests}},
                                         .OnLogin = AddQuestsAtLogin,
                                         .OnActivity = CountQuestActivity});

}  // namespace

}  // namespace Server
