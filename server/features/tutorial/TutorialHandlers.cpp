#include <algorithm>

#include "server/features/battle/Rolls.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// The tutorial: three training battles with scripted rolls.

namespace Server {

namespace {

constexpr Int TrainingPartners = 15, EnergyWaitSeconds = 3600;
constexpr const char* TrainingRewardLayout = "TrainingFinished";

struct TutorialState {
  std::optional<Int> ResumeStep;
  Int Version = 1;
  Int TrainingsFinished = 0;
  Int Damage = 0;  // dealt in the current training
  Int LastTraining = 0, LastRoll = 0;

  SAVED_FIELDS(TutorialState, ResumeStep, Version, TrainingsFinished, Damage, LastTraining, LastRoll)
};

struct ScriptedRoll {
  Int Roll;
  const char* Type;
  Int Score;
};
struct Training {
  Int Rolls;
  std::vector<ScriptedRoll> Script;  // all other rolls give experience
};

// The client expects each battle's goal to be reached exactly on the last roll, so scores ignore the multiplier.
const std::vector<Training> DefaultTrainings = {
    {10, {{3, "Attack", 40}, {5, "Attack", 40}, {7, "Attack", 40}, {10, "Attack", 80}}},
    {19,
     {{2, "Attack", 40},
      {4, "Crit", 60},
      {7, "Attack", 40},
      {9, "Shield", 0},
      {10, "Attack", 40},
      {13, "Attack", 40},
      {16, "Attack", 40},
      {19, "Crit", 90}}},
    {36,
     {{2, "Attack", 50},
      {5, "Attack", 50},
      {8, "Gift", 0},
      {12, "Attack", 50},
      {16, "Attack", 50},
      {20, "Attack", 50},
      {24, "Attack", 50},
      {28, "Attack", 50},
      {32, "Attack", 50},
      {36, "Crit", 100}}},
};
const std::vector<Training> Version4Trainings = {
    {10, {{2, "Attack", 20}, {3, "Attack", 50}, {5, "Attack", 50}, {10, "Attack", 130}}},
    {19,
     {{1, "Attack", 60},
      {4, "Crit", 80},
      {9, "Shield", 0},
      {10, "Attack", 60},
      {14, "Attack", 80},
      {16, "Attack", 80},
      {19, "Crit", 190}}},
    {36,
     {{1, "Attack", 60},
      {8, "Gift", 0},
      {10, "Attack", 80},
      {16, "Attack", 100},
      {32, "Attack", 100},
      {35, "Attack", 110},
      {36, "Crit", 200}}},
};

std::vector<Int> Partners(Game& game) {
  std::vector<Int> partners;
  for (const auto& [id, player] : game.World.Players)
    if (player.IsBot() && static_cast<Int>(partners.size()) < TrainingPartners) partners.push_back(id);
  return partners;
}

void GiveTrainingReward(Game& game, Player& me) {
  Int missing = LevelStart(me.Level + 1) - me.Xp;  // each training ends with a level-up
  SendGift(game, me,
           {{"layout", TrainingRewardLayout}, {"type", "Xp"}, {"cnt", missing}, {"type2", "Energy"}, {"cnt2", 20}});
}

void Train(Call& call) {
  if (call.Request.Has("crit_game_result")) {  // in training the client decides the crit minigame, which gives nothing
    call.Answer["crit_game"] = {{"is_win", call.Request.Flag("crit_game_result")}, {"score", 0}, {"xp", 0}};
    return;
  }
  Int number = call.Request.Number("tut_battle_no"), roll = call.Request.Number("dice_move_no");
  Int multiplier = call.Request.Number("multiplier");
  const auto& trainings = call.Request.Number("tutorial_version", 3) == 4 ? Version4Trainings : DefaultTrainings;
  if (number < 1 || number > static_cast<Int>(trainings.size())) throw Refusal("There is no such training");
  const Training& training = trainings[static_cast<std::size_t>(number - 1)];
  if (roll < 1 || roll > training.Rolls) throw Refusal("This training is over");
  // A client that has missed the answer sends the roll again.
  auto& state = call.Me.State<TutorialState>();
  bool isRepeated = state.LastTraining == number && state.LastRoll == roll;
  if (multiplier < 1 || (!isRepeated && call.Me.Energy < multiplier)) throw Refusal("You need more energy");

  auto scripted = std::ranges::find(training.Script, roll, &ScriptedRoll::Roll);
  ScriptedRoll result = scripted == training.Script.end() ? ScriptedRoll{roll, "Xp", 1} : *scripted;
  if (!isRepeated) call.Me.Energy -= multiplier;
  constexpr const char* Others[] = {"Attack", "Shield", "Energy", "Gift"};
  const bool isWin = scripted != training.Script.end();
  Json move = {{"slots", {result.Type, isWin ? result.Type : Others[roll % 4], result.Type}},
               {"type", result.Type},
               {"val", result.Score},
               {"uncap_val", 0}};
  auto partners = Partners(call.Game);
  if (std::string_view(result.Type) == "Crit")
    move["crit_result"] = {
        {"block", 0}, {"pl", partners.empty() ? 0 : partners[0]}, {"sc", result.Score}, {"sh", 0}, {"xp", 1}};
  if (std::string_view(result.Type) == "Gift") {
    std::vector<GiftChoice> choices;
    for (const char* type : {"Energy", "Xp", "Gems"})
      choices.push_back({type, 5, choices.size() < partners.size() ? partners[choices.size()] : 0});
    SetGiftChoices(call, std::move(choices));
  }
  if (!isRepeated && std::string_view(result.Type) == "Shield") ++call.Me.Shields;
  if (!isRepeated && call.Me.Xp + 1 < LevelStart(call.Me.Level + 1)) ++call.Me.Xp;
  state.LastTraining = number;
  state.LastRoll = roll;
  state.Damage = 0;  // after the last roll, the next training comes
  for (const ScriptedRoll& each : training.Script)
    if (each.Roll <= roll && roll < training.Rolls) state.Damage += each.Score;
  if (roll == training.Rolls && state.TrainingsFinished < number) {
    state.TrainingsFinished = number;
    GiveTrainingReward(call.Game, call.Me);
  }
  call.Answer["move"] = std::move(move);
}

// Depending on the script, either the guild or the reward of the last training comes last. Only the client knows the
// length of its script: "return_to_step" is a position in it, but "step_all" counts just the steps that are reported.
bool HasFinishedTutorial(Player& me) {
  auto isTrainingReward = [](const auto& gift) { return gift.second.value("layout", "") == TrainingRewardLayout; };
  return me.Guild != 0 && me.State<TutorialState>().TrainingsFinished == std::ssize(DefaultTrainings) &&
         std::ranges::none_of(GiftsOf(me), isTrainingReward);
}

// Any request may carry the step at which the tutorial resumes. The crit minigame repeats an earlier step, so it is
// ignored.
void RememberStep(Call& call) {
  if (call.Me.InTutorial && HasFinishedTutorial(call.Me)) {
    call.Me.InTutorial = false;
    PushPlayer(call.Game, call.Me);
  }
  if (!call.Request.Has("return_to_step") || call.Request.Has("crit_game_result")) return;
  auto& state = call.Me.State<TutorialState>();
  state.Version = call.Request.Number("tutorial_version", 1);
  state.ResumeStep = call.Request.Number("return_to_step");
}

void WaitForEnergy(Call& call) {
  call.Me.EnergySince = call.Game.Now() + EnergyWaitSeconds - EnergyInterval(call.Me, call.Game.Now());
}

void SkipTutorial(Call& call) {
  call.Me.InTutorial = false;
  call.Answer["forceinit"] = 1;  // the client leaves a running tutorial only by restarting
}

void AddTutorialAtLogin(Call& call) {
  call.Answer["skip_tut"] = call.Game.Options.Developer ? 1 : 0;
  if (const auto& state = call.Me.State<TutorialState>(); state.ResumeStep)
    call.Answer["tutorial"] = {
        {"ret_to_step", *state.ResumeStep}, {"tut_ver", state.Version}, {"tut_dmg", state.Damage}};
  if (!call.Me.InTutorial) return;
  call.Answer["tutorial_players_pids"] = Partners(call.Game);
  for (Int partner : Partners(call.Game)) AddPlayer(call.Game, partner, call.Answer);
}

const FeatureRegistration TutorialFeature({.Name = "tutorial",
                                           .Tasks = {{"battle/tutorial", Train},
                                                     {"battle/tutorialenergy1h", WaitForEnergy},
                                                     {"player/savetutorial", Acknowledge},
                                                     {"player/skiptutorial", SkipTutorial}},
                                           .AfterRequest = RememberStep,
                                           .OnLogin = AddTutorialAtLogin});

}  // namespace

}  // namespace Server
