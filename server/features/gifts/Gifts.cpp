/*
 * Stores the gift list and converts between gifts and reward records. A gift has numbered slots of
 * a type and a count, which clients show, while a reward has one key for each kind of amount.
 * GiftFrom and RewardOf translate in either direction, and RewardSum merges several rewards before
 * they become one gift.
 */
#include "server/features/gifts/Gifts.h"

#include <map>

#include "server/game/Rules.h"

namespace Server {

namespace {

struct GiftSlot {
  const char *Type, *Count;
};
constexpr GiftSlot GiftSlots[] = {{"type", "cnt"}, {"type2", "cnt2"}, {"type3", "cnt3"}};

// Types that are missing here, such as "XpLost", add nothing to a reward.
const std::map<std::string, const char*> RewardKeys = {
    {"Xp", "xp"},       {"SuperXp", "xp"},       {"Energy", "en"}, {"SuperEnergy", "en"},
    {"Score", "score"}, {"SuperScore", "score"}, {"Gems", "gems"}, {"SeasonPassPoints", "spass_pts"},
};

struct GiftState {
  std::map<Int, Json> Gifts;  // the fields of a gift depend on its layout

  SAVED_FIELDS(GiftState, Gifts)
};

}  // namespace

std::map<Int, Json>& GiftsOf(Player& player) {
  return player.State<GiftState>().Gifts;
}

void SendGift(Game& game, Player& player, Json gift, Int daysToLast) {
  if (player.IsBot()) return;  // bots never collect gifts
  gift["ts"] = game.Now();
  // Overwrites an end that the caller has put into the gift. 0 means that it doesn't expire.
  gift["expts"] = daysToLast > 0 ? game.Now() + daysToLast * SecondsPerDay : 0;
  GiftsOf(player)[game.NewId()] = std::move(gift);
  game.MarkChanged(player.Id);
}

Json GiftFrom(const Json& reward) {
  Json gift = Json::object();
  auto slot = std::begin(GiftSlots);
  for (auto [key, type] : {std::pair("xp", "Xp"), std::pair("en", "Energy"), std::pair("gems", "Gems"),
                           std::pair("score", "Score"), std::pair("spass_pts", "SeasonPassPoints")}) {
    Int amount = reward.value(key, Int{0});
    // Zero amounts use up no slot: 25 xp and 5 gems become "type" Xp and "type2" Gems.
    if (amount == 0 || slot == std::end(GiftSlots)) continue;
    gift[slot->Type] = type;
    gift[slot->Count] = amount;
    ++slot;
  }
  for (const char* key : {"items", "items_amount"})
    if (reward.contains(key)) gift[key] = reward[key];
  return gift;
}

void RewardSum::Add(const Player& player, const Json& reward, Int times) {
  if (times <= 0) return;
  for (const char* key : {"xp", "en", "gems"}) _amounts[key] += times * reward.value(key, Int{0});
  const auto level = static_cast<double>(LevelStart(player.Level + 1) - LevelStart(player.Level));
  // The percentage refers to the span of the player's present level: 5 % of 1000 is 50. Fractions
  // are cut off before multiplying by `times`.
  _amounts["xp"] += times * static_cast<Int>(reward.value("xp_pct", 0.0) / 100 * level);
  const auto items = reward.value("items", std::vector<Int>()),
             counts = reward.value("items_amount", std::vector<Int>());
  // An item without an amount counts once.
  for (std::size_t at = 0; at < items.size(); ++at) _items[items[at]] += times * (at < counts.size() ? counts[at] : 1);
}

// Only xp, en and gems are summed, so the amounts fit into the three slots.
Json RewardSum::Gift() const {
  Json reward = _amounts;
  if (!_items.empty()) reward["items"] = Json::array(), reward["items_amount"] = Json::array();
  for (const auto& [item, count] : _items) {
    reward["items"].push_back(item);
    reward["items_amount"].push_back(count);
  }
  return GiftFrom(reward);
}

Json RewardOf(const Json& gift) {
  Json reward = Json::object();
  for (const auto& slot : GiftSlots) {
    auto kind = RewardKeys.find(gift.value(slot.Type, ""));
    // Added rather than assigned, since two types can share a key: Xp 25 and SuperXp 50 give 75
    // xp.
    if (kind != RewardKeys.end())
      reward[kind->second] = reward.value(kind->second, Int{0}) + gift.value(slot.Count, Int{0});
  }
  for (const char* key : {"items", "items_amount"})
    if (gift.contains(key)) reward[key] = gift[key];
  return reward;
}

}  // namespace Server
