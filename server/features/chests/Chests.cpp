/*
 * Charges players for chests and wheel spins, then draws and gives the rewards. BuyChest checks
 * the request, takes keys or gems and hands over to OpenChest, which draws from the chest's
 * contents; Spin draws from the fixed slots of a wheel and records spins, slots and milestones in
 * the player's saved progress. In both, the checks and the payment come before the first reward,
 * so a refused request gives nothing. Both choose with PickByQuality. Wheel progress must be read
 * through WheelOf, because that is where the daily count is reset.
 */
#include "server/features/chests/Chests.h"

#include <algorithm>

#include "server/base/Text.h"
#include "server/features/cards/Cards.h"
#include "server/features/events/Events.h"
#include "server/game/Rules.h"

// Prices and contents of chests, card packs and wheels.

namespace Server {

namespace {

// The key for event chests is defined by the season, not by the chest.
constexpr Int SeasonChestKey = 104;

// The price for ten applies to exactly ten. With 100 for one and 900 for ten, 10 chests cost 900
// but 20 cost 2000. A missing single price counts as 0.
Int ChestPrice(const Json& chest, const char* one, const char* ten, Int times) {
  return times == 10 && chest.contains(ten) ? chest[ten].get<Int>() : chest.value(one, Int{0}) * times;
}

// A key other than 0 selects payment with keys and the gems are ignored; key 0 selects gems. Both
// ways test the whole amount before taking anything.
void PayForChest(Player& me, Int key, Int keys, Int gems) {
  if (key != 0) {
    auto held = me.Items.find(key);
    if (held == me.Items.end() || held->second < keys) throw Refusal("You need more keys");
    AddItem(me, key, -keys);
    return;
  }
  // A price of 0 means that the chest is not sold for gems, not that it is free.
  if (gems <= 0) throw Refusal("This cannot be bought for gems");
  if (me.Gems < gems) throw Refusal("{{I_NOT_ENOUGH_GEMS}}");
  me.Gems -= gems;
}

Int RequestedChestCount(const Call& call) {
  Int times = call.Request.Number("ntimes", 1);
  if (times < 1 || times > 50) throw Refusal("Invalid number of chests");
  return times;
}

bool IsWheel(const Json& chest) {
  // The list must also have an entry, because NextPrice falls back on its last one.
  return chest.contains("pr_w1") && !chest["pr_w1"].empty();
}

bool IsForEventKeys(const Json& chest) {
  return chest.value("is_ev", Int{0}) != 0;
}

void BuyChest(Call& call) {
  const Json& chest = ChestOf(call.Game, call.Request.Number("chest_id"));
  Int times = RequestedChestCount(call);
  if (IsWheel(chest)) throw Refusal("A wheel cannot be opened");
  if (call.Request.Flag("special_price")) throw Refusal("This chest cannot be bought with card points");
  if (call.Me.Level < chest.value("lvl", Int{0})) throw Refusal("Your level is too low for this chest");
  // These chests take the season's key whether or not the request asks for keys, and their price
  // in keys comes from the chest. Other chests cost one key each.
  if (IsForEventKeys(chest)) {
    PayForChest(call.Me, SeasonChestKey, ChestPrice(chest, "epr1", "epr10", times), 0);
  } else if (call.Request.Flag("for_key")) {
    Int key = chest.value("key", Int{0});
    if (key == 0) throw Refusal("No key opens this chest");
    PayForChest(call.Me, key, times, 0);
  } else {
    PayForChest(call.Me, 0, 0, ChestPrice(chest, "pr1", "pr10", times));
  }
  OpenChest(call, chest, times);
}

struct WheelProgress {
  Int RunStart = 0;  // the number of the season
  Int Spins = 0, MilestonesReached = 0;
  // Bit n stands for slot n: slots 0 and 3 give 1 + 8 = 9.
  Int OpenedSlots = 0;  // bit mask
  Int Day = 0, SpinsToday = 0;

  SAVED_FIELDS(WheelProgress, RunStart, Spins, MilestonesReached, OpenedSlots, Day, SpinsToday)
};

struct WheelState {
  std::map<Int, WheelProgress> Wheels;  // by chest id

  SAVED_FIELDS(WheelState, Wheels)
};

// A player's view of one wheel. The price rises with each spin of the day.
struct Wheel {
  // Chest and Progress are references to the static data and to the player's saved state, so
  // writing to Progress changes the state directly.
  Int Id;
  const Json& Chest;
  WheelProgress& Progress;

  Int Count() const { return Progress.SpinsToday; }
  // With prices 10, 20 and 30 the first spin of the day costs 10, the second 20, and the third and
  // all later ones 30.
  Int NextPrice() const {
    const Json& prices = Chest["pr_w1"];
    return prices[std::min<std::size_t>(static_cast<std::size_t>(Count()), prices.size() - 1)];
  }
};

constexpr Int SpinsPerDay = 100;

std::vector<Int> WheelIds(const Game& game) {
  std::vector<Int> ids;
  for (const auto& [key, chest] : game.StaticData.Entries("static_chests"))
    if (IsWheel(chest)) ids.push_back(ToNumber(key).value_or(0));
  return ids;
}

Wheel WheelOf(Game& game, Player& me, Int id) {
  WheelProgress& progress = ProgressIn(me.State<WheelState>().Wheels, EventRun{id, game.World.Season.Number, 0});
  // Counts whole days of the server's clock, so the day changes at the same moment for every
  // player.
  const Int today = game.Now() / SecondsPerDay;
  // The reset happens on the first access of a new day; no timer does it. Spins, milestones and
  // opened slots are kept.
  if (progress.Day != today) progress.Day = today, progress.SpinsToday = 0;
  return {id, ChestOf(game, id), progress};
}

const Json* Milestones(const Game& game, Int wheel) {
  const auto& all = game.StaticData.Entries("static_wheelmilestonerewards");
  auto found = all.find(std::to_string(wheel));
  return found == all.end() ? nullptr : &found->second;
}

Json OwnWheels(Game& game, Player& me) {
  Json wheels = Json::object();
  for (Int id : WheelIds(game)) {
    Wheel wheel = WheelOf(game, me, id);
    // Ten spins cost nine times the price of the next one, without the daily rise within the ten:
    // at 20 they cost 180. Spin charges by the same rule, so the two must be changed together.
    wheels[std::to_string(id)] = {{"rem", SpinsPerDay - wheel.Count()}, {"next_p1", wheel.NextPrice()},
                                  {"next_p10", wheel.NextPrice() * 9},  {"opened", wheel.Progress.OpenedSlots},
                                  {"open_cnt", wheel.Progress.Spins},   {"mc", wheel.Progress.MilestonesReached}};
  }
  return wheels;
}

void Spin(Call& call) {
  Int id = call.Request.Number("chest_id"), times = call.Request.Number("ntimes", 1);
  // Comes before WheelOf, so that no progress is looked up for an ordinary chest, which has no
  // price list for NextPrice either.
  if (std::ranges::count(WheelIds(call.Game), id) == 0) throw Refusal("There is no such wheel");
  if (times != 1 && times != 10) throw Refusal("A wheel can be spun once or ten times");
  Wheel wheel = WheelOf(call.Game, call.Me, id);
  // Ten spins must fit completely: after 95 today ten are refused, while single ones go on up to
  // 100.
  if (wheel.Count() + times > SpinsPerDay) throw Refusal("No spins are left today");
  const bool isForKeys = call.Request.Flag("for_key");
  // Passes both amounts, and PayForChest uses the one that fits the key. There is no discount with
  // keys: ten spins take ten.
  PayForChest(call.Me,
              IsForEventKeys(wheel.Chest) ? SeasonChestKey
              : isForKeys                 ? wheel.Chest.value("key", Int{0})
                                          : 0,
              times, wheel.NextPrice() * (times == 10 ? 9 : 1));

  Json results = Json::array();
  Int opened = wheel.Progress.OpenedSlots;
  for (Int left = times; left > 0; --left) {
    // The lists w_qual, prv_skins and prv_quan run in parallel, so one index gives the quality,
    // the item and its amount.
    std::size_t slot = PickByQuality(call.Game.Random, wheel.Chest["w_qual"], wheel.Chest["w_pct"]);
    Json reward = {{"items", {wheel.Chest["prv_skins"][slot]}}, {"items_amount", {wheel.Chest["prv_quan"][slot]}}};
    // Changes the reward in place, so it must come before GiveReward for the player to get what
    // the answer shows. The slot number is added afterwards, for the answer only.
    ReplaceSurprises(call.Game, call.Me, reward);
    GiveReward(call.Game, call.Me, reward, call.Answer);
    opened |= Int{1} << slot;
    reward["idx"] = slot;
    results.push_back(std::move(reward));
  }
  call.Answer["predefined_items"] = RenewSurprises(call.Game, call.Me);
  // One request can pass several milestones. With thresholds 10 and 30, no milestone reached and 8
  // earlier spins, ten more make 18: the first reward is given, reached becomes 1, and the loop
  // stops at 30.
  Int count = wheel.Progress.Spins + times, reached = wheel.Progress.MilestonesReached;
  if (auto milestones = Milestones(call.Game, id))
    while (reached < static_cast<Int>((*milestones)["ths"].size()) &&
           (*milestones)["ths"][static_cast<std::size_t>(reached)] <= count)
      GiveReward(call.Game, call.Me, StepReward((*milestones)["reward"], static_cast<std::size_t>(reached++)),
                 call.Answer);
  wheel.Progress.Spins = count;
  wheel.Progress.SpinsToday += times;
  wheel.Progress.OpenedSlots = opened;
  wheel.Progress.MilestonesReached = reached;
  call.Answer["chest_result"] = results;
}

// Wheels are among them, because the client looks up their key here. The packs of a card event belong to that event.
void AddChests(const Game& game, Json& season) {
  Json chests = Json::array();
  for (const auto& [key, chest] : game.StaticData.Entries("static_chests")) {
    const std::string type = chest.value("t", "");
    if (type != "Chest" && type != "CardPack") continue;
    Json offered = {{"id", ToNumber(key).value_or(0)},
                    {"s", game.World.Season.Start},
                    {"e", game.World.Season.End},
                    {"op_fr", chest.contains("key") && !IsWheel(chest) ? 1 : 0}};
    // Event chests name the season's key here, the same one that BuyChest and Spin charge; the
    // others name their own, or 0.
    offered["ck"] = IsForEventKeys(chest) ? SeasonChestKey : chest.value("key", Int{0});
    chests.push_back(std::move(offered));
  }
  season["chests"] = std::move(chests);
}

const FeatureRegistration ChestsFeature({.Name = "chests",
                                         .Tasks = {{"player/openchest", BuyChest}, {"player/openwheel", Spin}},
                                         .Members = {{"player_wheels", OwnWheels}},
                                         .AddToSeason = AddChests});

}  // namespace

// Refuses unknown ids, so callers can use the result without a test.
const Json& ChestOf(const Game& game, Int id) {
  const auto& chests = game.StaticData.Entries("static_chests");
  auto found = chests.find(std::to_string(id));
  if (found == chests.end()) throw Refusal("There is no such chest");
  return found->second;
}

// The share of a quality is split evenly among the entries that have it. Qualities 1, 1, 2 with
// percents 60 and 40 give the weights 30, 30 and 40. A fraction of 0.5 leaves 50, then 20, then
// -10, so the second entry is chosen.
std::size_t PickByQuality(Random& random, const Json& qualities, const Json& percents) {
  std::vector<double> weights;
  for (const auto& quality : qualities) {
    // Qualities count from 1; lower values are treated as 1. A quality beyond the list of percents
    // gets no weight.
    auto place = static_cast<std::size_t>(std::max<Int>(1, quality.get<Int>()) - 1);
    double share = place < percents.size() ? percents[place].get<double>() : 0;
    weights.push_back(share / static_cast<double>(std::ranges::count(qualities, quality)));
  }
  // The draw uses the sum of the weights actually present, so the percents need not add up to 100
  // and a quality without entries lets the others grow in proportion.
  double all = 0;
  for (double weight : weights) all += weight;
  double left = random.Fraction() * all;
  for (std::size_t at = 0; at < weights.size(); ++at)
    if ((left -= weights[at]) < 0) return at;
  // Reached when all weights are 0, for example without percents: then every entry is equally
  // likely. The list of qualities must not be empty.
  return static_cast<std::size_t>(random.Between(0, static_cast<Int>(qualities.size()) - 1));
}

namespace {

// The items that a chest can drop: those in its preview, or cards if it has no preview.
std::vector<Int> ChestContents(const Game& game, const Player& player, const Json& chest) {
  if (!chest.contains("prv_skins")) return CardsInPack(game, player, chest.value("t", "") == "EventCardPack");
  std::vector<Int> items;
  for (const auto& item : chest["prv_skins"]) items.push_back(item);
  return items;
}

Json DrawReward(Call& call, const Json& chest, const std::vector<Int>& items, const Json& qualities) {
  Random& random = call.Game.Random;
  // A chest with a fixed number of items gives items only. Otherwise, if it has both previews,
  // energy comes in 25% of draws, gems in 20% of the remaining 75%, which is 15%, and an item in
  // the other 60%.
  if (!chest.contains("q")) {
    if (chest.contains("prv_en") && random.Chance(0.25)) return {{"en", random.Pick(chest["prv_en"])}};
    if (chest.contains("prv_gems") && random.Chance(0.2)) return {{"gems", random.Pick(chest["prv_gems"])}};
  }
  // Also keeps an empty list away from PickByQuality.
  if (items.empty()) return {{"en", EnergyForDuplicate}};
  Int item = items[PickByQuality(random, qualities, chest.value("prv_qual", Json::array()))];
  Json reward = {{"items", {item}}, {"items_amount", {1}}};
  // The player gets the energy instead.
  if (ItemType(call.Game, item) == "Skin" && call.Me.Items.contains(item)) reward["dupen"] = EnergyForDuplicate;
  return reward;
}

}  // namespace

// Takes no payment; the caller must have done that. The contents are determined once, before the
// first draw, and qualities runs in parallel to items.
void OpenChest(Call& call, const Json& chest, Int times) {
  auto items = ChestContents(call.Game, call.Me, chest);
  Json qualities = Json::array(), results = Json::array();
  for (Int item : items) qualities.push_back(ItemQuality(call.Game, item));
  // Three items per chest and ten chests make 30 draws. A missing or zero q counts as one.
  for (Int left = times * std::max<Int>(1, chest.value("q", Int{1})); left > 0; --left) {
    results.push_back(DrawReward(call, chest, items, qualities));
    // Each reward is given before the next draw, because DrawReward looks at what the player owns
    // to recognise a duplicate skin.
    GiveReward(call.Game, call.Me, results.back(), call.Answer);
  }
  call.Answer["chest_result"] = results;
  ReportActivity(call.Game, call.Me, "open chest", times);
}

}  // namespace Server
