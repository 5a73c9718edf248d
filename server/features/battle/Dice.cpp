/*
 * Throws three weighted dice and values the coins they show. ThrowDice draws a result by weight
 * and passes it to ForcedDiceResult, so random and ordered throws build their slots in the same
 * way. Near misses and mixed throws end in PayForCoins, which turns them into coin results.
 */
#include "server/features/battle/Dice.h"

#include <array>

namespace Server {

namespace {

constexpr std::array<const char*, 7> Symbols = {"Attack", "Crit", "Energy", "Xp", "BigXp", "Shield", "Gift"};

struct ResultWeight {
  const char* Result;
  Int Weight;
};
constexpr ResultWeight ResultWeights[] = {{"Attack", 28}, {"Crit", 7}, {"Energy", 8},    {"Xp", 8},    {"BigXp", 3},
                                          {"Shield", 5},  {"Gift", 3}, {"NearMiss", 18}, {"Mixed", 20}};

DiceResult PayForCoins(std::vector<std::string> slots) {
  bool isBig = std::ranges::count(slots, "BigXp") > std::ranges::count(slots, "Xp");
  return {isBig ? "BigXp" : "Xp", std::move(slots)};
}

// Two equal symbols, and then another one.
DiceResult NearMissResult(Random& random) {
  std::string pair = random.Pick(Symbols), last = random.Chance(0.8) ? "Xp" : "BigXp";
  // A pair of coins needs another symbol last, or it could become a win. Other pairs get their
  // coin from the last slot.
  if (pair == "Xp" || pair == "BigXp") last = random.Pick(std::array{"Attack", "Crit", "Energy", "Shield", "Gift"});
  return PayForCoins({pair, pair, last});
}

DiceResult MixedResult(Random& random) {
  auto symbols = Symbols;
  random.Shuffle(symbols);
  std::vector<std::string> slots(symbols.begin(), symbols.begin() + 3);
  bool hasCoin = std::ranges::count(slots, "Xp") + std::ranges::count(slots, "BigXp") > 0;
  // The three symbols differ and include no coin, so this cannot create a pair.
  if (!hasCoin) slots[static_cast<std::size_t>(random.Between(0, 2))] = "Xp";
  return PayForCoins(std::move(slots));
}

}  // namespace

DiceResult ThrowDice(Random& random) {
  Int all = 0;
  for (const auto& chance : ResultWeights) all += chance.Weight;
  Int left = random.Between(1, all);
  // The weights add up to 100. A draw of 40 passes Attack (28) and Crit (7), and the remaining 5
  // lies within Energy's 8.
  auto chance = std::begin(ResultWeights);
  while (left > chance->Weight) left -= (chance++)->Weight;
  return ForcedDiceResult(random, chance->Result);
}

// Three "Xp" give 9, doubled to 18. Needs filled slots, so callers must first rule out an empty
// result by its Type.
Int CoinValue(const DiceResult& dice) {
  Int value = 0;
  for (const auto& face : dice.Slots) value += face == "Xp" ? 3 : face == "BigXp" ? 6 : 0;
  return dice.IsWin() ? 2 * value : value;
}

DiceResult ForcedDiceResult(Random& random, const std::string& result) {
  if (result == "NearMiss") return NearMissResult(random);
  if (result == "Mixed") return MixedResult(random);
  bool isKnown = std::ranges::find(Symbols, result) != Symbols.end();
  return isKnown ? DiceResult{result, {result, result, result}} : DiceResult{};
}

}  // namespace Server
