/*
 * Plays the home roll and the raids and sabotages that it starts. HomeRoll checks the stake, fixes
 * the result, grants it and takes the energy last. A raid or a sabotage is stored in the player's
 * state with its victim and multiplier, and later requests, OpenRaidCell and ExecuteSabotage, play
 * it out. Commands can fix results in advance through ForcedHomeRollState, which these handlers
 * use up. OwnHomeGames shows the stored games to the client.
 */
#include <algorithm>

#include "server/features/battle/Rolls.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/homeroll/Restaurant.h"
#include "server/game/Rules.h"

// The home roll, with the raids and sabotages that it can lead to.

namespace Server {

namespace {

constexpr std::size_t RaidCells = 9;
constexpr Int RaidCoins = 60;  // in a cell, on average
constexpr Int CellWithBomb = 0, CellWithKey = -1;
constexpr Int SabotageTargets = 3, SabotagePatience = 10 * 60, SabotageCoins = 250;
constexpr Int RepairCost = 40;  // of the first element; the others cost more
constexpr Int RevengeDelay = 60;
constexpr Int MaxHomeShields = 10;

// Target 0 means that there has been no raid yet. A finished raid stays here with all cells opened
// until the next one replaces it.
struct HomeRaidState {
  Int Target = 0, Multiplier = 1;
  Int Max = 0;                 // the coins in all cells
  // The content does not depend on which cell is chosen: the third cell to be opened gets
  // Contents[2], wherever it lies.
  std::vector<Int> Contents;   // of the cells, in the order in which they are opened
  std::vector<bool> IsOpened;  // by cell

  SAVED_FIELDS(HomeRaidState, Target, Multiplier, Max, Contents, IsOpened)
};

// Target 0 means that no sabotage is pending, which is also the state after ExecuteSabotage.
struct HomeSabotageState {
  Int Target = 0, Multiplier = 1, Expires = 0;

  SAVED_FIELDS(HomeSabotageState, Target, Multiplier, Expires)
};

// What a developer has ordered. Empty texts leave the result to chance.
struct ForcedHomeRollState {
  std::string Result, Cell, Sabotage;
  // This counts only for Result. Cell and Sabotage each apply once and are cleared when used.
  Int Rolls = 0;  // that have the result

  SAVED_FIELDS(ForcedHomeRollState, Result, Cell, Sabotage, Rolls)
};

struct HomeResult {
  std::string_view Name;
  Int Weight;
};
// The weights add up to 26, so a won roll is a raid in 3 of 26 cases. With the chance to win of
// 0.6, that is about 7 in 100 of all rolls.
constexpr HomeResult HomeResults[] = {{"SoftCurrency", 5}, {"Attack", 4}, {"Energy", 3},
                                      {"Shield", 2},       {"Raid", 3},   {"Sabotage", 3},
                                      {"PickyClient", 3},  {"Gift", 1},   {"FarmRobbery", 2}};
constexpr double HomeWinChance = 0.6;
constexpr Int LostRollCoins = 5, PickyClientCoins = 100;

std::string_view DrawHomeResult(Random& random) {
  Int all = 0;
  for (const auto& result : HomeResults) all += result.Weight;
  // Each weight is taken off until the number is used up. A drawn 10 becomes 5, then 1, then -2,
  // which gives "Energy", as do 11 and 12.
  Int drawn = random.Between(1, all);
  for (const auto& result : HomeResults)
    if ((drawn -= result.Weight) <= 0) return result.Name;
  return HomeResults[0].Name;
}

Int HomeMultiplier(const Call& call) {
  Int multiplier = call.Request.Number("multiplier");
  // At least 1 energy is needed, even if the request names a smaller multiplier. The energy is
  // only checked here, and HomeRoll takes it at the end.
  if (call.Me.Energy < std::max<Int>(multiplier, 1)) throw Refusal("You need more energy");
  // Only multipliers listed in the setting are accepted, so an empty list refuses each roll.
  for (const auto& choice : call.Game.StaticData.Setting("home_roll_multiplier_req_energy", Json::array()))
    if (choice[0] == multiplier) return multiplier;
  throw Refusal("There is no such multiplier");
}

// Returns an empty text if the result is left to chance. "Lost" is a roll without three equal symbols.
std::string ForcedHomeResult(Call& call) {
  auto& forced = call.Me.State<ForcedHomeRollState>();
  // The text is copied before the counter can clear it. With Rolls at 2, the first roll leaves 1
  // and the second clears the order, yet both return the result.
  std::string result = forced.Result;
  // Orders for a raid cell and a sabotage outlive the order for the roll, so they are carried
  // over.
  if (--forced.Rolls <= 0) forced = {.Cell = forced.Cell, .Sabotage = forced.Sabotage};
  if (call.Request.Has("dev_force_move")) {
    if (!call.Game.Options.Developer) throw Refusal("Only developers can choose the result");
    result = call.Request.Text("dev_force_move");
  }
  // The homeroll command stores its word unchecked, so a misspelt result is refused only here.
  bool isKnown = result.empty() || result == "Lost" || std::ranges::count(HomeResults, result, &HomeResult::Name) > 0;
  if (!isKnown) throw Refusal("There is no such result");
  return result;
}

// Another player, preferably a bot.
Int PickVictim(Game& game, const Player& me) {
  // Candidates are the bots in guilds other than the player's own. If there are none, the roll is
  // refused, which costs no energy because HomeRoll has not taken it yet.
  std::vector<Int> bots;
  for (const auto& [id, guild] : game.World.Guilds) {
    if (id == me.Guild) continue;
    for (Int member : guild.Members)
      if (auto player = game.FindPlayer(member); player && player->IsBot()) bots.push_back(member);
    // The limit is tested after a whole guild, so the list can grow somewhat beyond 100. Guilds
    // that come later in the world are then not considered.
    if (bots.size() > 100) break;
  }
  if (bots.empty()) throw Refusal("There is nobody else");
  return game.Random.Pick(bots);
}

// Clients look up the victim's restaurant in the victim's profile.
void AddVictim(Call& call, Int victim) {
  // AddPlayer assigns the whole profile, so "sab" has to be added after it or it would be lost.
  AddPlayer(call.Game, victim, call.Answer);
  const auto& destroyed = call.Game.PlayerOf(victim).State<RestaurantState>().Destroyed;
  call.Answer["pinfo"][std::to_string(victim)]["sab"] = destroyed;
}

void StartHomeRaid(Call& call, Int multiplier) {
  auto& random = call.Game.Random;
  HomeRaidState raid{.Target = PickVictim(call.Game, call.Me), .Multiplier = multiplier};
  // Of the nine cells, two hold bombs, one holds the key and six hold coins. With multiplier 2,
  // each of the six has 60 to 180 coins, as 30 to 90 are drawn and doubled.
  raid.Contents = {CellWithBomb, CellWithBomb, CellWithKey};
  while (raid.Contents.size() < RaidCells)
    raid.Contents.push_back(random.Between(RaidCoins / 2, RaidCoins * 3 / 2) * multiplier);
  // The key is stored as -1 and must not lower the sum, so negative contents count as 0.
  for (Int coins : raid.Contents) raid.Max += std::max<Int>(coins, 0);
  // After shuffling, the first cell with coins moves to the front: 0, 45, -1 becomes 45, 0, -1. If
  // coins are in front already, the swap changes nothing.
  random.Shuffle(raid.Contents);
  // Nobody loses with the first cell.
  std::swap(raid.Contents.front(), *std::ranges::find_if(raid.Contents, [](Int coins) { return coins > 0; }));
  raid.IsOpened.resize(RaidCells);
  AddVictim(call, raid.Target);
  // This replaces an earlier raid, even one that is not finished.
  call.Me.State<HomeRaidState>() = std::move(raid);
}

void StartHomeSabotage(Call& call, Int multiplier) {
  auto& sabotage = call.Me.State<HomeSabotageState>();
  // The player has 600 seconds. An earlier sabotage that is still pending is replaced.
  sabotage = {PickVictim(call.Game, call.Me), multiplier, call.Game.Now() + SabotagePatience};
  AddVictim(call, sabotage.Target);
}

// Three equal symbols, or any others if nothing was won.
Json SymbolsOf(Random& random, const std::string& won) {
  if (!won.empty()) return {won, won, won};
  // The three symbols start out equal, so the loop runs at least once. It draws all three again
  // while they are the same; two equal ones may remain.
  std::vector<std::string_view> symbols(3);
  while (symbols[0] == symbols[1] && symbols[1] == symbols[2])
    for (auto& symbol : symbols) symbol = DrawHomeResult(random);
  return symbols;
}

// Gives the player what was won. Returns the amount that the client shows.
Int GrantHomeResult(Call& call, const std::string& result, Int multiplier) {
  // Raid, Sabotage and Gift only start something and fall through to the final 0. So does
  // PickyClient, whose order HomeRoll has already placed.
  Player& me = call.Me;
  if (result == "Raid") StartHomeRaid(call, multiplier);
  if (result == "Sabotage") StartHomeSabotage(call, multiplier);
  if (result == "Gift") OfferGifts(call, multiplier);
  if (result == "Attack") {
    GiveReward(call.Game, me, {{"xp", 10 * multiplier}}, call.Answer);
    return 10 * multiplier;
  }
  if (result == "Energy") {
    const Int energy = call.Game.Random.Between(3, 8) * multiplier;
    me.Energy += energy;
    return energy;
  }
  if (result == "Shield") {
    // The multiplier has no effect on shields. At the limit of 10 nothing is added, though the
    // client is still shown 1.
    me.Shields = std::min(MaxHomeShields, me.Shields + 1);
    return 1;
  }
  if (result == "SoftCurrency" || result == "FarmRobbery") {
    const Int coins = call.Game.Random.Between(80, 160) * multiplier;
    me.Coins += coins;
    return coins;
  }
  return 0;
}

void HomeRoll(Call& call) {
  auto& random = call.Game.Random;
  // The multiplier is checked before ForcedHomeResult, so a roll refused for lack of energy does
  // not use up a forced result.
  const Int multiplier = HomeMultiplier(call);
  std::string won = ForcedHomeResult(call);
  if (won == "Lost")
    won.clear();
  else if (won.empty() && random.Chance(HomeWinChance))
    won = DrawHomeResult(random);
  // The symbols are fixed before the result may be renamed below, so a picky client who pays at
  // once still shows three "PickyClient" symbols.
  Json slots = SymbolsOf(random, won);
  // The client pays at once if no table is free.
  if (won.empty() || (won == "PickyClient" && !AddPickyOrder(call.Game, call.Me, multiplier))) {
    // With multiplier 3, a lost roll pays 15 coins and a picky client 300. The choice depends on
    // won, so it has to be made before won is overwritten.
    call.Me.Coins += (won.empty() ? LostRollCoins : PickyClientCoins) * multiplier;
    won = "SoftCurrency";
    call.Answer["home_move"] = {{"type", won}, {"slots", std::move(slots)}, {"val", 0}};
  } else {
    const Int value = GrantHomeResult(call, won, multiplier);
    call.Answer["home_move"] = {{"type", won}, {"slots", std::move(slots)}, {"val", value}};
  }
  // Energy is taken after the grant, so a Refusal thrown on the way costs nothing, and energy just
  // won is already included.
  call.Me.Energy -= multiplier;
  ReportActivity(call.Game, call.Me, "spend energy", multiplier);
}

// --- Raids

void OpenRaidCell(Call& call) {
  auto& raid = call.Me.State<HomeRaidState>();
  const Int number = call.Request.Number("field_no");
  // Cells are numbered from 1. Without a raid IsOpened is empty, so each number is refused.
  if (number < 1 || number > static_cast<Int>(raid.IsOpened.size())) throw Refusal("There is no such chest");
  const auto cell = static_cast<std::size_t>(number - 1);
  if (raid.IsOpened[cell]) throw Refusal("This chest is already open");
  // The number of cells opened so far is the index of the next content. It stays below 9, because
  // the chosen cell is not open yet.
  const auto opened = static_cast<std::size_t>(std::ranges::count(raid.IsOpened, true));
  // The order is cleared as it is read and so affects one cell. A text other than "bomb" or "key"
  // leaves the stored content in place.
  const std::string forced = std::exchange(call.Me.State<ForcedHomeRollState>().Cell, "");
  const Int content = forced == "bomb" ? CellWithBomb : forced == "key" ? CellWithKey : raid.Contents[opened];
  const Int coins = std::max<Int>(content, 0);
  call.Me.Coins += coins;
  call.Answer["raid_result"] = {{"slot_no", number},
                                {"pl", raid.Target},
                                {"is_bomb", content == CellWithBomb},
                                {"is_key", content == CellWithKey},
                                {"sc_bon", coins}};
  raid.IsOpened[cell] = true;
  // Bomb (0) and key (-1) both end the raid. Marking all cells as opened makes further requests
  // fail the check above, and coins from earlier cells are kept.
  if (content <= 0) raid.IsOpened.assign(raid.IsOpened.size(), true);  // the raid is over
}

// --- Sabotage

void ExecuteSabotage(Call& call) {
  auto& sabotage = call.Me.State<HomeSabotageState>();
  const Int target = call.Request.Number("target_no");
  // The sabotage has already expired in the second that Expires names.
  if (sabotage.Target == 0 || sabotage.Expires <= call.Game.Now()) throw Refusal("{{I_SABOTAGE_EXPIRED}}");
  if (target < 1 || target > SabotageTargets) throw Refusal("There is no such target");
  Player& victim = call.Game.PlayerOf(sabotage.Target);
  // The chance to be blocked is shields out of 3: none without shields, 1 in 3 with one, 2 in 3
  // with two or more.
  const Int shields = std::min(victim.Shields, SabotageTargets - 1);  // one target is always unprotected
  // The order is used once. Any text other than "blocked" makes the sabotage hit, whatever shields
  // there are.
  const std::string forced = std::exchange(call.Me.State<ForcedHomeRollState>().Sabotage, "");
  const bool isBlocked =
      forced == "blocked" || (forced.empty() && call.Game.Random.Between(1, SabotageTargets) <= shields);
  // A hit earns 250 coins and a blocked attempt 50, each times the multiplier, so 500 or 100 with
  // multiplier 2.
  const Int coins = (isBlocked ? SabotageCoins / 5 : SabotageCoins) * sabotage.Multiplier;
  // A forced block can meet a victim without shields, and the number must not fall below 0.
  if (isBlocked && victim.Shields > 0) --victim.Shields;
  if (!isBlocked) DestroyElement(victim, target);
  call.Me.Coins += coins;
  call.Me.State<RestaurantState>().RevengeAt = call.Game.Now() + RevengeDelay;
  // The victim is added after DestroyElement, so the profile already contains the new damage.
  AddVictim(call, victim.Id);
  call.Answer["sabotage_result"] = {{"pl", victim.Id},
                                    {"block", isBlocked},
                                    {"sh", isBlocked ? std::max<Int>(0, shields - 1) : shields},
                                    {"sc_stolen", coins}};
  // Clearing the target lets each sabotage be carried out only once.
  sabotage = {};
}

Int RepairCostOf(Int element) {
  // The three elements cost 40, 80 and 120.
  return element * RepairCost;
}

void RepairSabotage(Call& call) {
  auto& destroyed = call.Me.State<RestaurantState>().Destroyed;
  const Int number = call.Request.Number("no");
  // The list can be shorter than the number asked for, even empty, so the range is tested before
  // the element is read. Anything but 0 means destroyed.
  const bool isDestroyed = number >= 1 && number <= static_cast<Int>(destroyed.size()) &&
                           destroyed[static_cast<std::size_t>(number - 1)] != 0;
  if (!isDestroyed) throw Refusal("There is nothing to repair");
  if (call.Me.Coins < RepairCostOf(number)) throw Refusal("You need more coins");
  call.Me.Coins -= RepairCostOf(number);
  destroyed[static_cast<std::size_t>(number - 1)] = 0;
}

// --- The player's data

// The costs of repairs are part of the sabotage, so it is sent as soon as something can be repaired.
Json OwnHomeGames(Game&, Player& me) {
  Json games = Json::object();
  const auto& raid = me.State<HomeRaidState>();
  // A finished raid is still included, with a grid in which all cells are open.
  if (raid.Target != 0)
    games["raid"] = {{"pl", raid.Target}, {"sc_max", raid.Max}, {"mul", raid.Multiplier}, {"grid", raid.IsOpened}};
  const auto& sabotage = me.State<HomeSabotageState>();
  const auto& destroyed = me.State<RestaurantState>().Destroyed;
  // The sabotage part is left out only if none is pending, no list of damage exists and RevengeAt
  // has not been set.
  if (sabotage.Target == 0 && destroyed.empty() && me.State<RestaurantState>().RevengeAt == 0) return games;
  Json costs = Json::array();
  for (Int element = 1; element <= SabotageTargets; ++element) costs.push_back(RepairCostOf(element));
  games["sabotage"] = {{"pl", sabotage.Target},
                       {"exp", sabotage.Expires},
                       {"mul", sabotage.Multiplier},
                       {"prot", 0},
                       {"repair", std::move(costs)}};
  return games;
}

std::string FirstWord(const CommandArguments& arguments) {
  // A command without a word stores an empty text, which cancels an earlier order.
  return arguments.Words.empty() ? "" : arguments.Words[0];
}

const FeatureRegistration HomeRollFeature({.Name = "home roll",
                                           .Tasks = {{"cooking/homeroll", HomeRoll},
                                                     {"cooking/executeraid", OpenRaidCell},
                                                     {"cooking/executesabotage", ExecuteSabotage},
                                                     {"cooking/repairsabotage", RepairSabotage}},
                                           .Members = {{"mini_games", OwnHomeGames}},
                                           .Commands = {{"homeroll",
                                                         "sets the result of the next home rolls, such as Raid or Lost",
                                                         {"result", "[rolls]"},
                                                         [](Call& call, const CommandArguments& arguments) {
                                                           auto& forced = call.Me.State<ForcedHomeRollState>();
                                                           forced.Result = FirstWord(arguments);
                                                           forced.Rolls = arguments.Number(1, 1);
                                                         }},
                                                        {"raidcell",
                                                         "sets what the next cell of a raid contains: key or bomb",
                                                         {"content"},
                                                         [](Call& call, const CommandArguments& arguments) {
                                                           call.Me.State<ForcedHomeRollState>().Cell =
                                                               FirstWord(arguments);
                                                         }},
                                                        {"sabotage",
                                                         "sets how the next sabotage ends: hit or blocked",
                                                         {"result"},
                                                         [](Call& call, const CommandArguments& arguments) {
                                                           call.Me.State<ForcedHomeRollState>().Sabotage =
                                                               FirstWord(arguments);
                                                         }}}});

}  // namespace

}  // namespace Server
