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
  Int Amount;  // points, except for shields
};
struct Training {
  Int Rolls;
  std::vector<ScriptedRoll> Script;
  std::vector<const char*> Others;  // the results of the other rolls, in turn
};

// The client expects each battle's goal to be reached exactly on the last roll, so scores ignore the multiplier. Its
// tips explain the first stars, swords, critical hit, shields and gift, so these come at fixed rolls. A near miss or
// two make the next big roll more welcome. The rolls leave a part of each level to the reward, which completes it: the
// longer the training, the larger the part.
const std::vector<Training> DefaultTrainings = {
    {10,
     {{3, "Attack", 30}, {5, "Attack", 30}, {7, "Attack", 30}, {9, "Attack", 30}, {10, "Attack", 80}},
     {"Xp", "NearMiss", "Energy", "NearMiss", "BigXp"}},
    {19,
     {{2, "Attack", 40},
      {4, "Crit", 75},
      {7, "Attack", 40},
      {9, "Shield", 1},
      {10, "Attack", 40},
      {13, "Attack", 40},
      {16, "Attack", 40},
      {19, "Crit", 75}},
     {"Mixed", "NearMiss", "Energy", "NearMiss", "BigXp", "Xp", "NearMiss", "Shield", "Energy", "Mixed", "NearMiss"}},
    {36,
     {{2, "Attack", 50},
      {5, "Attack", 50},
      {8, "Gift", 0},
      {12, "Attack", 50},
      {16, "Attack", 50},
      {20, "Attack", 50},
      {24, "Crit", 100},
      {32, "Attack", 50},
      {36, "Crit", 100}},
     {"Energy", "NearMiss", "Mixed", "NearMiss", "Shield", "Mixed", "NearMiss", "Energy", "Mixed", "NearMiss"}},
};
const std::vector<Training> Version4Trainings = {
    {10,
     {{2, "Attack", 20}, {3, "Attack", 50}, {5, "Attack", 50}, {10, "Attack", 130}},
     {"Xp", "NearMiss", "Energy", "Mixed", "BigXp", "NearMiss"}},
    {19,
     {{1, "Attack", 60},
      {4, "Crit", 80},
      {9, "Shield", 1},
      {10, "Attack", 60},
      {14, "Attack", 80},
      {16, "Attack", 80},
      {19, "Crit", 190}},
     {"NearMiss", "Energy", "BigXp", "NearMiss", "Mixed", "Xp", "NearMiss", "Energy", "Shield", "BigXp"}},
    {36,
     {{1, "Attack", 60},
      {8, "Gift", 0},
      {10, "Attack", 80},
      {16, "Attack", 100},
      {32, "Attack", 100},
      {35, "Attack", 110},
      {36, "Crit", 200}},
     {"Energy", "NearMiss", "Mixed", "NearMiss", "Shield", "Mixed", "NearMiss", "Energy", "Mixed", "NearMiss"}},
};

struct TrainingResult {
  DiceResult Dice;
  Int Amount = 0;
};

// What a roll that is not in the script brings.
TrainingResult UnscriptedResult(const Training& training, Int roll) {
  const auto scripted = std::ranges::count_if(training.Script, [&](const auto& one) { return one.Roll < roll; });
  const auto turn = static_cast<std::size_t>(roll - 1 - scripted) % training.Others.size();
  Random random(static_cast<std::uint64_t>(roll), "training");
  DiceResult dice = ForcedDiceResult(random, training.Others[turn]);
  constexpr Int Energy = 5;
  const Int amount = dice.Type == "Energy" ? Energy : dice.Type == "Shield" ? 1 : CoinValue(dice);
  return {std::move(dice), amount};
}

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
  auto& state = call.Me.State<TutorialState>();
  // Another device has finished the tutorial.
  if (!call.Me.InTutorial && state.TrainingsFinished == std::ssize(trainings)) call.Answer["forceinit"] = 1;
  // A client that has missed the answer sends the roll again.
  bool isRepeated = state.LastTraining == number && state.LastRoll == roll;
  if (multiplier < 1 || (!isRepeated && call.Me.Energy < multiplier)) throw Refusal("You need more energy");

  auto scripted = std::ranges::find(training.Script, roll, &ScriptedRoll::Roll);
  const bool isScripted = scripted != training.Script.end();
  const TrainingResult result =
      isScripted ? TrainingResult{ForcedDiceResult(call.Game.Random, scripted->Type), scripted->Amount}
                 : UnscriptedResult(training, roll);
  const std::string& type = result.Dice.Type;
  if (!isRepeated) call.Me.Energy -= multiplier;
  Json move = {{"slots", result.Dice.Slots}, {"type", type}, {"val", result.Amount}, {"uncap_val", 0}};
  auto partners = Partners(call.Game);
  if (type == "Crit")
    move["crit_result"] = {
        {"block", 0}, {"pl", partners.empty() ? 0 : partners[0]}, {"sc", result.Amount}, {"sh", 0}, {"xp", 1}};
  if (type == "Gift") {
    std::vector<GiftChoice> choices;
    for (const char* type : {"Energy", "Xp", "Gems"})
      choices.push_back({type, 5, choices.size() < partners.size() ? partners[choices.size()] : 0});
    call.Answer["giftselect"] = GiftChoicesView(choices);  // not stored, as nobody receives this gift
  }
  if (!isRepeated) {
    if (type == "Shield") ++call.Me.Shields;
    if (type == "Energy") call.Me.Energy += result.Amount;
    const Int xp = type == "Xp" || type == "BigXp" ? result.Amount : 1;
    call.Me.Xp = std::max(call.Me.Xp, std::min(call.Me.Xp + xp, LevelStart(call.Me.Level + 1) - 1));
  }
  state.LastTraining = number;
  state.LastRoll = roll;
  state.Damage = 0;  // after the last roll, the next training comes
  for (const ScriptedRoll& each : training.Script)
    if (each.Roll <= roll && roll < training.Rolls && each.Type != std::string_view("Shield"))
      state.Damage += each.Amount;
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

// The settings choose one of three scripts. A client whose saved step belongs to another one ends the tutorial.
bool HasOtherScript(const Game& game, const TutorialState& state) {
  constexpr Int Default = 3, WithMiniGames = 4, WithoutGuild = 5;
  const Json withoutGuild = game.StaticData.Setting("tutorial_without_guild_enabled", nullptr);
  if (!state.ResumeStep || !withoutGuild.is_boolean()) return false;
  const bool withMiniGames = game.StaticData.Setting("new_vuderi_tutorial", false) == true;
  return state.Version != (withoutGuild == true ? WithoutGuild : withMiniGames ? WithMiniGames : Default);
}

void AddTutorialAtLogin(Call& call) {
  call.Answer["skip_tut"] = call.Game.Options.Developer ? 1 : 0;
  if (const auto& state = call.Me.State<TutorialState>(); state.ResumeStep)
    call.Answer["tutorial"] = {
        {"ret_to_step", *state.ResumeStep}, {"tut_ver", state.Version}, {"tut_dmg", state.Damage}};
  if (HasOtherScript(call.Game, call.Me.State<TutorialState>())) call.Me.InTutorial = false;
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
