/*
 * Works out levels, energy and the pace of bots, and pays out rewards. GiveReward adds the plain
 * counters, hands the items to GiveItem, which books them by type as a counter, boost, gift or
 * inventory entry, and raises the level at the end. Surprises are items that turn into an outfit:
 * SkinOfSurprise stores its choice in the player's state, so that the outfit announced and the
 * outfit given agree. Energy is computed from a timestamp, so RenewEnergy must run before it is
 * read or spent.
 */
#include "server/game/Rules.h"

#include <cmath>

#include <fmt/format.h>

#include "server/base/Text.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"

namespace Server {

namespace {

constexpr Int BaseEnergyLimit = 50, PassEnergyLimit = 80;
constexpr Int BaseEnergyInterval = 300, PassEnergyInterval = 150;

bool HasPass(const Player& player, Int now) {
  return player.Pass.PremiumUntil > now;
}

void RaiseLevel(Game& game, Player& player, Json& answer) {
  // Several levels can be gained at once. A player at level 1 with 250 XP passes 100 and 250 but
  // not 450, reaches level 3 and gets 20 energy and 10 gems.
  Int before = player.Level;
  while (player.Level < MaxLevel && player.Xp >= LevelStart(player.Level + 1)) ++player.Level;
  if (player.Level == before) return;
  player.LevelSince = game.Now();
  PushPlayer(game, player);
  Int energy = 10 * (player.Level - before), gems = 5 * (player.Level - before);
  // May go beyond the energy limit; RenewEnergy does not take the surplus away.
  player.Energy += energy;
  player.Gems += gems;
  answer["levelup_rewards"] = {{"en", energy},
                               {"gems", gems},
                               {"attack", {AttackPower(before), AttackPower(player.Level)}},
                               {"crit", {CritPower(before), CritPower(player.Level)}}};
}

}  // namespace

Int LevelStart(Int level) {
  // Levels 1 to 4 begin at 0, 100, 250 and 450 XP: each level is 50 XP longer than the one before.
  return 25 * (level - 1) * (level + 2);
}

Json Levels() {
  Json levels = Json::object();
  for (Int level = 1; level <= MaxLevel; ++level) levels[std::to_string(level)] = LevelStart(level);
  return levels;
}

Int AttackPower(Int level) {
  return 10 * (level + 2);
}
Int CritPower(Int level) {
  return 25 * (level + 1);
}

Int EnergyLimit(const Player& player, Int now) {
  return HasPass(player, now) ? PassEnergyLimit : BaseEnergyLimit;
}
Int EnergyInterval(const Player& player, Int now) {
  return HasPass(player, now) ? PassEnergyInterval : BaseEnergyInterval;
}

void RenewEnergy(Player& player, Int now) {
  // The clock may have been set back. Only the tutorial delays energy, by less than an hour.
  if (player.EnergySince > now + SecondsPerHour) player.EnergySince = now;
  Int limit = EnergyLimit(player, now), interval = EnergyInterval(player, now);
  // Without a pass, 1000 seconds make 3 renewals: 48 energy becomes 50, not 51, and EnergySince
  // moves on by 900, so the other 100 seconds count towards the next renewal. A start in the
  // future gives 0.
  Int renewals = std::max<Int>(0, (now - player.EnergySince) / interval);
  // Energy above the limit, as newcomers have, is left as it is.
  if (player.Energy < limit) player.Energy = std::min(limit, player.Energy + renewals);
  // Moves on even when energy is full. Otherwise the waiting time would pile up and refill the
  // player right after spending.
  player.EnergySince += renewals * interval;
}

std::string DefaultName(Int player) {
  return fmt::format("Player{}", player);
}

Player& NewPlayer(Game& game, std::string_view token) {
  Player& player = game.World.Players[game.World.NextPlayer];
  // The id equals the key in Players and is used up at once, so the next player gets another.
  player.Id = game.World.NextPlayer++;
  player.Name = DefaultName(player.Id);
  player.Joined = player.LastSeen = player.LevelSince = player.EnergySince = game.Now();
  player.Energy = 2 * BaseEnergyLimit;
  player.Shields = 3;
  player.Gems = 200;
  player.Coins = 1000;
  player.DailyTaken = game.Now();  // the daily rewards begin on the second day
  player.InTutorial = game.Options.Newcomers == Newcomers::Tutorial;
  game.AddToken(player, token);
  if (game.Options.Newcomers == Newcomers::Home) JoinSomeGuild(game, player);
  return player;
}

void AddItem(Player& player, Int item, Int count) {
  Int& held = player.Items[item];
  held += count;
  // An entry therefore exists only for items the player holds, which lets other code ask
  // Items.contains. A negative count takes items away.
  if (held <= 0) player.Items.erase(item);
}

Int RollsPerDay(const Game& game, const Player& bot) {
  constexpr double Fewest = 5, Most = 400;
  // Seeded with the world and the bot's id, so a bot gets the same number at each call.
  Random random(game.World.Seed + static_cast<std::uint64_t>(bot.Id), "diligence");
  // The fourth power keeps most bots near the lower end: a fraction of 0.5 gives 5 + 395 * 0.0625,
  // cut to 29.
  return static_cast<Int>(Fewest + (Most - Fewest) * std::pow(random.Fraction(), 4));
}

Int BotDelay(const Game& game, Int seconds) {
  // At speed 10 a delay of 300 seconds takes 30. It never drops below one second.
  return std::max<Int>(1, static_cast<Int>(static_cast<double>(seconds) / game.Options.Speed));
}

bool HasBotDecided(const Game& game, Int since, Int seconds) {
  const Int waited = game.Now() - since;
  // A negative wait means that the clock was set back. It counts as decided, or the bot would
  // stall until the clock catches up.
  return waited < 0 || waited >= BotDelay(game, seconds);
}

Int LastSeen(const Game& game, const Player& player) {
  constexpr Int BotOnlineSeconds = 300;
  const Int now = game.Now();
  // Bots have no connection, so they pass for online for 300 seconds after they were last seen.
  const bool isOnline = player.IsBot() ? now - player.LastSeen < BotOnlineSeconds : game.IsOnline(player.Id);
  return isOnline ? now : player.LastSeen;
}

void MarkBotSeen(Game& game, Int id, Int time) {
  Player* player = game.FindPlayer(id);
  if (player == nullptr || !player->IsBot()) return;
  // Time 0 means now. The maximum keeps an earlier time from moving LastSeen back.
  player->LastSeen = std::max(player->LastSeen, time == 0 ? game.Now() : time);
}

void ReportActivity(Game& game, Player& player, std::string_view activity, Int count, Int time) {
  if (player.IsBot() || count <= 0) return;
  for (const auto& feature : Features())
    if (feature.OnActivity) feature.OnActivity(game, player, activity, count, time == 0 ? game.Now() : time);
  // Features may have changed the player's data in OnActivity. The mark gets it sent even outside
  // the player's own request.
  game.MarkChanged(player.Id);
}

namespace {

struct BoostState {
  std::map<Int, Int> EndsAt;  // by item

  SAVED_FIELDS(BoostState, EndsAt)
};

struct SurpriseState {
  // 0 means that nothing is chosen yet.
  std::map<Int, Int> Skins;  // by item

  SAVED_FIELDS(SurpriseState, Skins)
};

Json ItemEntry(const Game& game, Int item) {
  const auto& items = game.StaticData.Entries("static_items");
  auto found = items.find(std::to_string(item));
  // An unknown item gives an empty object, so callers can read any field with a default.
  return found == items.end() ? Json::object() : found->second;
}

}  // namespace

std::string ItemType(const Game& game, Int item) {
  return ItemEntry(game, item).value("t", "");
}
Int ItemQuality(const Game& game, Int item) {
  return std::max<Int>(1, ItemEntry(game, item).value("q", Int{1}));
}

namespace {

// The item that stands for gems.
Int GemsItem(const Game& game) {
  for (const auto& [id, entry] : game.StaticData.Entries("static_items"))
    if (entry.value("t", "") == "Gems") return ToNumber(id).value_or(0);
  return 0;
}

// For a surprise whose player has all outfits.
Int GemsOfSurprise(const Game& game, Int item) {
  // A surprise of quality 3 is worth 75 gems.
  return 25 * ItemQuality(game, item);
}

}  // namespace

Int SkinOfSurprise(const Game& game, Player& player, Int item) {
  // A reference into the saved state: assigning to `chosen` below is what makes the choice last.
  Int& chosen = player.State<SurpriseState>().Skins[item];
  if (chosen != 0) return chosen;
  std::vector<Int> skins;
  for (const auto& [id, entry] : game.StaticData.Entries("static_externalskins")) {
    const Int skin = ToNumber(id).value_or(0);
    const bool isPrize = ItemEntry(game, skin).value("q", Int{0}) > 0;  // unlike the looks of training dummies
    const bool isOutfit = !entry.value("is", false) && !entry.value("frame", false);
    if (isPrize && isOutfit && !player.Items.contains(skin)) skins.push_back(skin);
  }
  // With no outfit left, the gems item itself is stored as the choice.
  if (skins.empty()) return chosen = GemsItem(game);
  // The shuffle decides between outfits that are equally close, because min_element takes the
  // first of them. The seed depends on world, item and player.
  Random random(game.World.Seed + static_cast<std::uint64_t>(item), std::to_string(player.Id));
  random.Shuffle(skins);
  const auto distance = [&](Int skin) {  // a better outfit than announced is the last choice
    const Int missing = ItemQuality(game, item) - ItemQuality(game, skin);
    // Pairs compare the flag first. For a surprise of quality 3, an outfit of quality 3 gives
    // (false, 0), one of 2 gives (false, 1) and one of 4 gives (true, 1), so even quality 1 is
    // preferred to 4.
    return std::pair(missing < 0, std::abs(missing));
  };
  return chosen = *std::ranges::min_element(skins, {}, distance);
}

Json RenewSurprises(const Game& game, Player& player) {
  Json surprises = Json::object();
  for (auto& [item, skin] : player.State<SurpriseState>().Skins) {
    // Forgets a choice that the player owns by now, and also gems, so that outfits are considered
    // again.
    if (player.Items.contains(skin) || ItemType(game, skin) == "Gems") skin = 0;
    surprises[std::to_string(item)] = SkinOfSurprise(game, player, item);
  }
  return surprises;
}

void ReplaceSurprises(const Game& game, Player& player, Json& reward) {
  if (!reward.contains("items")) return;
  RenewSurprises(game, player);
  for (std::size_t at = 0; at < reward["items"].size(); ++at) {
    Json& item = reward["items"][at];
    if (ItemType(game, item) != "PredefinedItem") continue;
    // The new value is worked out before the exchange, and the old id is kept because the number
    // of gems depends on the surprise's quality.
    const Int surprise = std::exchange(item, SkinOfSurprise(game, player, item));
    if (ItemType(game, item) == "Gems") reward["items_amount"][at] = GemsOfSurprise(game, surprise);
  }
}

double BoostOf(const Game& game, const Player& player, const char* stat) {
  double boost = 1;
  // Boosts add up rather than multiply: 0.5 and 0.25 give 1.75. Expired ones stay in the map and
  // are skipped.
  for (auto [item, end] : player.State<BoostState>().EndsAt)
    if (end > game.Now()) boost += ItemEntry(game, item).value(stat, 0.0);
  return boost;
}

namespace {

Int LevelLength(Int level) {
  return LevelStart(level + 1) - LevelStart(level);
}

// The outfit that the client has announced, or another one if the player has got it in the meantime.
Int SkinToGive(const Game& game, Player& player, Int surprise, Json& answer) {
  Int& chosen = player.State<SurpriseState>().Skins[surprise];
  if (player.Items.contains(chosen)) chosen = 0;
  const Int skin = SkinOfSurprise(game, player, surprise);
  // Tells the client what the surprise has turned into.
  answer["predefined_items"][std::to_string(surprise)] = skin;
  return skin;
}

// Wild cards replace cards of events. Players whose level does not open any event yet need more time.
Int DaysToUseWildCard(const Game& game, const Player& player) {
  const bool hasEvents = std::ranges::any_of(game.StaticData.Entries("static_carddecks"), [&](const auto& entry) {
    const Json& set = entry.second;
    return set.value("t", "") == "Event" && set.value("lvl", Int{0}) <= player.Level;
  });
  return hasEvents ? 7 : 30;
}

// Some item types stand for a resource and are added to its counter instead of the inventory. Experience is given as a
// percentage of the level.
void GiveItem(Game& game, Player& player, Int item, Int count, Json& answer) {
  std::string type = ItemType(game, item);
  if (type == "Energy") {
    player.Energy += count;
  } else if (type == "Gems") {
    player.Gems += count;
  } else if (type == "Xp") {
    // 25 percent at level 2, which is 150 XP long, gives 37: the division rounds down.
    player.Xp += count * LevelLength(player.Level) / 100;
  } else if (type == "Boost") {
    Int& end = player.State<BoostState>().EndsAt[item];
    // A running boost is extended from its end, an expired or new one starts now.
    end = std::max(end, game.Now()) + count * ItemEntry(game, item).value("dur", Int{0});
  } else if (type == "PredefinedItem") {
    const Int prize = SkinToGive(game, player, item, answer);
    // Gems are multiplied by the worth of the surprise, while an outfit keeps the plain count.
    GiveItem(game, player, prize, ItemType(game, prize) == "Gems" ? count * GemsOfSurprise(game, item) : count, answer);
  } else if (type == "Skin" && player.Items.contains(item)) {
    // An outfit that the player already has is paid out as energy.
    player.Energy += EnergyForDuplicate * count;
  } else if (type == "JokerCard") {
    // Sends one gift per card, so each can be accepted by itself.
    for (; count > 0; --count)
      SendGift(game, player, {{"layout", "JokerCard"}, {"items", {item}}, {"items_amount", {1}}},
               DaysToUseWildCard(game, player));
  } else {
    AddItem(player, item, count);
    if (type == "Card") ReportActivity(game, player, "collect card", count);
  }
}

}  // namespace

void GiveReward(Game& game, Player& player, const Json& reward, Json& answer) {
  auto amount = [&](const char* key) { return reward.value(key, Int{0}); };
  player.Energy += amount("en");
  player.Gems += amount("gems");
  player.Coins += amount("softc");
  player.Pass.Points += amount("spass_pts");
  // A percentage refers to the level before this reward: 10 percent at level 2 adds 15 XP.
  player.Xp += amount("xp") +
               static_cast<Int>(reward.value("xp_pct", 0.0) / 100 * static_cast<double>(LevelLength(player.Level)));
  auto items = reward.value("items", Json::array()), counts = reward.value("items_amount", Json::array());
  // An item without an amount counts once.
  for (std::size_t at = 0; at < items.size(); ++at)
    GiveItem(game, player, items[at], at < counts.size() ? counts[at].get<Int>() : 1, answer);
  // Comes last, so that XP from items counts too and all percentages refer to the same level.
  RaiseLevel(game, player, answer);
}

}  // namespace Server
