/*
 * Pays out what players have earned: gifts, the daily calendar, season pass tiers and gift codes.
 * A handler first checks the claim and works out the reward record, then passes it to GiveReward,
 * which fills the answer. Attack points take a way of their own: they are summed and go through
 * AddScore, which needs a battle and may refuse, so it runs before anything is given or marked as
 * taken. On each tick, bots also send the return gifts that ReturnGiftLater has scheduled.
 */
#include <algorithm>
#include <cctype>

#include "server/base/Text.h"
#include "server/features/battle/Battles.h"
#include "server/features/cards/Cards.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// Collecting gifts, daily rewards, season pass tiers and gift codes.

namespace Server {

namespace {

// Tier 31 uses bit 30, the highest one below the sign bit. A tier 32 would make the number
// negative for clients.
constexpr Int MaxPassTiers = 31;  // claims are a bit mask that clients read as a signed 32-bit number

// Adds attack points to the player's own line, or to the first one that is still open, of the battle that the request
// names.
void AddScore(Call& call, Int score) {
  // Rewards without attack points have to work outside of a battle too, so nothing is asked of the
  // request in that case.
  if (score == 0) return;
  if (!call.Request.Has("battle_id")) throw Refusal("{{T_THERE_MUST_BE_ACTIVE_BATTLE}}");
  Battle& battle = BattleOf(call.Game, call.Request.Number("battle_id"));
  const Int side = SideOf(battle, call.Me.Guild);
  if (side == 0) throw Refusal("Your guild is not in this battle");
  if (HasFoughtForOthers(battle, call.Me, side)) throw Refusal("{{T_FOUGHT_FOR_OTHERS}}");
  Int line = LineForAttackPoints(call.Game, battle, call.Me);
  Fighter& fighter = FighterOf(battle, line, call.Me);
  fighter.Score += score;
  PublishFighter(call, battle, line, fighter, Json::object());
}

// Converts each joker to the card that the player chose.
Json ChosenCards(Call& call, const std::vector<Int>& ids, const std::vector<Int>& cards) {
  // The ids have lost their duplicates by now, so the same joker sent twice with two cards is
  // refused here.
  if (cards.size() != ids.size()) throw Refusal("Choose one card for each joker");
  for (Int id : ids)
    if (GiftsOf(call.Me).at(id).value("layout", "") != "JokerCard") throw Refusal("This gift is not a joker");
  Json rewards = Json::array();
  for (Int card : cards) {
    if (!IsInCardEvent(call.Game, card)) throw Refusal("{{T_CARD_EVENT_INACTIVE}}");
    rewards.push_back({{"items", {card}}, {"items_amount", {1}}});
  }
  return rewards;
}

// Runs in three stages: look up all gifts, credit the attack points, then give the rewards and
// erase the gifts. One missing gift or a refused battle therefore stops the request before any
// reward is given.
void CollectGift(Call& call) {
  auto ids =
      call.Request.Has("gift_ids") ? call.Request.List("gift_ids") : std::vector<Int>{call.Request.Number("gift_id")};
  auto cards = call.Request.List("card_ids");
  auto& gifts = GiftsOf(call.Me);
  // `unique` drops only neighbouring duplicates, hence the sorting: 7, 3, 7 becomes 3, 7.
  // Otherwise a gift named twice would be paid twice.
  std::ranges::sort(ids);
  ids.erase(std::ranges::unique(ids).begin(), ids.end());
  Json all = Json::array();
  Int score = 0;
  for (Int id : ids) {
    auto gift = gifts.find(id);
    if (gift == gifts.end()) throw Refusal("This gift no longer exists");
    all.push_back(RewardOf(gift->second));
    score += all.back().value("score", Int{0});
  }
  // The chosen cards replace the contents of the jokers altogether. One reward is made for each
  // card, so it doesn't matter which joker a card was meant for.
  if (!cards.empty()) all = ChosenCards(call, ids, cards);
  AddScore(call, score);
  for (const auto& reward : all) GiveReward(call.Game, call.Me, reward, call.Answer);
  for (Int id : ids) gifts.erase(id);
}

// Listing the gifts also removes the expired ones from the saved state. An end of 0 means that the
// gift doesn't expire, and a gift is still listed in the very second of its end.
Json OwnGifts(Game& game, Player& me) {
  auto& gifts = GiftsOf(me);
  std::erase_if(gifts, [&](const auto& gift) {
    Int end = gift.second.value("expts", Int{0});
    return end > 0 && end < game.Now();
  });
  return ObjectById(gifts);
}

void GetGifts(Call& call) {
  call.Answer["gifts"] = OwnGifts(call.Game, call.Me);
}

// The calendar continues from the last claimed day and wraps around at the end.
void CollectDaily(Call& call) {
  Int now = call.Game.Now();
  // Compares calendar days, not the time that has passed: a claim just before the day changes
  // allows the next one just after it.
  if (call.Me.DailyTaken / SecondsPerDay == now / SecondsPerDay)
    throw Refusal("You have already collected today's reward");
  // Sorted by day, whatever the order of the static data is, so that upper_bound can find the next
  // one.
  std::map<Int, Json> calendar;
  for (const auto& [id, entry] : call.Game.StaticData.Entries("static_dailyloginrewards"))
    calendar[entry.value("day", Int{0})] = entry.value("reward", Json::object());
  // With the days 1 to 3 and day 2 claimed last, this finds day 3. After day 3 it reaches the end,
  // and the calendar starts again at day 1.
  auto day = calendar.upper_bound(call.Me.DailyDay);
  if (day == calendar.end()) day = calendar.begin();
  call.Me.DailyTaken = now;
  // `day` is still at the end only if the calendar is empty. Then the days run from 1 to 14 by
  // themselves, 13 to 14 and 14 to 1, and each gives 10 "en".
  call.Me.DailyDay = day == calendar.end() ? call.Me.DailyDay % 14 + 1 : day->first;
  GiveReward(call.Game, call.Me, day == calendar.end() ? Json{{"en", 10}} : day->second, call.Answer);
}

struct Tier {
  Int Points = 0, Repeat = 0;
  Json Free = Json::object(), Premium = Json::object();
  bool Final = false;
};

// Tier numbers are reused in each season, so an entry must match the running season as well.
Tier TierOf(const Game& game, Int number) {
  for (const auto& [id, entry] : game.StaticData.Entries("static_seasonpasses")) {
    if (entry.value("no", Int{0}) != number || entry.value("season_no", Int{0}) != game.World.Season.Number) continue;
    auto final = entry.find("final");
    // The flag may be a number or a boolean in the data. JSON values of these two kinds are never
    // equal, so it takes both comparisons to recognise 0 and false.
    return {entry.value("pts", Int{0}), entry.value("repeat_pts", Int{0}), entry.value("normal", Json::object()),
            entry.value("premium", Json::object()), final != entry.end() && *final != 0 && *final != false};
  }
  throw Refusal("The season pass has no such tier");
}

// The final tier is repeatable, each time for more points, so it has a counter instead of a bit.
void TakeTier(const SeasonPass& pass, const Tier& tier, Int number, Int& bits, Int& finals) {
  // For a final tier with 3000 points and a repeat of 500, the first claim needs 3000 points and
  // the third 3000 + 2 * 500 = 4000.
  if (pass.Points < tier.Points + (tier.Final ? finals * tier.Repeat : 0)) throw Refusal("{{SERVER-SEASON-OVER}}");
  if (tier.Final) {
    ++finals;
    return;
  }
  Int bit = Int{1} << (number - 1);
  if (bits & bit) throw Refusal("You have already collected this reward");
  bits |= bit;
}

// One request can claim a free tier, a premium tier or both, with 0 for the one that isn't wanted.
void CollectSeasonPass(Call& call) {
  Int free = call.Request.Number("no_normal", 0), premium = call.Request.Number("no_premium", 0);
  if (free < 0 || premium < 0 || std::max(free, premium) < 1 || std::max(free, premium) > MaxPassTiers)
    throw Refusal("The season pass has no such tier");
  // The claims are noted in a copy. If the premium half or the attack points are refused, the free
  // tier is not marked as taken either.
  SeasonPass pass = call.Me.Pass;
  std::vector<Json> rewards;
  if (free > 0) {
    Tier tier = TierOf(call.Game, free);
    TakeTier(pass, tier, free, pass.Taken, pass.FinalsTaken);
    rewards.push_back(tier.Free);
  }
  if (premium > 0) {
    if (pass.PremiumUntil <= call.Game.Now()) throw Refusal("{{SERVER-SEASON-OVER}}");
    Tier tier = TierOf(call.Game, premium);
    TakeTier(pass, tier, premium, pass.PremiumTaken, pass.PremiumFinalsTaken);
    rewards.push_back(tier.Premium);
  }
  Int score = 0;
  for (const auto& reward : rewards) score += reward.value("score", Int{0});
  AddScore(call, score);
  // Stored before the rewards are given, because writing the copy back later would undo whatever
  // GiveReward changes in the pass.
  call.Me.Pass = pass;
  for (const auto& reward : rewards) GiveReward(call.Game, call.Me, reward, call.Answer);
}

// Bots thank for a gift with one of their own.
struct GiftReturnState {
  // One entry for each bot, so several gifts to the same bot within the delay are returned with a
  // single one.
  std::map<Int, Int> DueAt;  // by the bot's player id

  SAVED_FIELDS(GiftReturnState, DueAt)
};

// Only players who are online are served; for the others the entries wait. Erasing yields the next
// entry, so the loop advances by itself only past those that aren't due.
void ReturnGifts(Game& game) {
  for (Int id : game.OnlinePlayers()) {
    Player* player = game.FindPlayer(id);
    if (player == nullptr) continue;
    auto& dueAt = player->State<GiftReturnState>().DueAt;
    for (auto due = dueAt.begin(); due != dueAt.end();) {
      if (due->second > game.Now()) {
        ++due;
        continue;
      }
      MarkBotSeen(game, due->first);
      SendGift(game, *player, {{"layout", "Normal"}, {"sender", due->first}, {"type", "Energy"}, {"cnt", 5}}, 30);
      due = dueAt.erase(due);
    }
  }
}

// Each kind that `gift` can order, with its contents.
const std::map<std::string, Json> OrderedGifts = {
    {"present", {{"layout", "Normal"}, {"type", "Energy"}, {"cnt", 10}, {"type2", "Xp"}, {"cnt2", 25}}},
    {"points", {{"layout", "Normal"}, {"type", "Score"}, {"cnt", 500}}},
    {"friend", {{"layout", "Facebook"}, {"type", "Gems"}, {"cnt", 5}}},
    {"item", {{"layout", "Normal"}, {"items", {101}}, {"items_amount", {2}}}},
    {"card", {{"layout", "ItemSent"}, {"items", {3013}}, {"items_amount", {1}}}},
    {"joker", {{"layout", "JokerCard"}, {"items", {401}}, {"items_amount", {1}}}},
    {"loss", {{"layout", "XpLost"}, {"type", "XpLost"}, {"cnt", 50}}},
    {"shield", {{"layout", "ShieldLost"}, {"type", "ShLost"}, {"cnt", 1}}},
    {"protection", {{"layout", "XpProtect"}, {"type", "XpProtect"}, {"cnt", 1}}},
};

void OrderGift(Call& call, const CommandArguments& arguments) {
  auto ordered = OrderedGifts.find(arguments.Words.empty() ? "present" : arguments.Words[0]);
  if (ordered == OrderedGifts.end()) throw Refusal("There is no such gift");
  Json gift = ordered->second;
  Guild* guild = call.Game.FindGuild(call.Me.Guild);
  auto sender = guild == nullptr ? std::vector<Int>() : guild->Members;
  std::erase(sender, call.Me.Id);
  // The sender is the first guild member other than the player. Without a guild, or alone in it,
  // the gift has none.
  if (!sender.empty() && gift.value("type", "") != "XpProtect") gift["sender"] = sender.front();
  SendGift(call.Game, call.Me, gift, 7);
  Int hours = arguments.Number(1);
  // Replaces the 7 days from above. The new gift is taken to be the last in the map, which relies
  // on NewId handing out rising ids.
  if (hours > 0) GiftsOf(call.Me).rbegin()->second["expts"] = call.Game.Now() + hours * SecondsPerHour;
}

struct GiftCodeState {
  std::set<std::string> Used;

  SAVED_FIELDS(GiftCodeState, Used)
};

// Each code with its reward. The codes are not part of the static data, because players could read them there.
const std::map<std::string, Json> GiftCodes = {{"HARBOUR", {{"en", 25}, {"gems", 20}}}, {"LANTERN", {{"gems", 50}}}};

void CollectCode(Call& call) {
  std::string code = Trim(call.Request.Text("code"));
  // Codes are compared and remembered in upper case, so another spelling doesn't count as a new
  // code. The letter is taken as unsigned because toupper is undefined for negative values.
  std::ranges::transform(code, code.begin(), [](unsigned char letter) { return std::toupper(letter); });
  auto& used = call.Me.State<GiftCodeState>().Used;
  if (!GiftCodes.contains(code)) throw Refusal("{{SERVER-GIFT-CODE-INVALID}}");
  if (used.contains(code)) throw Refusal("{{I_LINK_GIFT_ALREADY_RECEIVED}}");
  used.insert(code);
  GiveReward(call.Game, call.Me, GiftCodes.at(code), call.Answer);
}

// The guilds of a past battle or season may play in another division now.
void AddGuildsOfGifts(Call& call) {
  for (const auto& [id, gift] : GiftsOf(call.Me))
    for (const char* key : {"g1", "g2", "guild_id"}) AddGuildSummary(call.Game, gift.value(key, Int{0}), call.Answer);
}

const FeatureRegistration GiftsFeature({.Name = "gifts",
                                        .Tasks = {{"player/getgifts", GetGifts},
                                                  {"player/collectgift", CollectGift},
                                                  {"player/collectdailyreward", CollectDaily},
                                                  {"player/collectseasonpass", CollectSeasonPass},
                                                  {"player/collectgiftcode", CollectCode}},
                                        .Members = {{"gifts", OwnGifts}},
                                        .Commands = {{"gift",
                                                      "Sends you a gift: present, points, friend, item, card, joker, "
                                                      "loss, shield or protection",
                                                      {"[kind]", "[hours to last]"},
                                                      OrderGift}},
                                        .OnLogin = AddGuildsOfGifts,
                                        .OnTick = ReturnGifts});

}  // namespace

// `to` is the player who gets the return gift and `from` the bot that sends it. Another call for
// the same bot moves the time back to 30 seconds from now.
void ReturnGiftLater(Game& game, Player& to, const Player& from) {
  constexpr Int delay = 30;
  if (from.IsBot()) to.State<GiftReturnState>().DueAt[from.Id] = game.Now() + delay;
}

}  // namespace Server
