#include <algorithm>
#include <cmath>

#include "server/features/battle/Battles.h"
#include "server/features/battle/Rolls.h"
#include "server/features/chat/BotChat.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"

// Rolling on the lines of a battle, and viewing battles.

namespace Server {

namespace {

Int RequestedLine(const Call& call) {
  Int line = call.Request.Number("line");
  if (line < 0 || line >= LineCount) throw Refusal("There is no such line");
  return line;
}

Battle& OwnBattle(Call& call) {
  Battle& battle = BattleOf(call.Game, call.Request.Number("battle_id"));
  if (SideOf(battle, call.Me.Guild) == 0) throw Refusal("Your guild is not in this battle");
  return battle;
}

void CheckTime(Game& game, const Battle& battle, Int line) {
  Int now = game.Now();
  if (now < battle.Start) throw Refusal("The battle has not begun");
  if (IsLineOver(battle, line, now)) throw Refusal("This line is over");
  Int penalty = game.Statics.Setting("penalty_seconds_before_end", 0);
  bool running = now >= LineStart(battle, line);
  if (running && now >= LineStart(battle, line + 1) - penalty) throw Refusal("The penalty shot is in progress");
}

// The timing minigame of a critical hit: a marker sweeps over a bar, and the player must tap while it is in the range.
struct CritGame {
  Int Battle = 0, Line = 0, Opponent = 0, Score = 0;
  Int StartsAt = 0;  // Unix nanoseconds
  double RangeFrom = 0, RangeTo = 0;

  SAVED_FIELDS(CritGame, Battle, Line, Opponent, Score, StartsAt, RangeFrom, RangeTo)
};

struct CritGameState {
  std::optional<CritGame> Pending;

  SAVED_FIELDS(CritGameState, Pending)
};

Json NewCritGame(Call& call, Int battle, Int line, Int opponent, Int score) {
  double from = 0.1 + 0.6 * call.Game.Random.Fraction();
  CritGame game{battle, line, opponent, score, call.Game.Stamp() + 2 * NanosecondsPerSecond, from, from + 0.2};
  call.Me.State<CritGameState>().Pending = game;
  return {{"nts", game.StartsAt}, {"start", 0.0}, {"range_a", game.RangeFrom}, {"range_b", game.RangeTo}};
}

void RollInBattle(Call& call) {
  Battle& battle = OwnBattle(call);
  Int line = RequestedLine(call);
  CheckTime(call.Game, battle, line);
  Roll roll = TakeRoll(call);
  Json changes = Json::object();
  Fighter& fighter = FighterOf(battle, line, call.Me);
  if (roll.Type == "Attack") {
    fighter.Score += roll.Amount;
  } else if (roll.Type == "Crit") {
    Crit crit = ApplyCrit(call.Game, battle, line, fighter, roll.Amount);
    auto opponent = call.Game.FindPlayer(crit.Opponent);
    SetCritResult(roll, crit.Opponent, opponent ? opponent->Shields : 0, crit.Blocked, crit.Score);
    roll.Move["critgame_init"] = NewCritGame(call, battle.Id, line, crit.Opponent, crit.Score);
    changes["critrel"] = {call.Me.Id, crit.Opponent};
    AddPlayer(call.Game, crit.Opponent, call.Answer);
    if (call.Game.Random.Chance(0.5))
      ScheduleBotMessage(call.Game, {Channel::Kind::Guild, call.Me.Guild}, RandomBot(call.Game, call.Me.Guild),
                         Occasion::Praise);
  }
  FinishRoll(call, std::move(roll));
  PublishFighter(call, battle, line, fighter, std::move(changes));
}

void PlayCritGame(Call& call) {
  Int tap = call.Request.Number("ts");
  if (tap < 0) throw Refusal("Invalid tap time");
  auto pending = std::exchange(call.Me.State<CritGameState>().Pending, std::nullopt);
  if (!pending) throw Refusal("There is no critical hit to play");
  const CritGame& game = *pending;
  Json setting = call.Game.Statics.Setting("season_crit_game", {true, 1.5, 0.2});
  double seconds = static_cast<double>(tap - game.StartsAt) / NanosecondsPerSecond;
  double place = seconds / setting[1].get<double>();
  place -= std::floor(place);
  auto inside = [&](double at) { return at >= game.RangeFrom && at <= game.RangeTo; };
  bool won = inside(place) || (setting[0].get<bool>() && inside(1 - place));

  Int score = won ? game.Score / 2 : 0, line = game.Line;
  auto battle = call.Game.World.Battles.find(game.Battle);
  bool late = battle == call.Game.World.Battles.end() || IsLineOver(battle->second, line, call.Game.Now());
  if (won && !late) {
    Fighter& fighter = FighterOf(battle->second, line, call.Me);
    fighter.Score += score;
    PublishFighter(call, battle->second, line, fighter, Json::object());
  }
  Int xp = won ? 10 : 0;
  GiveReward(call.Game, call.Me, {{"xp", xp}}, call.Answer);
  call.Answer["crit_game"] = {
      {"is_win", won}, {"rel_fighter_id", game.Opponent}, {"score", late ? 0 : score}, {"xp", xp}};
}

void SendChosenGift(Call& call) {
  const auto& choices = call.Me.State<GiftChoiceState>().Choices;
  Int number = call.Request.Number("gift_no");
  if (choices.empty()) throw Refusal("There is no gift to send");
  if (number < 1 || number > std::ssize(choices)) throw Refusal("There is no such gift");
  GiftChoice chosen = choices[static_cast<std::size_t>(number - 1)];
  SetGiftChoices(call, {});
  if (auto receiver = call.Game.FindPlayer(chosen.Receiver))
    SendGift(call.Game, *receiver,
             {{"layout", "Normal"}, {"sender", call.Me.Id}, {"type", chosen.Type}, {"cnt", chosen.Amount}}, 7);
  ReportActivity(call.Game, call.Me, "send gift");
}

void GetBattle(Call& call) {
  Int id = call.Request.Number("battle_id");
  if (!AddAnyBattle(call.Game, id, !call.Request.Flag("lite"), call.Answer)) throw Refusal("There is no such battle");
  if (call.Request.Flag("add_observer")) call.Game.Observers[id].insert(call.Me.Id);
}

void GetBattles(Call& call) {
  auto ids = call.Request.List("bids");
  if (!call.Request.Has("bids")) {
    ids = BattlesOf(call.Game, call.Me.Guild);
    if (call.Me.Guild != 0) call.Answer["guilds"][std::to_string(call.Me.Guild)] = {{"battles", ids}};
  }
  call.Answer["battle_log"] = Json::object();
  for (Int id : ids) AddAnyBattle(call.Game, id, false, call.Answer);
}

void GetLine(Call& call) {
  Battle& battle = BattleOf(call.Game, call.Request.Number("battle_id"));
  Int line = call.Request.Number("line_no");
  if (line < 0 || line >= LineCount) throw Refusal("There is no such line");
  PlayBattle(call.Game, battle, call.Game.Now());
  Json view = BattleHead(battle);
  view["fighters"] = {{std::to_string(line), LineOf(call.Game, battle, line)}};
  call.Answer["battle_log"][std::to_string(battle.Id)] = std::move(view);
}

void StopObserving(Call& call) {
  call.Game.Observers[call.Request.Number("battle_id")].erase(call.Me.Id);
}

void ClaimSkirmishEnergy(Call& call) {
  if (call.Me.SkirmishEnergy <= 0) throw Refusal("There is no energy to collect");
  call.Me.Energy += std::exchange(call.Me.SkirmishEnergy, 0);
}

const FeatureRegistration BattleFeature({.Name = "battle",
                                         .Tasks = {{"battle/move", RollInBattle},
                                                   {"tournament/move", RollInBattle},
                                                   {"battle/critgame", PlayCritGame},
                                                   {"battle/sendgift", SendChosenGift},
                                                   {"battle/getbattle", GetBattle},
                                                   {"battle/getbattlesinfo", GetBattles},
                                                   {"battle/getline", GetLine},
                                                   {"battle/delobserver", StopObserving},
                                                   {"battle/claimskirmishenergy", ClaimSkirmishEnergy}},
                                         .OnTick = PlaySeason});

}  // namespace

}  // namespace Server
