#include <algorithm>

#include "server/features/battle/Rolls.h"
#include "server/features/events/Events.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// Boss events: all players attack one boss and are ranked by damage.

namespace Server {

namespace {

constexpr const char* BossGroup = "static_rushevents";
constexpr Int BossBots = 30, StreakSeconds = 60, BossEnergy = 10;

struct Boss {
  EventRun Run;
  Json& Notes;  // "battle": its id, "scores": by player

  Int Battle() const { return Notes["battle"]; }
};

Json ScoreRow(const Game& game, Int id, Int score) {
  auto player = game.World.Players.find(id);
  return {{"id", id}, {"nm", player == game.World.Players.end() ? "" : player->second.Name}, {"sc", score}, {"tm", 1}};
}

// Sends the ranking rewards after the event has ended.
void SendBossRewards(Game& game, const Boss& boss) {
  std::vector<std::pair<Int, Int>> places;
  for (const auto& [id, score] : boss.Notes["scores"].items()) places.emplace_back(score.get<Int>(), std::stoll(id));
  std::ranges::sort(places, std::greater());
  const auto& rewards = game.Statics.Entries("static_rusheventrewards");
  for (std::size_t at = 0; at < places.size(); ++at) {
    auto reward = rewards.find("0_" + std::to_string(at + 1));
    Player* player = game.FindPlayer(places[at].second);
    if (!player || player->IsBot() || places[at].first == 0 || reward == rewards.end()) continue;
    Json gift = GiftFrom(reward->second["reward"]);
    gift.update({{"layout", "EBattle"}, {"seid", boss.Run.Id}, {"rank", at + 1}, {"r1", places[at].first}});
    SendGift(game, *player, std::move(gift), 7);
    if (at < 10) ReportActivity(game, *player, "beat boss");
  }
}

std::optional<Boss> CurrentBoss(Game& game) {
  EventRun run = RunningEvent(game, BossGroup);
  if (run.Id == 0) return {};
  Json& notes = game.Notes("boss");
  if (notes.is_null() || notes["start"] != run.Start) {
    if (!notes.is_null()) SendBossRewards(game, {{notes["event"], notes["start"], run.Start}, notes});
    notes = {{"event", run.Id},
             {"start", run.Start},
             {"battle", game.NewId()},
             {"scores", Json::object()},
             {"played", run.Start}};
    Random random(static_cast<std::uint64_t>(run.Start), "boss");
    for (Int left = BossBots; left > 0; --left)
      notes["scores"][std::to_string(random.Between(1001, 1001 + static_cast<Int>(game.World.Players.size()) / 2))] = 0;
  }
  return Boss{run, notes};
}

Json BossBattleView(Game& game, Int id) {
  auto boss = CurrentBoss(game);
  if (!boss || boss->Battle() != id) return {};
  Json fighters = Json::array();
  for (const auto& [player, score] : boss->Notes["scores"].items())
    fighters.push_back(ScoreRow(game, std::stoll(player), score));
  return {{"typ", "rushevent"},
          {"eid", boss->Run.Id},
          {"livets", boss->Run.Start},
          {"endts", boss->Run.End},
          {"linesec", boss->Run.End - boss->Run.Start},
          {"linescnt", 1},
          {"finline", 0},
          {"fighters", {{"0", fighters}}}};
}

void PushBossScore(Game& game, const Boss& boss, Int player, Int score, Int except) {
  Json changes = {
      {"battle_log", {{std::to_string(boss.Battle()), {{"fighters", {{"0", {ScoreRow(game, player, score)}}}}}}}}};
  for (Int watcher : game.Observers[boss.Battle()])
    if (watcher != except) game.Push(watcher, changes);
}

// Simulates the bots' attacks.
void TickBoss(Game& game) {
  auto boss = CurrentBoss(game);
  if (!boss) return;
  Int pause = std::max<Int>(1, static_cast<Int>(5 / game.Options.Speed)), played = boss->Notes["played"];
  Int strikes = (game.Now() - played) / pause;
  if (strikes <= 0) return;
  boss->Notes["played"] = played + strikes * pause;
  Json& scores = boss->Notes["scores"];
  for (Int left = std::min(strikes, 10 * BossBots), worth = std::max<Int>(1, strikes / (10 * BossBots)); left > 0;
       --left) {
    auto entry = std::next(scores.begin(), game.Random.Between(0, static_cast<Int>(scores.size()) - 1));
    Player* bot = game.FindPlayer(std::stoll(entry.key()));
    if (!bot || !bot->IsBot()) continue;
    *entry = entry->get<Int>() + worth * AttackPower(bot->Level) * game.Random.Between(1, 3);
    PushBossScore(game, *boss, bot->Id, *entry, 0);
  }
}

// Returns the damage multiplier, which grows with attacks in quick succession.
double ExtendStreak(Call& call, const Boss& boss) {
  Json& streak = call.Me.Notes["boss streak"];
  Int now = call.Game.Now();
  bool goesOn = !streak.is_null() && streak["battle"] == boss.Battle() && streak["expts"] >= now;
  double multiplier = goesOn ? std::min(2.0, streak["multiplier"].get<double>() + 0.1) : 1.0;
  streak = {{"battle", boss.Battle()}, {"multiplier", multiplier}, {"expts", now + StreakSeconds}};
  return multiplier;
}

Json OwnStreak(Game&, Player& me) {
  auto streak = me.Notes.find("boss streak");
  if (streak == me.Notes.end() || streak->second.is_null()) return Json::object();
  const Json& note = streak->second;
  return {{note["battle"].dump(), {{"multiplier", note["multiplier"]}, {"expts", note["expts"]}}}};
}

void RollAgainstBoss(Call& call) {
  auto boss = CurrentBoss(call.Game);
  if (!boss || call.Request.Number("battle_id") != boss->Battle()) throw Refusal("This boss event has ended");
  Roll roll = TakeRoll(call);
  const Json& event = call.Game.Statics.Entries(BossGroup).at(std::to_string(boss->Run.Id));
  Json& score = boss->Notes["scores"][std::to_string(call.Me.Id)];
  Int before = score.is_null() ? 0 : score.get<Int>(), damage = 0;
  if (roll.Type == "Attack" || roll.Type == "Crit") {
    Int gold = event.value(roll.Type == "Crit" ? "gcm" : "gm", Int{1});
    damage = static_cast<Int>(static_cast<double>(roll.Amount * gold) * ExtendStreak(call, *boss));
    roll.Amount = damage;
  }
  if (roll.Type == "Crit") SetCritResult(roll, 0, 0, false, damage);
  score = before + damage;
  FinishRoll(call, std::move(roll));
  call.Answer["battle_log"][std::to_string(boss->Battle())] = {
      {"fighters", {{"0", {ScoreRow(call.Game, call.Me.Id, score)}}}}};
  PushBossScore(call.Game, *boss, call.Me.Id, score, call.Me.Id);
}

void GetBossPlayers(Call& call) {
  auto boss = CurrentBoss(call.Game);
  if (!boss || call.Request.Number("rush_event_id") != boss->Battle()) throw Refusal("This boss event has ended");
  for (const auto& [id, score] : boss->Notes["scores"].items()) {
    Int player = std::stoll(id);
    AddPlayer(call.Game, player, call.Answer);
    if (auto found = call.Game.FindPlayer(player)) AddGuildCard(call.Game, found->Guild, call.Answer);
  }
}

// Free energy can be claimed once per boss.
Json OwnBossEnergy(Game& game, Player& me) {
  auto boss = CurrentBoss(game);
  auto claimed = me.Notes.find("boss claimed");
  bool open = boss && (claimed == me.Notes.end() || claimed->second != boss->Battle());
  return {{"en_be", open ? BossEnergy : 0}};
}

void ClaimBossEnergy(Call& call) {
  Int energy = OwnBossEnergy(call.Game, call.Me)["en_be"];
  if (energy == 0) throw Refusal("There is no energy to collect");
  call.Me.Energy += energy;
  call.Me.Notes["boss claimed"] = CurrentBoss(call.Game)->Battle();
}

void AddBossAtLogin(Call& call) {
  call.Answer["rush_events"] = Json::array();
  auto boss = CurrentBoss(call.Game);
  if (!boss) return;
  EventRun next = NextEvent(call.Game, BossGroup, boss->Run);
  call.Answer["rush_events"] = {{{"id", boss->Run.Id}, {"start_ts", boss->Run.Start}},
                                {{"id", next.Id}, {"start_ts", next.Start}}};
  AddAnyBattle(call.Game, boss->Battle(), true, call.Answer);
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

}  // namespace Server
