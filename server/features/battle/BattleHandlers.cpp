/*
 * Takes a player's roll in a battle from the request to the published score, and keeps what
 * follows from a roll for later requests. RollInBattle checks the side and the time, takes the
 * roll, adds its score to the fighter of that line and publishes the fighter. A critical hit also
 * leaves a CritGame in the player's state, which PlayCritGame judges once and may turn into extra
 * score. The other tasks send a chosen gift, show battles to players and observers, or collect
 * energy, and the commands bring about particular rolls and states.
 */
#include <algorithm>
#include <cmath>
#include <utility>

#include "server/features/battle/Battles.h"
#include "server/features/battle/Rolls.h"
#include "server/features/chat/BotChat.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/seasons/Seasons.h"
#include "server/features/tournaments/Tournaments.h"
#include "server/game/Rules.h"

// Rolling on the lines of a battle, and viewing battles.

namespace Server {

namespace {

Int RequestedLine(const Call& call, const Battle& battle, const char* parameter = "line") {
  Int line = call.Request.Number(parameter);
  if (line < 0 || line >= std::ssize(battle.Lines)) throw Refusal("There is no such line");
  return line;
}

Battle& OwnBattle(Call& call) {
  Battle& battle = BattleOf(call.Game, call.Request.Number("battle_id"));
  Int side = SideOf(battle, call.Me.Guild);
  if (side == 0) throw Refusal("Your guild is not in this battle");
  if (HasFoughtForOthers(battle, call.Me, side)) throw Refusal("{{T_FOUGHT_FOR_OTHERS}}");
  return battle;
}

void CheckTime(Game& game, const Battle& battle, Int line) {
  Int now = game.Now();
  if (now < battle.Start) throw Refusal("The battle has not begun");
  if (IsLineOver(battle, line, now)) throw Refusal("{{T_LINE_OVER}}");
  if (now >= PenaltyStart(game, battle, line)) throw Refusal("{{T_PENALTY_WHISTLE}}");
}

// The timing minigame of a critical hit: a cursor sweeps over a bar, and the player must tap while it is in the range.
// Positions are fractions of the bar's period.
struct CritGame {
  // Opponent is 0 if nobody was hit. Score is what the critical hit itself brought, and a win adds
  // half of it.
  Int Battle = 0, Line = 0, Opponent = 0, Score = 0;
  Int StartsAt = 0;  // the time at which the cursor is at Start, Unix nanoseconds
  double Start = 0, RangeFrom = 0, RangeTo = 0;

  SAVED_FIELDS(CritGame, Battle, Line, Opponent, Score, StartsAt, Start, RangeFrom, RangeTo)
};

struct CritGameState {
  // Holds one game at most: another critical hit replaces a game that was not played.
  std::optional<CritGame> Pending;

  SAVED_FIELDS(CritGameState, Pending)
};

struct CritBar {
  bool IsBouncing = true;  // the cursor returns in the second half of the period
  double Seconds = 1.5;    // the period
  double Width = 0.2;      // of the winning range, on screen
};

CritBar CritBarOf(const Game& game) {
  CritBar bar;
  Json setting = game.StaticData.Setting("season_crit_game", {bar.IsBouncing, bar.Seconds, bar.Width});
  return {setting[0], static_cast<float>(setting[1].get<double>()), setting[2]};
}

Json NewCritGame(Call& call, Int battle, Int line, Int opponent, Int score) {
  CritBar bar = CritBarOf(call.Game);
  // A bouncing cursor passes the bar twice in a period, so places on the bar run from 0 to 0.5 and
  // the width is halved.
  double length = bar.IsBouncing ? 0.5 : 1, width = bar.Width * length;
  // The range starts after the first 15% of the bar and ends within it. With the defaults, length
  // is 0.5 and width 0.1, so from lies between 0.075 and 0.075 + (0.425 - 0.1) = 0.4, and the
  // range ends at 0.5 at the latest.
  double from = (0.15 * length) + (0.85 * length - width) * call.Game.Random.Fraction();
  CritGame game{battle, line,        opponent, score, call.Game.NextTimestamp(), call.Game.Random.Fraction(),
                from,   from + width};
  call.Me.State<CritGameState>().Pending = game;
  return {{"nts", game.StartsAt}, {"start", game.Start}, {"range_a", game.RangeFrom}, {"range_b", game.RangeTo}};
}

bool IsCritGameWon(const CritGame& game, const CritBar& bar, Int tap) {
  // With a period of 1.5 s and Start at 0.9, a tap 0.6 s after StartsAt gives 0.4 + 0.9 = 1.3, and
  // dropping the whole periods leaves 0.3.
  double place = static_cast<double>(tap - game.StartsAt) / (bar.Seconds * NanosecondsPerSecond) + game.Start;
  place -= std::floor(place);
  auto isInside = [&](double at) { return at >= game.RangeFrom && at <= game.RangeTo; };
  // On the way back, the cursor at 0.7 is seen where it was at 0.3, so the mirrored place counts
  // too.
  return isInside(place) || (bar.IsBouncing && isInside(1 - place));
}

// The opponent of a critical hit, with a shield or without one if a developer has asked for that.
Player* CritOpponent(Call& call, Battle& battle, Int line, const Fighter& fighter) {
  auto opponent = call.Game.FindPlayer(RandomOpponent(call.Game, battle, line, fighter));
  // Reading the wish also clears it, so it affects one critical hit. If it is unset, the shields
  // stay as they are; true ensures at least one shield, and false removes them all.
  auto isBlocked = std::exchange(call.Me.State<ForcedRollState>().IsCritBlocked, std::nullopt);
  if (opponent && isBlocked) opponent->Shields = *isBlocked ? std::max<Int>(1, opponent->Shields) : 0;
  return opponent;
}

// The level up to which the player's attacks count in the division.
Int CountedLevel(const Call& call, const Battle& battle) {
  const Int highest = call.Game.StaticData.Entry("static_divisionsettings", battle.Division).value("max_lvl", Int{0});
  // A max_lvl of 0 or none means no cap, and tournaments have none.
  return highest > 0 && !battle.IsTournament ? std::min(highest, call.Me.Level) : call.Me.Level;
}

Json MultipliersOf(const Game& game, const Battle& battle) {
  return battle.IsTournament ? TournamentMultipliers(game, battle.Event)
                             : game.StaticData.Setting("roll_multiplier_req_energy_v2", Json());
}

void RollInBattle(Call& call) {
  Battle& battle = OwnBattle(call);
  Int line = RequestedLine(call, battle);
  // This must precede TakeRoll, so that a refused request takes no roll.
  CheckTime(call.Game, battle, line);
  Roll roll = TakeRoll(call, MultipliersOf(call.Game, battle));
  Json changes = Json::object();
  Fighter& fighter = FighterOf(battle, line, call.Me);
  fighter.HasRolled = true;
  bool isAttack = roll.Type == "Attack" || roll.Type == "Crit";
  if (isAttack) {
    const double bonus = AttackBonus(battle, fighter.Side) * BoostOf(call.Game, call.Me, "bon_att");
    // Scales the attack down to the power of the counted level, multiplying first so that the
    // division loses little. With an amount of 1000, powers of 50 and 100 and a bonus of 1.2,
    // counted is 500, the score 600 and whole 1200, which goes out as uncap_val because the cap
    // cost something.
    const Int counted = roll.Amount * AttackPower(CountedLevel(call, battle)) / AttackPower(call.Me.Level);
    const Int whole = std::llround(static_cast<double>(roll.Amount) * bonus);
    roll.Amount = std::llround(static_cast<double>(counted) * bonus);
    if (roll.Amount < whole) roll.Move["uncap_val"] = whole;
  }
  if (roll.Type == "Attack") {
    fighter.Score += roll.Amount;
  } else if (roll.Type == "Crit") {
    auto opponent = CritOpponent(call, battle, line, fighter);
    Crit crit{.Score = roll.Amount};
    // Without an opponent no shield can block, so the full amount goes to the fighter, and 0
    // stands for the victim.
    if (opponent)
      crit = ApplyCrit(call.Game, fighter, *opponent, roll.Amount);
    else
      fighter.Score += roll.Amount;
    Int victim = opponent ? opponent->Id : 0;
    SetCritResult(roll, victim, opponent ? opponent->Shields : 0, crit.Blocked, crit.Score);
    roll.Move["critgame_init"] = NewCritGame(call, battle.Id, line, victim, crit.Score);
    changes["critrel"] = {call.Me.Id, victim};
    AddPlayer(call.Game, victim, call.Answer);
    if (call.Game.Random.Chance(0.5))
      ScheduleBotMessage(call.Game, {Channel::Kind::Guild, call.Me.Guild}, RandomBot(call.Game, call.Me.Guild),
                         Occasion::Praise);
  }
  // The roll is moved away here, so its Move must be complete by now. The fighter is published
  // last, with the final score.
  FinishRoll(call, std::move(roll));
  PublishFighter(call, battle, line, fighter, std::move(changes));
}

void PlayCritGame(Call& call) {
  Int tap = call.Request.Number("ts");
  // Refused before the pending game is taken out, so an invalid time does not cost the player the
  // game.
  if (tap < 0) throw Refusal("Invalid tap time");
  // Taking the game out first means that it can be played once, whether won or lost.
  auto pending = std::exchange(call.Me.State<CritGameState>().Pending, std::nullopt);
  if (!pending) throw Refusal("There is no critical hit to play");
  const CritGame& game = *pending;
  bool won = IsCritGameWon(game, CritBarOf(call.Game), tap);

  Int score = won ? game.Score / 2 : 0, line = game.Line;
  auto battle = call.Game.World.Battles.find(game.Battle);
  // The battle may have ended since the roll, and its absence is tested first because there would
  // be nothing to read then. A late win adds no score but still brings its 10 xp.
  bool late = battle == call.Game.World.Battles.end() || IsLineOver(battle->second, line, call.Game.Now());
  if (won && !late) {
    Fighter& fighter = FighterOf(battle->second, line, call.Me);
    fighter.Score += score;
    PublishFighter(call, battle->second, line, fighter, Json::object());
    ReportActivity(call.Game, call.Me, "attack bonus", score);
  }
  Int xp = won ? 10 : 0;
  GiveReward(call.Game, call.Me, {{"xp", xp}}, call.Answer);
  call.Answer["crit_game"] = {
      {"is_win", won}, {"rel_fighter_id", game.Opponent}, {"score", late ? 0 : score}, {"xp", xp}};
}

void SendChosenGift(Call& call) {
  const auto& choices = call.Me.State<GiftChoiceState>().Choices;
  Int number = call.Request.Number("gift_no");
  if (choices.empty()) throw Refusal("{{SERVER-GIFT-SENT}}");
  if (number < 1 || number > std::ssize(choices)) throw Refusal("There is no such gift");
  // A copy, because the next line empties the list that choices refers to.
  GiftChoice chosen = choices[static_cast<std::size_t>(number - 1)];
  SetGiftChoices(call, {});
  // If the receiver no longer exists, the choice is used up all the same and reported as sent.
  if (auto receiver = call.Game.FindPlayer(chosen.Receiver)) {
    SendGift(call.Game, *receiver,
             {{"layout", "Normal"}, {"sender", call.Me.Id}, {"type", chosen.Type}, {"cnt", chosen.Amount}}, 7);
    ReturnGiftLater(call.Game, call.Me, *receiver);
  }
  ReportActivity(call.Game, call.Me, "send gift");
}

// The player may have left the app before choosing.
void AddGiftChoices(Call& call) {
  const auto& choices = std::as_const(call.Me).State<GiftChoiceState>().Choices;
  if (choices.empty()) return;
  for (const auto& choice : choices) AddPlayer(call.Game, choice.Receiver, call.Answer);
  call.Answer["giftselect"] = GiftChoicesView(choices);
}

void GetBattle(Call& call) {
  Int id = call.Request.Number("battle_id");
  if (!AddAnyBattle(call.Game, id, !call.Request.Flag("lite"), call.Answer)) throw Refusal("{{T_BATTLE_OVER}}");
  if (!call.Request.Flag("add_observer")) return;
  // Reached only if the battle was found, so no observer is entered for one that is over.
  call.Game.Observers[id].insert(call.Me.Id);
  AddOnlinePlayers(call.Game, call.Me, call.Answer);
}

void GetBattles(Call& call) {
  auto ids = call.Request.List("bids");
  if (!call.Request.Has("bids")) {
    ids = BattlesOf(call.Game, call.Me.Guild);
    if (call.Me.Guild != 0) call.Answer["guilds"][std::to_string(call.Me.Guild)] = {{"battles", ids}};
  }
  // Set in advance so that the answer has an object even without battles; ids that AddAnyBattle
  // cannot add are passed over.
  call.Answer["battle_log"] = Json::object();
  for (Int id : ids) AddAnyBattle(call.Game, id, false, call.Answer);
}

void GetLine(Call& call) {
  Battle& battle = BattleOf(call.Game, call.Request.Number("battle_id"));
  Int line = RequestedLine(call, battle, "line_no");
  PlayBattle(call.Game, battle, call.Game.Now());
  Json view = BattleSummary(battle);
  view["fighters"] = {{std::to_string(line), LineView(call.Game, battle, line)}};
  call.Answer["battle_log"][std::to_string(battle.Id)] = std::move(view);
}

void StopObserving(Call& call) {
  call.Game.Observers[call.Request.Number("battle_id")].erase(call.Me.Id);
}

void ClaimSkirmishEnergy(Call& call) {
  if (call.Me.SkirmishEnergy <= 0) throw Refusal("There is no energy to collect");
  call.Me.Energy += std::exchange(call.Me.SkirmishEnergy, 0);
}

void ForceRoll(Call& call, const CommandArguments& arguments) {
  std::string result = arguments.Words.empty() ? "" : arguments.Words[0];
  // Called just to test the name: an empty Type means that it is unknown.
  if (ForcedDiceResult(call.Game.Random, result).Type.empty()) throw Refusal("There is no such result");
  call.Me.State<ForcedRollState>() = {result, std::max<Int>(1, arguments.Number(1, 1)), std::nullopt};
}

void ForceCrit(Call& call, const CommandArguments& arguments) {
  std::string kind = arguments.Words.empty() ? "" : arguments.Words[0];
  if (kind != "hit" && kind != "blocked") throw Refusal("There is no such critical hit");
  call.Me.State<ForcedRollState>() = {"Crit", 1, kind == "blocked"};
}

// Moves the guild's battle in time, so that the penalty window of its current line opens.
void StartPenalty(Call& call, const CommandArguments& arguments) {
  Int now = call.Game.Now();
  for (Int id : BattlesOf(call.Game, call.Me.Guild)) {
    Battle& battle = BattleOf(call.Game, id);
    // Only a running battle qualifies, which also keeps the line computed below from being
    // negative.
    if (now < battle.Start || now >= BattleEnd(battle)) continue;
    Int line = (now - battle.Start) / battle.LineSeconds;
    // Moving Start shifts PenaltyStart along with it. With a penalty at 4000, now at 3000 and an
    // argument of 20, Start goes back by 980, so the window opens at 3020, in 20 seconds.
    battle.Start -= PenaltyStart(call.Game, battle, line) - now - std::max<Int>(0, arguments.Number(0));
    Json head = BattleSummary(battle);
    PushToWatchers(call.Game, battle, head, call.Me.Id);
    call.Answer["battle_log"][std::to_string(id)] = std::move(head);
    return;
  }
  throw Refusal("Your guild has no battle now");
}

void OfferSkirmishEnergy(Call& call, const CommandArguments& arguments) {
  // At least 1, since ClaimSkirmishEnergy refuses an amount of 0.
  call.Me.SkirmishEnergy = std::max<Int>(1, arguments.Number(0, 10));
}

// Both move tasks use RollInBattle; whether tournament rules apply depends on the battle's
// IsTournament, not on the task.
const FeatureRegistration BattleFeature(
    {.Name = "battle",
     .Tasks = {{"battle/move", RollInBattle},
               {"tournament/move", RollInBattle},
               {"battle/critgame", PlayCritGame},
               {"battle/sendgift", SendChosenGift},
               {"battle/getbattle", GetBattle},
               {"battle/getbattlesinfo", GetBattles},
               {"battle/getline", GetLine},
               {"battle/delobserver", StopObserving},
               {"battle/claimskirmishenergy", ClaimSkirmishEnergy}},
     .Commands = {{"forceroll",
                   "Sets the next rolls: Attack, Crit, Energy, Xp, BigXp, Shield, Gift, "
                   "NearMiss or Mixed",
                   {"result", "[count]"},
                   ForceRoll},
                  {"forcecrit", "Makes the next roll a critical hit: hit or blocked", {"kind"}, ForceCrit},
                  {"penalty", "Opens the penalty window of the current line", {"[seconds]"}, StartPenalty},
                  {"skirmishenergy", "Lets you claim skirmish energy", {"[amount]"}, OfferSkirmishEnergy}},
     .OnLogin = AddGiftChoices,
     .OnReturn = AddGiftChoices,
     .OnTick = PlaySeason});

}  // namespace

}  // namespace Server
