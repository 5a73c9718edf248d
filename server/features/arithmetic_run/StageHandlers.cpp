/*
 * Carries a player through a timed series of stages, with everything kept in that player's
 * RunStagesState. The activity hook adds spent energy, StartRunStage compares the unlocked stages
 * with the completed ones and sets IsPlaying, and EndRunStage clears it, moves Completed on and
 * sends the gift. The two tasks and the member view get the state from CurrentRunStages, which
 * first replaces a series that has run out. While ResetAt is 0, no energy is counted and no stage
 * can start.
 */
#include <algorithm>

#include "server/base/Text.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/Rules.h"

// The stages of the running game. A series starts only with the command "runstages". Spent energy unlocks its stages,
// and each one that is won brings a gift.

namespace Server {

namespace {

constexpr Int RunSeriesDays = 7;

struct RunStagesState {
  Int ResetAt = 0;  // 0: there is no series
  Int UsedEnergy = 0, Completed = 0;
  bool IsPlaying = false;

  SAVED_FIELDS(RunStagesState, ResetAt, UsedEnergy, Completed, IsPlaying)
};

// The key of each stage's reward, in the order of the stages.
std::vector<Int> RunRewards(const Game& game) {
  // The map sorts the rewards by their stage number "s", whatever the order of the entries; if two
  // share a number, the later one wins.
  std::map<Int, Int> byStage;
  for (const auto& [key, reward] : game.StaticData.Entries("static_arithmeticrunsrewards"))
    byStage[reward.value("s", Int{0})] = ToNumber(key).value_or(0);
  std::vector<Int> keys;
  for (const auto& [stage, key] : byStage) keys.push_back(key);
  return keys;
}

// The client reads the thresholds from a JSON-encoded text.
Int UnlockedRunStages(const Game& game, const RunStagesState& stages) {
  Json thresholds = game.StaticData.Setting("run_stages_energy", Json::array());
  if (thresholds.is_string()) thresholds = Json::parse(thresholds.get<std::string>());
  // The index of the first threshold not yet reached is the number of unlocked stages, so the
  // thresholds must ascend. With 10, 30 and 60 and a used energy of 30, the first one above 30 is
  // at index 2: two stages are open.
  return std::ranges::find_if(thresholds, [&](const Json& energy) { return stages.UsedEnergy < energy.get<Int>(); }) -
         thresholds.begin();
}

RunStagesState& CurrentRunStages(Game& game, Player& me) {
  auto& stages = me.State<RunStagesState>();
  // The new series lasts seven days from now, not from the old reset, and the fields left out go
  // back to zero, so a stage begun before the reset cannot be ended after it.
  if (stages.ResetAt != 0 && stages.ResetAt <= game.Now())
    stages = {.ResetAt = game.Now() + RunSeriesDays * SecondsPerDay};
  return stages;
}

Json OwnRunStages(Game& game, Player& me) {
  const auto& stages = CurrentRunStages(game, me);
  if (stages.ResetAt == 0) return Json::object();
  return {
      {"en", stages.UsedEnergy}, {"f_reset", stages.ResetAt}, {"s", stages.Completed}, {"rewards", RunRewards(game)}};
}

void StartRunStage(Call& call) {
  auto& stages = CurrentRunStages(call.Game, call.Me);
  if (stages.ResetAt == 0) throw Refusal("There are no stages at the moment");
  if (stages.Completed >= UnlockedRunStages(call.Game, stages)) throw Refusal("Use more energy to unlock this stage");
  stages.IsPlaying = true;
}

void EndRunStage(Call& call) {
  auto& stages = CurrentRunStages(call.Game, call.Me);
  if (!stages.IsPlaying) throw Refusal("You are not playing a stage");
  const auto rewards = RunRewards(call.Game);
  const auto index = static_cast<std::size_t>(stages.Completed);
  stages.IsPlaying = false;
  ++stages.Completed;
  // A stage beyond the last reward still counts as completed, but brings no gift.
  if (index >= rewards.size()) return;
  const auto& row = call.Game.StaticData.Entries("static_arithmeticrunsrewards").at(std::to_string(rewards[index]));
  Json gift = GiftFrom(row.value("reward", Json::object()));
  gift["layout"] = "ArithmeticRun";
  SendGift(call.Game, call.Me, std::move(gift));
}

void CountUsedEnergy(Game&, Player& player, std::string_view activity, Int count, Int) {
  if (activity != "spend energy" || player.IsBot()) return;
  auto& stages = player.State<RunStagesState>();
  if (stages.ResetAt != 0) stages.UsedEnergy += count;
}

void StartRunSeries(Call& call, const CommandArguments& arguments) {
  call.Me.State<RunStagesState>() = {.ResetAt = call.Game.Now() + RunSeriesDays * SecondsPerDay,
                                     .UsedEnergy = std::max<Int>(0, arguments.Number(0))};
}

const FeatureRegistration RunStagesFeature(
    {.Name = "run stages",
     .Tasks = {{"player/arithmeticrunstart", StartRunStage}, {"player/arithmeticrunend", EndRunStage}},
     .Members = {{"player_arithmetic_run", OwnRunStages}},
     .Commands = {{"runstages", "starts a new series of run stages", {"[used energy]"}, StartRunSeries}},
     .OnActivity = CountUsedEnergy});

}  // namespace

}  // namespace Server
