/*
 * Serves albums, card requests and gifts between players, the exchange of spare copies for pack
 * keys, and rewards for full sets and card events. Handlers that trade check everything first and
 * throw a Refusal before they take or record a card. Trades, cooldowns and granted rewards are
 * kept in the player's CardState; the sending and request limits have no counters but are worked
 * out from the recorded trades. A request is a message in the guild's card channel, tied by its id
 * to the answer of a bot or a player. Static data decides which sets, levels and events apply.
 */
#include <algorithm>

#include "server/base/Text.h"
#include "server/features/cards/BotCards.h"
#include "server/features/cards/Cards.h"
#include "server/features/chat/Chats.h"
#include "server/features/chests/Chests.h"
#include "server/features/events/Events.h"
#include "server/features/friends/Friends.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/Rules.h"

// Collecting, requesting and trading cards.

namespace Server {

namespace {

constexpr Int CardSendsPerDay = 5, CardEventHours = 168, ExchangeHours = 48;
constexpr const char* CardEventGroup = "static_cardevents";
constexpr const char* CardExchangeGroup = "static_cardexchangeevents";

bool IsCard(const Game& game, Int item) {
  return ItemType(game, item) == "Card";
}

// A bot's album is generated from its id and grows with its level and with the cards that it is given.
Json Album(Game& game, const Player& player) {
  // A copy, so the generated cards are not written to the bot's own items.
  std::map<Int, Int> held = player.Items;
  if (player.IsBot()) {
    // The fixed seed repeats the same draws while the level and the static data stay the same, so
    // nothing has to be saved. At level 20 a draw below 30 is a hit; from level 51 on each draw
    // is. Another draw inside this loop would change the albums.
    Random random(static_cast<std::uint64_t>(player.Id), "album");
    for (const auto& [key, item] : game.StaticData.Entries("static_items"))
      if (item.value("t", "") == "Card" && random.Between(0, 60) < 10 + player.Level)
        held[ToNumber(key).value_or(0)] += random.Between(1, 3);
  }
  Json cards = Json::array();
  for (auto [item, count] : held)
    if (IsCard(game, item)) cards.push_back({{"id", item}, {"c", count}});
  return cards;
}

void GetCards(Call& call) {
  const Player& owner = call.Game.PlayerOf(call.Request.Number("player_id"));
  call.Answer["player_cards"] = {{std::to_string(owner.Id), Album(call.Game, owner)}};
}

// One card that was sent or requested; a gift of three cards is stored as three trades. Partner is
// the receiver, or 0 for a request.
struct CardTrade {
  std::string Type;
  Int Card = 0, Time = 0, ExchangeEvent = 0, Partner = 0;

  Json View() const {
    return {{"id", Card}, {"sc", 1}, {"d", Time}, {"t", Type}, {"ex_id", ExchangeEvent}, {"p", Partner}};
  }

  SAVED_FIELDS(CardTrade, Type, Card, Time, ExchangeEvent, Partner)
};

struct CardEventRewards {
  Int Threshold = 0;  // the last one that was rewarded

  SAVED_FIELDS(CardEventRewards, Threshold)
};

struct CardState {
  std::map<Int, CardTrade> Trades;
  std::map<Int, Int> CooldownEnds;  // of the duplicate exchange, by chest id
  std::set<std::string> RewardedSets;
  std::map<Int, CardEventRewards> EventRewards;  // by event id

  SAVED_FIELDS(CardState, Trades, CooldownEnds, RewardedSets, EventRewards)
};

// The same exchange event comes back every few days. What was traded during its last run does not count then.
std::map<Int, CardTrade>& RecentTrades(const Game& game, Player& me) {
  // Expired entries are erased from the player's state on reading, which is why a mutable player
  // is needed. Without a running event run.Id is 0 and only the trade's time counts.
  EventRun run = RunningEvent(game, CardExchangeGroup, ExchangeHours);
  auto& trades = me.State<CardState>().Trades;
  std::erase_if(trades, [&](const auto& entry) {
    const CardTrade& trade = entry.second;
    return trade.Time > game.Now() ||  // the clock has been set back
           trade.Time < game.Now() - 7 * SecondsPerDay ||
           (trade.ExchangeEvent != 0 && trade.ExchangeEvent == run.Id && trade.Time < run.Start);
  });
  return trades;
}

Json OwnTrades(Game& game, Player& me) {
  return ObjectById(RecentTrades(game, me), &CardTrade::View);
}

// Counts the cards in trades of one type: during the given exchange event, or in the last day if `exchange` is 0.
Int CountTraded(const Game& game, Player& me, const char* type, Int exchange) {
  Int cards = 0;
  for (const auto& [id, trade] : RecentTrades(game, me)) {
    // Trades of the running event need no time check, since RecentTrades has dropped those of its
    // earlier run. The daily limit is a sliding window, not a calendar day: a card sent at 18:00
    // counts until 18:00 on the next day.
    bool counts = exchange != 0 ? trade.ExchangeEvent == exchange : trade.Time >= game.Now() - SecondsPerDay;
    if (trade.Type == type && counts) ++cards;
  }
  return cards;
}

void AddTrade(Game& game, Player& me, const char* type, Int card, Int exchange, Int partner) {
  me.State<CardState>().Trades[game.NewId()] = {type, card, game.Now(), exchange, partner};
}

struct SetCard {
  Int Id = 0;
  Int Level = 0;  // from which a player can get it
};

std::vector<SetCard> CardsOf(const Json& set) {
  std::vector<SetCard> cards;
  for (int position = 1; position <= 9; ++position) {
    const Int card = set.value("c" + std::to_string(position), Int{0});
    if (card == 0) continue;
    // With c1 and c3 filled and c2 missing, the card of c3 is the second one and takes its level
    // from l2.
    const Int own = set.value("l" + std::to_string(cards.size() + 1), Int{0});  // counted without empty positions
    // A card's own level can only raise the level of its set: 5 in a set of level 8 gives 8.
    cards.push_back({card, std::max(own, set.value("lvl", Int{0}))});
  }
  return cards;
}

bool HasCard(const Json& set, Int card) {
  return std::ranges::count(CardsOf(set), card, &SetCard::Id) > 0;
}

// The kind of exchange event that trades a golden or diamond card, or an empty text for other cards.
std::string ExchangeKind(const Game& game, Int card) {
  // Throws if the item is unknown, so callers check IsCard first.
  const Json& item = game.StaticData.Entries("static_items").at(std::to_string(card));
  std::string kind = item.value("dc", false) ? "Diamond" : item.value("gc", false) ? "Golden" : "";
  if (kind.empty()) return kind;
  // A golden or diamond card in an event set needs another kind of exchange, such as GoldenEvent.
  // CheckExchange compares the result with the t field of the running exchange event.
  for (const auto& [key, set] : game.StaticData.Entries("static_carddecks"))
    if (set.value("t", "") == "Event" && HasCard(set, card)) return kind + "Event";
  return kind;
}

// Events have limits of their own, so a card that needs no event must not name one.
void CheckExchange(const Game& game, Int card, Int exchange) {
  std::string kind = ExchangeKind(game, card);
  if (kind.empty()) {
    if (exchange != 0) throw Refusal("This card is not part of the exchange");
    return;
  }
  EventRun run = RunningEvent(game, CardExchangeGroup, ExchangeHours);
  // The client must name the event that is running now, and the kind must match exactly: a Golden
  // event does not trade a GoldenEvent card.
  if (run.Id == 0 || run.Id != exchange ||
      game.StaticData.Entries(CardExchangeGroup).at(std::to_string(run.Id)).value("t", "") != kind)
    throw Refusal("{{I_CARD_EXCHANGE_OVER}}");
}

// Sets open with the player's level.
bool IsOpen(const Json& set, const Player& player) {
  return set.value("lvl", Int{0}) <= player.Level;
}

void RequestCard(Call& call) {
  Int card = call.Request.Number("item_id"), exchange = call.Request.Number("exchange_event_id", 0);
  const char* type = exchange != 0 ? "RequestGolden" : "Request";
  if (!IsCard(call.Game, card)) throw Refusal("There is no such card");
  if (!CanReceive(call.Game, call.Me, card)) throw Refusal("{{T_CARD_SET_LOCKED}}");
  CheckExchange(call.Game, card, exchange);
  // One request per sliding day, or one per run of an exchange event. The two types are counted
  // apart, so an exchange request does not use up the daily one.
  if (CountTraded(call.Game, call.Me, type, exchange) > 0)
    throw Refusal(exchange != 0 ? "{{T_CARD_EXCHANGE_REQUEST_LIMIT}}" : "{{T_CARD_REQUEST_LIMIT}}");
  Guild& guild = call.Game.GuildOf(call.Me);
  // The same id goes into the bot's schedule and the chat message. The bot waits at least 15
  // seconds, so the message is there when it looks.
  Int id = call.Game.NewId();
  AnswerCardRequestLater(call.Game, guild, id);
  AddTrade(call.Game, call.Me, type, card, exchange, 0);
  Json entry = {{"msg", ""}, {"t", "CollectibleRequest"}, {"sc_id", card}, {"req_id", id}, {"ex_id", exchange}};
  call.Answer.update(PostMessage(call.Game, {Channel::Kind::Cards, guild.Id}, call.Me.Id, std::move(entry)));
}

// Marks the chat message of a card request as fulfilled.
void MarkAnswered(Call& call, Int request, Int receiver, const std::vector<Int>& cards) {
  Channel channel{Channel::Kind::Cards, call.Game.GuildOf(call.Me).Id};
  for (auto& [key, message] : Messages(call.Game, channel).items()) {
    if (message.value("req_id", Int{0}) != request) continue;
    // Checked before the message is changed: the receiver must be its author, and the card asked
    // for must be among those given.
    if (message["p"] != receiver || std::ranges::count(cards, message.value("sc_id", Int{0})) == 0)
      throw Refusal("This card does not match the request");
    message["req_id"] = 0;
    call.Answer.update(PublishMessage(call.Game, channel, key, call.Me.Id));
    return;
  }
  // Answered requests hold 0 instead of their id, so the loop passes them by and ends here.
  throw Refusal("{{I_CARD_REQUEST_ANSWERED}}");
}

void GiveCards(Call& call) {
  auto cards = call.Request.List("item_ids");
  Player& receiver = call.Game.PlayerOf(call.Request.Number("receiver_player_id"));
  Int exchange = call.Request.Number("exchange_event_id", 0), request = call.Request.Number("item_request_id", 0);
  const char* type = exchange != 0 ? "SendGolden" : "Send";
  Int limit = exchange != 0 ? 1 : CardSendsPerDay;
  if (cards.empty() || receiver.Id == call.Me.Id) throw Refusal("Choose a card and a friend");
  // Counts cards, not calls: after three cards today two more pass, but a list of three is
  // refused. In an exchange event the limit of 1 rules out a list of two.
  if (CountTraded(call.Game, call.Me, type, exchange) + static_cast<Int>(cards.size()) > limit)
    throw Refusal(exchange != 0 ? "{{T_CARD_EXCHANGE_SEND_LIMIT}}" : "{{T_CARD_SEND_LIMIT}}");
  std::map<Int, Int> needed;
  for (Int card : cards) {
    if (!IsCard(call.Game, card)) throw Refusal("There is no such card");
    // One exchange id covers the whole list, so ordinary and exchange cards cannot be mixed in one
    // call.
    CheckExchange(call.Game, card, exchange);
    if (!CanReceive(call.Game, receiver, card)) throw Refusal("{{T_CARD_NOT_ALLOWED}}");
    auto held = call.Me.Items.find(card);
    // Keeps one copy back even if the list repeats a card. With 3 copies the first two pass, as 3
    // <= 1 and 3 <= 2 are false, and the third is refused because 3 <= 3.
    if (held == call.Me.Items.end() || held->second <= ++needed[card]) throw Refusal("{{T_CARD_NO_DUPLICATES}}");
  }
  // May still refuse, so it has to come before any card is taken.
  if (request != 0) MarkAnswered(call, request, receiver.Id, cards);
  for (Int card : cards) {
    AddItem(call.Me, card, -1);
    AddTrade(call.Game, call.Me, type, card, exchange, receiver.Id);
    // Album merges a bot's own items into its generated cards, so the gift shows up there.
    if (receiver.IsBot()) AddItem(receiver, card, 1);  // bots collect no gifts
  }
  const std::vector<Int> amounts(cards.size(), 1);
  SendGift(call.Game, receiver,
           {{"layout", "ItemSent"}, {"sender", call.Me.Id}, {"items", cards}, {"items_amount", amounts}});
}

void GetReceivers(Call& call) {
  Int card = call.Request.Number("card_id");
  Json receivers = Json::array(), owners = Json::array();
  std::set<Int> known;
  if (auto guild = call.Game.FindGuild(call.Me.Guild)) known.insert(guild->Members.begin(), guild->Members.end());
  for (Int id : FriendsOf(call.Me)) known.insert(id);
  for (Int id : FacebookFriendsOf(call.Game, call.Me)) known.insert(id);
  // Done after all three sources are merged, as the guild's member list holds the player too. The
  // set also removes friends who are guild members.
  known.erase(call.Me.Id);
  for (Int id : known) {
    const Player& player = call.Game.PlayerOf(id);
    if (!CanReceive(call.Game, player, card)) continue;
    Json album = Album(call.Game, player);
    bool has = std::ranges::any_of(album, [&](const Json& one) { return one["id"] == card; });
    receivers.push_back(id);
    if (has) owners.push_back(id);
  }
  call.Answer["card_receivers"] = receivers;
  call.Answer["card_owners"] = owners;
}

// Lists locked campaign sets as well; the a field tells whether the player's level is high enough.
Json UnlockedSets(const Game& game, const Player& player) {
  Json sets = Json::array();
  for (const auto& [key, set] : game.StaticData.Entries("static_carddecks"))
    if (set.value("t", "") == "Campaign")
      sets.push_back({{"id", ToNumber(key).value_or(0)}, {"a", IsOpen(set, player)}});
  return sets;
}

void GetUnlockedSets(Call& call) {
  const Player& player = call.Game.PlayerOf(call.Request.Number("player_id"));
  call.Answer["campaign_deck_ids"] = {{std::to_string(player.Id), UnlockedSets(call.Game, player)}};
}

Json OwnUnlockedSets(Game& game, Player& me) {
  return {{std::to_string(me.Id), UnlockedSets(game, me)}};
}

// The cards whose spare copies can be traded for packs.
std::set<Int> CardsForPacks(const Game& game) {
  std::set<Int> cards;
  for (const auto& [key, set] : game.StaticData.Entries("static_carddecks"))
    if (set.value("for_ex", false))
      for (const SetCard& card : CardsOf(set)) cards.insert(card.Id);
  return cards;
}

// What the player's spare copies are worth when they are traded for a pack.
Json OwnDuplicatePoints(Game& game, Player& me) {
  Int stars = 0;
  // The last copy is not for trade: 4 copies of quality 3 are worth (4 - 1) * 3 = 9 stars.
  for (Int card : CardsForPacks(game))
    if (const auto held = me.Items.find(card); held != me.Items.end())
      stars += (held->second - 1) * ItemQuality(game, card);
  return {{"cp_dups", stars}};
}

// Returns 0 if the clock was set back since: no cooldown is that long.
Int CooldownEnd(const Game& game, const Player& me, Int chest) {
  const auto& ends = me.State<CardState>().CooldownEnds;
  const auto end = ends.find(chest);
  // The end was stored as the time of the exchange plus ex_cd hours, so while the clock runs
  // forward it is at most now + longest. With ex_cd 24 and an exchange at 1000 the end is 87400;
  // if the clock then says 900, the bound is 87300 and the entry is ignored.
  const Int longest = game.StaticData.Entry("static_chests", chest).value("ex_cd", Int{0}) * SecondsPerHour;
  return end == ends.end() || end->second > game.Now() + longest ? 0 : end->second;
}

Json OwnCooldowns(Game& game, Player& me) {
  Json cooldowns = Json::object();
  for (auto [chest, end] : std::as_const(me).State<CardState>().CooldownEnds)
    cooldowns[std::to_string(chest)] = {{"id", chest}, {"next", CooldownEnd(game, me, chest)}};
  return cooldowns;
}

bool IsOnCooldown(Call& call, Int chest) {
  // Strict, so the chest is free again in the very second of the end. The 0 that SkipCooldown
  // stores counts as free too.
  return CooldownEnd(call.Game, call.Me, chest) > call.Game.Now();
}

// Trades duplicate cards for the key of a pack, which the client then opens. Each card is worth its quality in stars.
void ExchangeDuplicates(Call& call) {
  Int id = call.Request.Number("chest_id");
  const Json& chest = ChestOf(call.Game, id);
  Int price = chest.value("pr_ex", Int{0}), key = chest.value("key", Int{0});
  if (price <= 0 || key == 0) throw Refusal("This chest cannot be bought with cards");
  if (call.Me.Level < chest.value("lvl", Int{0})) throw Refusal("Your level is too low for this chest");
  if (IsOnCooldown(call, id)) throw Refusal("This chest is on cooldown");
  const std::set<Int> tradable = CardsForPacks(call.Game);
  std::map<Int, Int> given;
  Int stars = 0;
  for (Int card : call.Request.List("item_ids")) {
    auto held = call.Me.Items.find(card);
    if (!tradable.contains(card)) throw Refusal("This card cannot be traded for a pack");
    // The map adds up repeated cards in the list, so each copy is checked against what the earlier
    // ones leave.
    if (held == call.Me.Items.end() || held->second <= ++given[card])
      throw Refusal("You cannot give away your last copy");
    stars += ItemQuality(call.Game, card);
  }
  // Stars above the price are not returned: four cards of quality 3 give 12 for a price of 10, and
  // all four are taken.
  if (stars < price) throw Refusal("These cards are not worth enough");
  for (auto [card, count] : given) AddItem(call.Me, card, -count);
  call.Me.State<CardState>().CooldownEnds[id] = call.Game.Now() + chest.value("ex_cd", Int{0}) * SecondsPerHour;
  AddItem(call.Me, key, 1);
}

void SkipCooldown(Call& call) {
  Int id = call.Request.Number("chest_id"), price = ChestOf(call.Game, id).value("pr_exr", Int{0});
  // Comes before the payment, so no gems are spent on a cooldown that is over.
  if (price <= 0 || !IsOnCooldown(call, id)) throw Refusal("There is no cooldown to skip");
  if (call.Me.Gems < price) throw Refusal("{{I_NOT_ENOUGH_GEMS}}");
  call.Me.Gems -= price;
  call.Me.State<CardState>().CooldownEnds[id] = 0;
}

// Each milestone of a card event is rewarded once, even if the event returns: players keep their cards.
void RewardCardEvent(Game& game, Player& me) {
  EventRun run = RunningEvent(game, CardEventGroup, CardEventHours);
  if (run.Id == 0) return;
  const Json& event = game.StaticData.Entries(CardEventGroup).at(std::to_string(run.Id));
  Int cards = 0;
  for (const auto& set : event["d"]) {
    const Json& deck = game.StaticData.Entries("static_carddecks").at(std::to_string(set.get<Int>()));
    // Adds 1 for each owned card, whatever the number of copies. A card in two sets of the event
    // counts twice.
    for (const SetCard& card : CardsOf(deck)) cards += me.Items.contains(card.Id);
  }
  const auto& ladders = game.StaticData.Entries("static_cardeventrewards");
  const auto steps = ladders.find(std::to_string(event.value("rew", Int{0})));
  if (steps == ladders.end()) return;
  Int& rewarded = me.State<CardState>().EventRewards[run.Id].Threshold;
  // Say 30 was rewarded and the event returns with sets of which the player owns 12 cards: the
  // mark falls to 12, and a milestone of 20 can be earned again. This relies on owned cards not
  // being lost, which is why GiveCards and ExchangeDuplicates must keep the last copy.
  rewarded = std::min(rewarded, cards);  // the event may have new sets
  for (std::size_t step = 0; step < steps->second["ths"].size(); ++step) {
    Int threshold = steps->second["ths"][step];
    // With thresholds 5, 10 and 20, a mark of 5 and 12 cards, only 10 is rewarded. The thresholds
    // must ascend, because the mark moves up with each gift and lower ones that follow are
    // skipped.
    if (threshold <= rewarded || threshold > cards) continue;
    rewarded = threshold;
    Json gift = GiftFrom(StepReward(steps->second["reward"], step));
    gift.update({{"layout", "CardEvent"}, {"ce_id", run.Id}, {"th", threshold}});
    SendGift(game, me, std::move(gift));
  }
}

// Completing a set grants its reward once.
void RewardFullSets(Game& game, Player& me, std::string_view activity, Int, Int) {
  if (activity != "collect card") return;
  RewardCardEvent(game, me);
  auto& rewarded = me.State<CardState>().RewardedSets;
  for (const auto& [key, set] : game.StaticData.Entries("static_carddecks")) {
    const auto isOwned = [&](const SetCard& card) { return me.Items.contains(card.Id); };
    if (rewarded.contains(key) || !std::ranges::all_of(CardsOf(set), isOwned)) continue;
    rewarded.insert(key);
    const Json& reward = game.StaticData.Entry("static_carddeckrewards", set.value("reward", Int{0}));
    // A set without a reward entry still yields a gift, with just the layout and the id of the
    // set.
    Json gift = reward.empty() ? Json::object() : GiftFrom(reward.value("reward", Json::object()));
    gift.update({{"layout", "CardDeck"}, {"deck", ToNumber(key).value_or(0)}});
    SendGift(game, me, std::move(gift));
  }
}

void AddCardsAtLogin(Call& call) {
  call.Answer["setup"]["basic_skin_sends_per_day"] = CardSendsPerDay;
}

// An event that has begun counts the cards that the player already has.
void RewardCardEventBeforeRequest(Call& call) {
  // Can be repeated with each request, since the stored Threshold holds back milestones that were
  // already rewarded.
  RewardCardEvent(call.Game, call.Me);
}

Json CardEventView(const Game& game, const EventRun& run) {
  Json event = run.View();
  event["decks"] = event["packs"] = Json::array();
  for (const auto& set : game.StaticData.Entries(CardEventGroup).at(std::to_string(run.Id))["d"])
    event["decks"].push_back({{"id", set}, {"unlock_ts", run.Start}});
  for (const auto& [key, chest] : game.StaticData.Entries("static_chests"))
    if (chest.value("t", "") == "EventCardPack")
      event["packs"].push_back({{"id", ToNumber(key).value_or(0)}, {"s", run.Start}, {"e", run.End}});
  return event;
}

// The running events and those that follow, so that a player who stays online does not miss them.
void AddCardEvents(const Game& game, Json& season) {
  season["card_events"] = season["card_exchange_events"] = Json::array();
  // Without a running event the list stays empty; the following one is not announced either.
  if (EventRun run = RunningEvent(game, CardEventGroup, CardEventHours); run.Id != 0)
    for (const EventRun& one : {run, NextEvent(game, CardEventGroup, run, CardEventHours)})
      season["card_events"].push_back(CardEventView(game, one));
  if (EventRun run = RunningEvent(game, CardExchangeGroup, ExchangeHours); run.Id != 0)
    for (const EventRun& one : {run, NextEvent(game, CardExchangeGroup, run, ExchangeHours)})
      season["card_exchange_events"].push_back(one.View());
}

// BeforeRequest and OnActivity both lead to RewardCardEvent: the first covers an event that has
// begun since, the second a card that has just come in.
const FeatureRegistration CardsFeature({.Name = "cards",
                                        .Tasks = {{"cards/getall", GetCards},
                                                  {"cards/getdeck", GetCards},
                                                  {"cards/requestitem", RequestCard},
                                                  {"cards/sendrequesteditem", GiveCards},
                                                  {"cards/getcardreceivers", GetReceivers},
                                                  {"cards/getplayerunlockeddecks", GetUnlockedSets},
                                                  {"cards/exchangeduplicates", ExchangeDuplicates},
                                                  {"cards/resetexchangetimer", SkipCooldown}},
                                        .Members = {{"player", OwnDuplicatePoints},
                                                    {"campaign_deck_ids", OwnUnlockedSets},
                                                    {"player_item_requests", OwnTrades},
                                                    {"player_exchange_duplicates", OwnCooldowns}},
                                        .BeforeRequest = RewardCardEventBeforeRequest,
                                        .AddToSeason = AddCardEvents,
                                        .OnLogin = AddCardsAtLogin,
                                        .OnActivity = RewardFullSets});

}  // namespace

bool CanReceive(const Game& game, const Player& player, Int card) {
  // A card in several campaign sets needs the level of each of them. An id that is in no campaign
  // set passes, even if it is no card, so RequestCard and GiveCards test IsCard first.
  return std::ranges::none_of(game.StaticData.Entries("static_carddecks"), [&](const auto& entry) {
    const auto isTooEarly = [&](const SetCard& one) { return one.Id == card && one.Level > player.Level; };
    return entry.second.value("t", "") == "Campaign" && std::ranges::any_of(CardsOf(entry.second), isTooEarly);
  });
}

bool IsInCardEvent(const Game& game, Int card) {
  EventRun run = RunningEvent(game, CardEventGroup, CardEventHours);
  if (run.Id == 0) return false;
  const Json& sets = game.StaticData.Entries(CardEventGroup).at(std::to_string(run.Id))["d"];
  return std::ranges::any_of(sets, [&](const Json& set) {
    return HasCard(game.StaticData.Entries("static_carddecks").at(std::to_string(set.get<Int>())), card);
  });
}

std::vector<Int> CardsInPack(const Game& game, const Player& player, bool isOfEvent) {
  std::vector<Int> cards;
  for (const auto& [key, set] : game.StaticData.Entries("static_carddecks")) {
    // Cards of an event set count only while the running card event includes them, in ordinary
    // packs too. Without a running event the list for an event pack is therefore empty.
    const bool isEventSet = set.value("t", "") == "Event";
    if (isOfEvent && !isEventSet) continue;
    // A card found in two sets is listed twice, which doubles its weight for a caller that draws
    // from the list.
    for (const SetCard& card : CardsOf(set))
      if (card.Level <= player.Level && (!isEventSet || IsInCardEvent(game, card.Id))) cards.push_back(card.Id);
  }
  return cards;
}

}  // namespace Server
