#include <algorithm>
#include <cmath>
#include <ranges>

#include <fmt/format.h>

#include "server/features/battle/Battles.h"
#include "server/features/battle/Rolls.h"
#include "server/features/boss/Bosses.h"
#include "server/features/events/Events.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// Boss events: all players attack one boss and are ranked by damage.

namespace Server {

namespace {

constexpr const char* BossGroup = "static_rushevents";
constexpr Int BossBots = 30, BossEnergy = 10;
constexpr Int StreakSeconds = 600, LongestStreak = 20;      // per cent of damage, one for each attack
constexpr Int RushSeconds = 1800, RushBonus = 50;           // the end of an event, with a bonus in per cent
constexpr double FirstAttacksPerDay = 14;                   // expected of a player whose first boss it is
constexpr double WeakestRival = 0.3, StrongestRival = 1.8;  // in relation to the real players

struct BossState {
  EventRun Run;
  Int Battle = 0;
  Int Season = 0;             // its number, which decides about the rewards
  Int PlayedTo = 0;           // the time up to which bot attacks have been simulated
  std::map<Int, Int> Scores;  // by player id

  SAVED_FIELDS(BossState, Run, Battle, Season, PlayedTo, Scores)
};

// The event before the current one.
struct EndedBossState {
  BossState Boss;

  SAVED_FIELDS(EndedBossState, Boss)
};

// The players see the result of a boss for another day. Returns null after that.
const BossState* EndedBoss(const Game& game) {
  const BossState& boss = game.World.State<EndedBossState>().Boss;
  return boss.Battle != 0 && game.Now() < boss.Run.End + SecondsPerDay ? &boss : nullptr;
}

struct BossPlayerState {
  Int StreakBattle = 0, StreakExpiresAt = 0, Streak = 0;
  Int EnergyClaimedInBattle = 0;
  Int AnnouncedBattle = 0, AnnouncedAt = 0;   // the last one that the client was told of
  double AttacksPerDay = FirstAttacksPerDay;  // as the damage to the last bosses suggests

  SAVED_FIELDS(BossPlayerState, StreakBattle, StreakExpiresAt, Streak, EnergyClaimedInBattle, AnnouncedBattle,
               AnnouncedAt, AttacksPerDay)
};

Json ScoreRow(Game& game, Int id, Int score) {
  return FighterView(game, {.Player = id, .Side = 1, .Score = score});
}

void PushBossScore(Game& game, const BossState& boss, Int player, Int score, Int except) {
  Json changes = {
      {"battle_log", {{std::to_string(boss.Battle), {{"fighters", {{"0", {ScoreRow(game, player, score)}}}}}}}}};
  for (Int watcher : game.Observers[boss.Battle])
    if (watcher != except) game.Push(watcher, changes);
}

// What one attack a day adds up to, from the moment when the player learned of the boss.
double DamagePerDailyAttack(const Game& game, const BossState& boss, const Player& player, Int until) {
  constexpr Int HeadStart = SecondsPerDay / 4;  // so that nobody meets a boss that has not been touched
  const auto& own = player.State<BossPlayerState>();
  const Int since = own.AnnouncedBattle == boss.Battle ? own.AnnouncedAt : until;
  const Int length = std::min(until - boss.Run.Start, until - since + HeadStart);
  const Int gold = game.StaticData.Entry(BossGroup, boss.Run.Id).value("gm", Int{1});  // the boss may have been removed
  return static_cast<double>(AttackPower(player.Level) * gold * length) / SecondsPerDay;
}

bool CanFightBosses(const Game& game, const Player& player) {
  return player.Level >= game.StaticData.Setting("rush_required_level", 0).get<Int>();
}

// What the real players of the last days usually reach by that time.
double UsualDamage(const Game& game, const BossState& boss, Int until) {
  double sum = 0;
  Int players = 0;
  for (const auto& [id, player] : game.World.Players) {
    if (player.IsBot() || player.LastSeen < until - 3 * SecondsPerDay || !CanFightBosses(game, player)) continue;
    sum += player.State<BossPlayerState>().AttacksPerDay * DamagePerDailyAttack(game, boss, player, until);
    ++players;
  }
  return players == 0 ? 0 : sum / static_cast<double>(players);
}

// Lets the bots attack that are furthest behind. Some are weaker than the real players and some are stronger, so that
// it depends on the players which place they reach.
void LetBotsAttack(Game& game, BossState& boss, Int until, Int most) {
  const double usual = UsualDamage(game, boss, until);
  struct Rival {
    Int Id = 0;
    Int Attacks = 0;  // that are missing
  };
  std::vector<Rival> rivals;
  for (const auto& [id, score] : boss.Scores) {
    const Player* bot = game.FindPlayer(id);
    if (!bot || !bot->IsBot()) continue;
    const double strength =
        WeakestRival + (StrongestRival - WeakestRival) * static_cast<double>(rivals.size()) / BossBots;
    const double missing = strength * usual - static_cast<double>(score);
    rivals.push_back({id, static_cast<Int>(missing / static_cast<double>(AttackPower(bot->Level)))});
  }
  std::ranges::sort(rivals, std::greater(), &Rival::Attacks);
  Int time = until;
  for (const auto& [id, attacks] : rivals | std::views::take(most)) {
    if (attacks <= 0) break;
    MarkBotSeen(game, id, time);
    time -= 60;  // one attacks every minute
    const Int score = boss.Scores[id] += attacks * AttackPower(game.PlayerOf(id).Level);
    PushBossScore(game, boss, id, score, 0);
  }
}

// Simulates the bots' attacks until a moment.
void PlayBoss(Game& game, BossState& boss, Int until) {
  const Int pause = std::max<Int>(1, static_cast<Int>(60 / game.Options.Speed));
  const Int strikes = (until - boss.PlayedTo) / pause;
  if (strikes <= 0) return;
  boss.PlayedTo += strikes * pause;
  LetBotsAttack(game, boss, boss.PlayedTo, strikes);
}

// Remembers how much the real players have attacked.
void LearnFrom(Game& game, const BossState& boss) {
  for (auto [id, score] : boss.Scores) {
    Player* player = game.FindPlayer(id);
    if (!player || player->IsBot() || score == 0) continue;
    double& usual = player->State<BossPlayerState>().AttacksPerDay;
    usual = (usual + static_cast<double>(score) / DamagePerDailyAttack(game, boss, *player, boss.Run.End)) / 2;
  }
}

// Seasons without rewards of their own use those of season 0.
Json BossReward(const Game& game, Int season, std::size_t place) {
  const auto rowOf = [&](Int number) -> const Json& {
    return game.StaticData.Entry("static_rusheventrewards", fmt::format("{}_{}", number, place));
  };
  return (rowOf(season).empty() ? rowOf(0) : rowOf(season)).value("reward", Json());
}

// Sends the ranking rewards after the event has ended.
void SendBossRewards(Game& game, const BossState& boss) {
  std::vector<std::pair<Int, Int>> places;
  for (auto [id, score] : boss.Scores) places.emplace_back(score, id);
  std::ranges::sort(places, std::greater());
  for (std::size_t at = 0; at < places.size(); ++at) {
    Player* player = game.FindPlayer(places[at].second);
    if (!player || player->IsBot() || places[at].first == 0) continue;
    const Json reward = BossReward(game, boss.Season, at + 1);
    if (reward.is_null()) continue;
    Json gift = GiftFrom(reward);
    gift.update({{"layout", "EBattle"}, {"seid", boss.Run.Id}, {"rank", at + 1}, {"r1", places[at].first}});
    SendGift(game, *player, std::move(gift));
  }
}

// Returns null if no boss event is running. Ends the previous event first if a new one has begun.
BossState* CurrentBoss(Game& game) {
  EventRun run = RunningEvent(game, BossGroup);
  if (run.Id == 0) return nullptr;
  auto& boss = game.World.State<BossState>();
  if (boss.Run.Start != run.Start) {
    const Int end = std::min(boss.Run.End, game.Now());  // early if a new version of the calendar has moved the events
    if (!boss.Scores.empty()) PlayBoss(game, boss, end);
    LearnFrom(game, boss);
    boss.Run.End = end;
    SendBossRewards(game, boss);
    game.World.State<EndedBossState>().Boss = std::move(boss);
    boss = {.Battle = game.NewId(), .PlayedTo = run.Start};
    Random random(static_cast<std::uint64_t>(run.Start), "boss");
    for (Int left = BossBots; left > 0; --left)
      boss.Scores[random.Between(FirstPlayer, FirstPlayer + std::ssize(game.World.Players) / 2)] = 0;
  }
  boss.Run = run;
  boss.Season = game.World.Season.Number;
  return &boss;
}

// Returns null if there is no such boss, or none any more.
const BossState* FindBoss(Game& game, Int battle) {
  for (const BossState* boss : std::initializer_list<const BossState*>{CurrentBoss(game), EndedBoss(game)})
    if (boss && boss->Battle == battle) return boss;
  return nullptr;
}

Json BossBattleView(Game& game, Int id) {
  const BossState* boss = FindBoss(game, id);
  if (!boss) return {};
  Json fighters = Json::array();
  for (auto [player, score] : boss->Scores) fighters.push_back(ScoreRow(game, player, score));
  return {{"typ", "rushevent"},
          {"eid", boss->Run.Id},
          {"livets", boss->Run.Start},
          {"endts", boss->Run.End},
          {"linesec", boss->Run.End - boss->Run.Start},
          {"linescnt", 1},
          {"finline", 0},
          {"fighters", {{"0", fighters}}}};
}

// Returns the bonus for attacks in quick succession, in per cent.
Int ExtendStreak(Call& call, const BossState& boss) {
  auto& state = call.Me.State<BossPlayerState>();
  Int now = call.Game.Now();
  bool continues = state.StreakBattle == boss.Battle && state.StreakExpiresAt > now;
  state.Streak = continues ? std::min(LongestStreak, state.Streak + 1) : 1;
  state.StreakBattle = boss.Battle;
  state.StreakExpiresAt = now + StreakSeconds;
  return state.Streak;
}

Json OwnStreak(Game&, Player& me) {
  const auto& state = me.State<BossPlayerState>();
  if (state.StreakBattle == 0) return Json::object();
  return {{std::to_string(state.StreakBattle), {{"multiplier", state.Streak}, {"expts", state.StreakExpiresAt}}}};
}

// Every fourth critical hit, unless a developer has decided.
bool IsBlockedByBoss(Call& call) {
  auto decided = std::exchange(call.Me.State<ForcedRollState>().IsCritBlocked, std::nullopt);
  return decided.value_or(call.Game.Random.Between(1, 4) == 1);
}

void RollAgainstBoss(Call& call) {
  auto boss = CurrentBoss(call.Game);
  if (!boss || call.Request.Number("battle_id") != boss->Battle) throw Refusal("{{T_BATTLE_OVER}}");
  Roll roll = TakeRoll(call, call.Game.StaticData.Setting("roll_mul_req_energy_rush", Json()));
  const Json& event = call.Game.StaticData.Entries(BossGroup).at(std::to_string(boss->Run.Id));
  bool isCrit = roll.Type == "Crit", isBlocked = isCrit && IsBlockedByBoss(call);
  Int damage = 0;
  if (roll.Type == "Attack" || isCrit) {
    Int gold = event.value(isCrit && !isBlocked ? "gcm" : "gm", Int{1});
    const Int rush = call.Game.Now() >= boss->Run.End - RushSeconds ? RushBonus : 0;
    const Int usual = roll.Amount * gold * (100 + ExtendStreak(call, *boss) + rush) / 100;
    damage = std::llround(static_cast<double>(usual) * BoostOf(call.Game, call.Me, "bon_att"));
    roll.Amount = damage;
  }
  if (isCrit) SetCritResult(roll, 0, 0, isBlocked, damage);
  Int score = boss->Scores[call.Me.Id] += damage;
  FinishRoll(call, std::move(roll));
  if (damage > 0) ReportActivity(call.Game, call.Me, "attack boss");
  call.Answer["battle_log"][std::to_string(boss->Battle)] = {
      {"fighters", {{"0", {ScoreRow(call.Game, call.Me.Id, score)}}}}};
  PushBossScore(call.Game, *boss, call.Me.Id, score, call.Me.Id);
}

void GetBossPlayers(Call& call) {
  Int battle = call.Request.Number("rush_event_id");
  const BossState* boss = FindBoss(call.Game, battle);
  if (!boss) throw Refusal("{{T_BATTLE_OVER}}");
  call.Game.Observers[battle].insert(call.Me.Id);
  Json& fighters = call.Answer["battle_log"][std::to_string(battle)]["fighters"]["0"];
  for (auto [player, score] : boss->Scores) {
    AddPlayerWithGuild(call.Game, player, call.Answer);
    fighters.push_back(ScoreRow(call.Game, player, score));  // their names may have changed
  }
}

// Free energy can be claimed once per boss.
Json OwnBossEnergy(Game& game, Player& me) {
  auto boss = CurrentBoss(game);
  bool open = boss && me.State<BossPlayerState>().EnergyClaimedInBattle != boss->Battle;
  return {{"en_be", open ? BossEnergy : 0}};
}

void ClaimBossEnergy(Call& call) {
  Int energy = OwnBossEnergy(call.Game, call.Me)["en_be"];
  if (energy == 0) throw Refusal("There is no energy to collect");
  call.Me.Energy += energy;
  call.Me.State<BossPlayerState>().EnergyClaimedInBattle = CurrentBoss(call.Game)->Battle;
}

void AnnounceBoss(Game& game, Player& player, Json& answer) {
  answer["rush_events"] = Json::array();
  auto boss = CurrentBoss(game);
  if (!boss || !CanFightBosses(game, player)) return;
  auto& state = player.State<BossPlayerState>();
  if (std::exchange(state.AnnouncedBattle, boss->Battle) != boss->Battle) {
    state.AnnouncedAt = game.Now();
    LetBotsAttack(game, *boss, game.Now(), BossBots);
  }
  EventRun next = NextEvent(game, BossGroup, boss->Run);
  answer["rush_events"] = {{{"id", boss->Run.Id}, {"start_ts", boss->Run.Start}},
                           {{"id", next.Id}, {"start_ts", next.Start}}};
  AddAnyBattle(game, boss->Battle, true, answer);
}

void AddBossAtLogin(Call& call) {
  call.Answer["setup"]["skirmishbon"] = 1 + RushBonus / 100.0;
  AnnounceBoss(call.Game, call.Me, call.Answer);
  const BossState* ended = EndedBoss(call.Game);
  if (ended && CanFightBosses(call.Game, call.Me)) AddAnyBattle(call.Game, ended->Battle, true, call.Answer);
}

// Tells players who are online of a new boss, and of the first one when they have reached the level for it.
void AnnounceToOnlinePlayers(Game& game, const BossState& boss) {
  for (Int id : game.OnlinePlayers()) {
    Player* player = game.FindPlayer(id);
    if (!player || !CanFightBosses(game, *player)) continue;
    if (player->State<BossPlayerState>().AnnouncedBattle == boss.Battle) continue;
    Json changes = Json::object();
    AnnounceBoss(game, *player, changes);
    game.PushWithTime(id, std::move(changes));
  }
}

void TickBoss(Game& game) {
  auto boss = CurrentBoss(game);
  if (!boss) return;
  PlayBoss(game, *boss, game.Now());
  AnnounceToOnlinePlayers(game, *boss);
}

const FeatureRegistration BossFeature({.Name = "boss",
                                       .Tasks = {{"rushevent/move", RollAgainstBoss},
                                                 {"rushevent/claimenergy", ClaimBossEnergy},
                                                 {"rushevent/getplayers", GetBossPlayers}},
                                       .Members = {{"player", OwnBossEnergy}, {"rush_event_streak", OwnStreak}},
                                       .FindBattle = BossBattleView,
                                       .OnLogin = AddBossAtLogin,
                                       .OnTick = TickBoss});

}  // namespace

std::vector<Int> PlayersAgainstBoss(Game& game, Int battle) {
  for (const BossState* boss : {&game.World.State<BossState>(), &game.World.State<EndedBossState>().Boss}) {
    if (boss->Battle != battle) continue;
    const auto players = boss->Scores | std::views::keys;
    return {players.begin(), players.end()};
  }
  return {};
}

Json BossLadder(Game& game, bool ofGuilds) {
  std::map<Int, Int> scores;
  if (const BossState* boss = CurrentBoss(game)) {
    for (auto [id, score] : boss->Scores) {
      const Player* player = game.FindPlayer(id);
      Int entry = player && ofGuilds ? player->Guild : id;
      if (player && entry != 0 && score > 0) scores[entry] += score;
    }
  }
  std::vector<std::pair<Int, Int>> ladder;
  for (auto [id, score] : scores) ladder.emplace_back(score, id);
  std::ranges::sort(ladder, std::greater());
  return ladder;
}

}  // namespace Server
